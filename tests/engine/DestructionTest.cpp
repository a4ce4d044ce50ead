/*
 * Checks that work begun for a component ends with its object: hooks, tweens, delayed calls,
 * routines, listeners and web requests. A table pairs each way to begin such work with whether it
 * runs in every frame or would first run later. For each entry the test counts calls before the
 * destruction, to prove that the work was set up as meant, and again afterwards, to prove that it
 * is silent. The fixture steps the runtime by hand and holds back the answers of a local server,
 * so a reply can come after its receiver's end.
 */
#include "engine/net/WebClient.h"
#include "engine/net/WebServer.h"
#include "engine/scene/SceneTree.h"
#include <atomic>
#include <chrono>
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Rang : Signal<> { };

using Call = std::function<void()>;

class Actor : public Component {
public:
    explicit Actor(Call onHook = nullptr)
        : m_onHook(std::move(onHook))
    {
    }
    // Loops without an end, so the routine stops only when something outside ends it.
    Routine CoRun(Call run)
    {
        for (;;) {
            co_await NextFrame();
            run();
        }
    }
    Routine CoWaitFor(Actor* other, Call run)
    {
        Routine awaited = other->CoRun(std::move(run));
        co_await awaited;
    }
    // The address is taken by value because a coroutine keeps its parameters across a wait, where
    // a reference could outlive its string.
    Routine CoAsk(WebClient* web, std::string address, Call run)
    {
        PendingReply reply = web->Send({.url = address});
        co_await reply;
        run();
    }

private:
    void OnUpdate() override { CallHook(); }
    void OnAnimate() override { CallHook(); }
    void OnLateUpdate() override { CallHook(); }
    void CallHook()
    {
        // The living actor has no hook, and calling an empty std::function throws.
        if (m_onHook)
            m_onHook();
    }

    Call m_onHook;
};

class DestructionTest : public testing::Test {
protected:
    // Runs before the members are destroyed, so a handler still blocked in wait can return while
    // the flag and the server exist.
    void TearDown() override { LetAnswer(true); }

    void Step()
    {
        m_runtime.Step(Runtime::FIXED_STEP);
        m_runtime.GetSignals().Get<Rang>().Dispatch();
        m_bell.Dispatch();
    }

    void LetAnswer(bool answers)
    {
        // The value must change before the notification, since wait goes back to sleep when it
        // still reads false.
        m_answers = answers;
        m_answers.notify_all();
    }

    // Steps until the server has answered everything, and last of all a new request.
    void StepUntilAnswered()
    {
        LetAnswer(true);
        const PendingReply last = m_web.Send({.url = m_server.GetAddress()});
        while (!last.IsOver()) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Holds answers back again, so that the next kind's request is still open when its actor
        // is destroyed.
        LetAnswer(false);
    }

    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    Signal<> m_bell;
    // Declared before the server, whose handler reads it: members are destroyed in reverse order,
    // so the flag outlives the server.
    std::atomic<bool> m_answers = false;
    WebServer m_server{[this](const WebServer::Request&) {
        m_answers.wait(false);
        return WebServer::Reply();
    }};
    WebClient m_web{m_runtime};
};

}

TEST_F(DestructionTest, NothingOfADestroyedObjectRuns)
{
    // Some run in every frame, the others would run for the first time after the object's end.
    enum class Runs { Always, Later };
    struct Kind {
        const char* name;
        Runs runs;
        std::function<void(Actor& dying, Actor& living, Call run)> begin;
    };
    const std::string address = m_server.GetAddress();
    // The hooks sit on a child, so they must end through their parent's destruction. The delays of
    // 0.09 have to outlast the two steps before the destruction, while the tweens of nine seconds
    // must still be under way by then.
    const Kind kinds[] = {
        {"hooks", Runs::Always, [](Actor& dying, Actor&, Call run) { dying.GetObject().AddChild("below").Add<Actor>(run); }},
        {"a tween of its own", Runs::Always,
            [](Actor& dying, Actor&, Call run) { dying.Change(0.0F, 1.0F, {.seconds = 9}, [run](float) { run(); }); }},
        {"a tween of a living one that moves it", Runs::Always,
            [](Actor& dying, Actor& living, Call run) {
                living.MoveTo(dying.GetObject(), {1, 1}, {.seconds = 9, .onUpdate = run, .onDone = run});
            }},
        {"a tween of its own that moves a living one", Runs::Always,
            [](Actor& dying, Actor& living, Call run) {
                dying.MoveTo(living.GetObject(), {1, 1}, {.seconds = 9, .onUpdate = run, .onDone = run});
            }},
        {"a delayed call", Runs::Later, [](Actor& dying, Actor&, Call run) { dying.After(0.09, run); }},
        {"a delayed call in real time", Runs::Later, [](Actor& dying, Actor&, Call run) { dying.AfterReal(0.09, run); }},
        {"a routine", Runs::Always, [](Actor& dying, Actor&, Call run) { dying.BeginRoutine(dying.CoRun(run)); }},
        {"a routine for which a living one waits", Runs::Always,
            [](Actor& dying, Actor& living, Call run) { living.BeginRoutine(living.CoWaitFor(&dying, run)); }},
        {"a listener to a shared signal", Runs::Always, [](Actor& dying, Actor&, Call run) { dying.Listen<Rang>(run); }},
        {"a listener to a signal", Runs::Always, [this](Actor& dying, Actor&, Call run) { dying.Listen(m_bell, run); }},
        {"a web request", Runs::Later,
            [&](Actor& dying, Actor&, Call run) { m_web.Send(dying, {.url = address}, [run](const WebReply&) { run(); }); }},
        {"a routine that waits for a reply", Runs::Later,
            [&](Actor& dying, Actor&, Call run) { dying.BeginRoutine(dying.CoAsk(&m_web, address, run)); }},
    };
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.name);
        Actor& living = m_tree.GetRoot().AddChild("living").Add<Actor>();
        // Held as a Ref and not as a reference, because the test asks it later whether the actor
        // still exists.
        const Ref<Actor> dying = &m_tree.GetRoot().AddChild("dying").Add<Actor>();
        int runs = 0;
        kind.begin(*dying, living, [&runs] { runs++; });
        Step();
        // Only the second step counts, since a routine waits for a frame before its first call.
        runs = 0;
        Step();
        dying->GetObject().Destroy();
        // Destruction takes effect late: the actor outlives the call and is gone after the
        // runtime's next step.
        EXPECT_TRUE(dying);
        // A kind that never began would be silent afterwards too. Those marked Later must not have
        // run yet, or nothing would be left to suppress.
        EXPECT_EQ(runs > 0, kind.runs == Runs::Always);
        m_runtime.Step(Runtime::FIXED_STEP);
        EXPECT_FALSE(dying);
        // Calls made during the step that removes the actor are not held against it.
        runs = 0;
        StepUntilAnswered();
        for (int i = 0; i < 5; i++)
            Step();
        EXPECT_EQ(runs, 0);
        // The calls refer to this turn's counter, so the living actor's share of the work has to
        // end before the turn does.
        living.GetObject().Destroy();
        Step();
    }
}
