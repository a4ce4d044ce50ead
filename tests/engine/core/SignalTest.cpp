/*
 * Checks who is called when listeners come, leave or die in the middle of a dispatch, also a
 * nested one. A Connection stands for one subscription: Disconnect() still lets a dispatch already
 * running reach the listener, while destroying the connection silences him at once. Listeners are
 * called in the order in which they began to listen, and the tests use this to let one act before
 * the next is reached.
 */
#include "engine/core/SignalHub.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Scored : Signal<int> { };

}

TEST(Signal, ADispatchCallsThoseWhoListenedWhenItBegan)
{
    Scored scored;
    std::vector<std::string> heard;
    Connection late;
    Connection second;
    // The points choose what it does: 3 dispatches 1 from inside, 2 adds a listener, 1 removes the
    // second. So Dispatch(3) runs as 3, then 1, and the outer call reaches the second listener
    // last.
    const Connection first = scored.Listen([&](int points) {
        heard.push_back("first " + std::to_string(points));
        if (points == 3)
            scored.Dispatch(1);
        if (points == 2)
            late = scored.Listen([&] { heard.push_back("late"); });
        if (points == 1)
            second.Disconnect();
    });
    second = scored.Listen([&](int points) { heard.push_back("second " + std::to_string(points)); });

    // The inner dispatch still reaches the second listener, who leaves during it; so does the outer one, which began before.
    scored.Dispatch(3);
    EXPECT_THAT(heard, ElementsAre("first 3", "first 1", "second 1", "second 3"));
    heard.clear();
    scored.Dispatch(2);
    EXPECT_THAT(heard, ElementsAre("first 2"));
    heard.clear();
    scored.Dispatch(0);
    EXPECT_THAT(heard, ElementsAre("first 0", "late"));
}

TEST(Signal, AConnectionThatIsGoneIsNeverCalledAgain)
{
    auto scored = std::make_unique<Scored>();
    int heard = 0;
    // On the heap, so that the killer, who listens first, can destroy the connection of the next
    // listener during the dispatch.
    auto dying = std::make_unique<Connection>();
    const Connection killer = scored->Listen([&] { dying = nullptr; });
    *dying = scored->Listen([&] { heard++; });
    scored->Dispatch(1);
    EXPECT_EQ(heard, 0);

    Connection survivor = scored->Listen([&] { heard++; });
    // The signal goes before its connection, which must still let itself be disconnected.
    scored = nullptr;
    survivor.Disconnect();
    EXPECT_FALSE(survivor.IsConnected());
}

TEST(Signal, NoRunningDispatchReachesTheDead)
{
    // Somebody who listens with what belongs to him, and dies at the worst moment: while others are called, or he himself.
    struct Mortal {
        explicit Mortal(Scored& scored)
            : connection(scored.Listen([this](int points) { OnScored(points); }))
        {
        }
        void OnScored(int points)
        {
            heard->push_back(points);
            onScored(points);
        }
        std::shared_ptr<std::vector<int>> heard = std::make_shared<std::vector<int>>();
        std::function<void(int)> onScored = [](int) {};
        // Declared last and so destroyed first, before the list and the function that OnScored
        // uses.
        Connection connection;
    };
    using Mortals = std::unique_ptr<Mortal>;
    const std::pair<const char*, std::function<void(Mortals&, Scored&)>> WAYS[] = {
        {"gone", [](Mortals& mortal, Scored&) { mortal = nullptr; }},
        {"disconnected, then gone",
            [](Mortals& mortal, Scored&) {
                mortal->connection.Disconnect();
                mortal = nullptr;
            }},
        {"disconnected, moved, then gone",
            [](Mortals& mortal, Scored&) {
                mortal->connection.Disconnect();
                // The moved connection outlives him until this function ends; his own one is empty
                // by then.
                const Connection moved = std::move(mortal->connection);
                mortal = nullptr;
            }},
        {"listening anew, then gone",
            [](Mortals& mortal, Scored& scored) {
                mortal->connection.Disconnect();
                mortal->connection = scored.Listen([raw = mortal.get()](int points) { raw->OnScored(points); });
                mortal = nullptr;
            }},
    };
    for (const auto& [name, end] : WAYS)
        for (const int depth : {0, 1, 2}) {
            SCOPED_TRACE(name);
            Scored scored;
            Mortals mortal;
            // Nested dispatches have called him before the innermost one begins with his end.
            const Connection killer = scored.Listen([&](int points) {
                // With depth 2 the dispatches go 2, 1, 0, and the innermost one ends him. All
                // three then go on past the killer to his place in the row, where nobody may be
                // called.
                if (points > 0)
                    scored.Dispatch(points - 1);
                else if (mortal)
                    end(mortal, scored);
            });
            mortal = std::make_unique<Mortal>(scored);
            const auto heard = mortal->heard;
            scored.Dispatch(depth);
            EXPECT_THAT(*heard, testing::IsEmpty());
        }
}

TEST(Signal, AListenersErrorIsLoggedAndTheOthersGoOn)
{
    LogCapture log;
    SignalHub hub;
    int heard = 0;
    // Listens first, so the 7 arrives at the other one only if the dispatch survives the error.
    const Connection broken = hub.Get<Scored>().Listen([] { throw std::runtime_error("no such score"); });
    const Connection sound = hub.Get<Scored>().Listen([&](int points) { heard = points; });
    hub.Get<Scored>().Dispatch(7);
    EXPECT_EQ(heard, 7);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Scored failed: no such score"));
}
