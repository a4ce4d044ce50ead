/*
 * Runs a game and its server in one program, with a liar between them that spoils about half of
 * the answers. The player keeps his own count of coins beside the game's inventory, and each step
 * compares the two, so an answer that wrongly changes the amount shows at once. When the time is
 * over the liar is taken away, the queue is sent, and the inventory is compared with the server's
 * books. Either kind of difference makes the program fail.
 */
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/GameServer.h"
#include <iostream>
#include <random>

// Plays for some minutes with a game server that answers wrongly, late, twice or never, and compares the books in the end:
//
//     bench_LyingServer 60

using engine::WebServer;

namespace zarn {
namespace {

// Gets the true reply and changes it in place, or leaves it. Random numbers and the last truth are
// guarded by the mutex and the lies are counted atomically, so calls may come from several
// threads.
class Liar {
public:
    void operator()(const WebServer::Request& request, WebServer::Reply& reply)
    {
        const int lie = Draw(10);
        // Draws 0 to 4 count as lies, and 5 to 9 let the true answer through.
        m_lies += lie < 5;
        switch (lie) {
        case 0:
            reply = MakeNonsense();
            break;
        case 1:
            // Up to almost eight seconds late, but true.
            std::this_thread::sleep_for(std::chrono::milliseconds(Draw(8000)));
            break;
        case 2:
            // Once more what the game has heard already. Nobody could tell at a login that it is old, nor hears those that were overtaken.
            if (request.path != "login")
                reply = GetLastTruth();
            break;
        case 3:
            // With a body of 300 bytes the draw is 0 to 499, so the limit may also lie beyond the
            // body's end.
            reply.sentBytes = static_cast<std::size_t>(Draw(static_cast<int>(reply.body.size()) + 200));
            break;
        case 4:
            reply = {.sentBytes = 0, .hangsUp = false};
            break;
        default:
            // A login's answer is not kept, or it could be repeated later as the answer to another
            // request.
            if (request.path != "login")
                SetLastTruth(reply);
        }
    }
    int GetLies() const { return m_lies; }

private:
    // From 0 to count - 1, so count must be at least 1.
    int Draw(int count)
    {
        const std::lock_guard lock(m_mutex);
        return std::uniform_int_distribution(0, count - 1)(m_random);
    }
    // Returns a copy, as the lock ends with the call.
    WebServer::Reply GetLastTruth()
    {
        const std::lock_guard lock(m_mutex);
        return m_lastTruth;
    }
    void SetLastTruth(const WebServer::Reply& reply)
    {
        const std::lock_guard lock(m_mutex);
        m_lastTruth = reply;
    }
    // Of a kind that can be noticed.
    WebServer::Reply MakeNonsense()
    {
        constexpr std::array STATUSES{400, 401, 404, 419, 500, 503};
        constexpr std::array TEXTS{"", "{}", "[1]", "<html>Log in to this hotel</html>", R"({"lastOperationId": -1, "profile": {}, "inventory": {}})",
            R"({"lastOperationId": 0, "profile": {}, "inventory": {"items": [{"type": 1, "count": -5}]}})"};
        // Half of the nonsense is an error status, the other half a text under the reply's default
        // status.
        if (Draw(2) == 0)
            return {.status = STATUSES[static_cast<std::size_t>(Draw(STATUSES.size()))], .body = "no"};
        return {.body = TEXTS[static_cast<std::size_t>(Draw(TEXTS.size()))]};
    }

    std::mutex m_mutex;
    std::mt19937 m_random{7};
    WebServer::Reply m_lastTruth;
    std::atomic<int> m_lies = 0;
};

// Somebody who earns, spends, wins levels and begins the game again, whatever the server says.
class Player {
public:
    explicit Player(std::string serverAddress)
        : m_serverAddress(std::move(serverAddress))
    {
        Begin();
    }

    void Play()
    {
        // A step takes at least 1 ms, so the player earns about every 0.2 s at most, and begins
        // again about every 30 s.
        if (Happens(200))
            Earn();
        if (Happens(400))
            Spend();
        if (Happens(300))
            m_game->network->GetConnection().SendOperationQueueToServer();
        if (Happens(30000))
            Begin();
        Step();
        if (GetCoins() != m_coins) {
            std::cout << m_time.GetText() << "the player had " << m_coins << " coins, and has " << GetCoins() << std::endl;
            m_differences++;
            // Takes over the game's amount, so that one wrong change is counted once and not again
            // at each step.
            m_coins = GetCoins();
        }
    }
    // What the honest server has otherwise.
    std::string Compare(GameServer& server)
    {
        // Needs the liar gone, since each round waits without a limit for its callback. That wait
        // also keeps isDone alive until the callback has set it.
        for (int attempt = 0; attempt < 5; attempt++) {
            bool isDone = false;
            m_game->network->GetConnection().SendOperationQueueToServer({*m_game->gameManager, [&isDone] { isDone = true; }});
            while (!isDone)
                Step();
        }
        std::string differences;
        for (const auto& item : m_game->inventory->GetItems())
            if (const auto* count = dynamic_cast<const ConsumableInventoryItem*>(item.get());
                count && item->type != ItemType::Lives && server.GetCount(item->type, item->id) != item->count)
                differences += std::string(engine::GetEnumeratorName(item->type)) + " " + std::to_string(item->count) + ", on the server "
                    + std::to_string(server.GetCount(item->type, item->id)) + "; ";
        return differences;
    }
    int GetDifferences() const { return m_differences; }

private:
    class Time {
    public:
        std::string GetText() const
        {
            const auto passed = std::chrono::steady_clock::now() - m_begin;
            return std::to_string(std::chrono::duration_cast<std::chrono::seconds>(passed).count()) + " s: ";
        }

    private:
        const std::chrono::steady_clock::time_point m_begin = std::chrono::steady_clock::now();
    };

    bool Happens(int once) { return std::uniform_int_distribution(1, once)(m_random) == 1; }
    int GetCoins() const { return m_game->inventory->GetSoftCurrency(); }
    void Begin()
    {
        // There is no game yet at the first call, from the constructor. Later the old game gets
        // one more step and its folder is finished before it goes.
        if (m_game) {
            m_game->Step();
            m_game->userFolder.Finish();
        }
        // The old game must be gone before the new one is made, as both use the same folder;
        // assigning alone would build the new one first.
        m_game.reset();
        m_game = std::make_unique<PlayerServices>(m_folder.GetPath(), m_serverAddress);
        m_game->levels->LoadLocalData();
        m_game->LogIn("anna");
    }
    void Step()
    {
        m_game->Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    void Earn()
    {
        const int coins = std::uniform_int_distribution(1, 50)(m_random);
        m_game->inventory->Apply<InventoryDepositOperation>("Level", ItemType::SoftCurrency, coins);
        // Every change to the inventory's coins is repeated here, or Play would take it for a
        // wrong amount.
        m_coins += coins;
        m_game->inventory->AddExperience(1, "Level");
    }
    void Spend()
    {
        // Never more than the player has: with 12 coins he spends 12, and with none he withdraws
        // 0.
        const int coins = std::min(m_coins, 20);
        m_game->inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, coins);
        m_coins -= coins;
    }

    const std::string m_serverAddress;
    // Declared before m_game, so that the folder is still there while the last game is destroyed.
    const engine::TemporaryFolder m_folder;
    const Time m_time;
    std::mt19937 m_random{11};
    std::unique_ptr<PlayerServices> m_game;
    int m_coins = 0;
    int m_differences = 0;
};

int Run(double minutes)
{
    const engine::LogSink silence([](const engine::LogLine&) {});
    // Parts of a minute work too: 0.5 is 30 seconds.
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double, std::ratio<60>>(minutes);
    GameServer server;
    const engine::TemporaryFolder books;
    server.KeepBooks(books.GetPath() + "/books.json", PlayerBooks().state);
    Liar liar;
    // Passed by reference, because a Liar holds a mutex and can't be copied, and because its lies
    // are read from this object in the end.
    server.SetLiar(std::ref(liar));
    Player player(server.GetAddress());
    while (std::chrono::steady_clock::now() < end)
        player.Play();
    // Must come before the comparison, which relies on true answers.
    server.SetLiar({});
    const std::string differences = player.Compare(server);
    std::cout << minutes << " minutes, " << liar.GetLies() << " lies, " << server.GetLastOperationId() << " operations\n"
              << "the player saw " << player.GetDifferences() << " wrong amounts; " << (differences.empty() ? "the books are equal" : differences)
              << std::endl;
    return player.GetDifferences() > 0 || !differences.empty();
}

}
}

int main(int count, char** arguments) { return zarn::Run(count > 1 ? std::stod(arguments[1]) : 1); }
