/*
 * Drives coroutines through a Runtime stepped by hand at sixty frames a second and judges them by
 * the lines they leave in a shared list. A routine begun with the runtime's Routines runs at once
 * to its first pause; later steps resume it, and an awaited child hands control, or its error,
 * back to its parent. Guards in the coroutine frames show when a frame is destroyed, also where
 * the body never reached its end. Small lambdas without captures serve as parents and get what
 * they need as parameters.
 */
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

using Steps = std::vector<std::string>;

// Writes down when it is left, as the scope guards of real routines clear flags.
struct Guard {
    Steps& steps;
    std::string text;
    ~Guard() { steps.push_back(text); }
};

class Screen : public Object {
public:
    explicit Screen(Steps& steps)
        : m_steps(steps)
    {
    }

    Routine CoShow()
    {
        const Guard guard{m_steps, "screen left"};
        m_steps.push_back("screen shown");
        Routine waiting = CoWaitForever();
        co_await waiting;
    }
    Routine CoWaitForever()
    {
        const Guard guard{m_steps, "wait left"};
        co_await Until([] { return false; });
    }
    Routine CoEnd()
    {
        // A coroutine lambda keeps its captures in the closure, not in the coroutine frame, so the
        // screen comes in as a parameter, which is copied into the frame.
        static constexpr auto CO_END = [](Screen* screen) -> Routine {
            screen->End();
            co_return;
        };
        Routine ending = CO_END(this);
        co_await ending;
        m_steps.push_back("runs on without its object");
    }
    void End() { EndLife(); }

private:
    Steps& m_steps;
};

Routine CoCount(Steps& steps, int count)
{
    for (int i = 1; i <= count; i++) {
        // Written before the pause: the first number appears on beginning, and after the last one
        // another step is needed to finish.
        steps.push_back(std::to_string(i));
        co_await NextFrame();
    }
}

Routine CoFail()
{
    co_await NextFrame();
    throw std::runtime_error("lost the way");
}

class RoutineTest : public testing::Test {
protected:
    void Step(int frames = 1)
    {
        while (frames-- > 0)
            m_runtime.Step(1 / 60.0);
    }
    // Frames until the flag is set, counted from its beginning.
    int CountFrames(const bool& done)
    {
        // The limit of 1000 turns a wait that never ends into a wrong number instead of a hanging
        // test.
        int frames = 0;
        for (; !done && frames < 1000; frames++)
            Step();
        return frames;
    }

    Runtime m_runtime;
    Routines& m_routines = m_runtime.GetRoutines();
    Object m_owner;
    Steps m_steps;
};

TEST_F(RoutineTest, BeginsAtOnceAndReturnsToItsParentWithinAStep)
{
    static constexpr auto CO_PARENT = [](Steps& steps) -> Routine {
        steps.push_back("begin");
        Routine counting = CoCount(steps, 2);
        co_await counting;
        steps.push_back("end");
    };
    m_routines.Begin(m_owner, CO_PARENT(m_steps));
    EXPECT_THAT(m_steps, ElementsAre("begin", "1"));
    Step();
    EXPECT_THAT(m_steps, ElementsAre("begin", "1", "2"));
    Step();
    EXPECT_THAT(m_steps, ElementsAre("begin", "1", "2", "end"));
}

TEST_F(RoutineTest, WaitsAsLongAsItSays)
{
    static constexpr auto CO_WAIT = [](auto wait, bool& done) -> Routine {
        co_await wait;
        done = true;
    };
    bool half = false;
    m_routines.Begin(CO_WAIT(Seconds(0.5), half));
    EXPECT_EQ(CountFrames(half), 30);
    bool none = false;
    m_routines.Begin(CO_WAIT(Seconds(0), none));
    EXPECT_EQ(CountFrames(none), 1);

    // Game time now stands still, so only the real wait ends: 0.1 seconds at 60 frames are 6.
    m_runtime.GetClock().SetScale(0);
    bool game = false;
    bool real = false;
    m_routines.Begin(CO_WAIT(Seconds(0.1), game));
    m_routines.Begin(CO_WAIT(RealSeconds(0.1), real));
    EXPECT_EQ(CountFrames(real), 6);
    EXPECT_FALSE(game);
    // The standstill counted for nothing; at double speed a frame is worth 1/30 second, so 0.1
    // seconds take 3.
    m_runtime.GetClock().SetScale(2);
    EXPECT_EQ(CountFrames(game), 3);
}

TEST_F(RoutineTest, ErrorsReachTheParentAndAtLastTheLog)
{
    static constexpr auto CO_CATCH = [](Steps& steps) -> Routine {
        try {
            Routine failing = CoFail();
            co_await failing;
        } catch (const std::exception& error) {
            steps.push_back(error.what());
        }
        try {
            static constexpr auto CO_WAIT_WRONGLY = []() -> Routine {
                int asked = 0;
                // asked is 0 the first time, which gives false, and 1 the second time, which
                // throws: the error comes from the condition while the routine waits.
                co_await Until([&asked]() -> bool { return asked++ ? throw std::runtime_error("bad question") : false; });
            };
            Routine waiting = CO_WAIT_WRONGLY();
            co_await waiting;
        } catch (const std::exception& error) {
            steps.push_back(error.what());
        }
    };
    LogCapture log;
    m_routines.Begin(m_owner, CO_CATCH(m_steps));
    Step(3);
    EXPECT_THAT(m_steps, ElementsAre("lost the way", "bad question"));
    EXPECT_TRUE(log.GetLines().empty());

    const RoutineHandle failing = m_routines.Begin(m_owner, CoFail());
    Step();
    EXPECT_FALSE(failing.IsRunning());
    EXPECT_TRUE(log.Has(LogLevel::Error, "lost the way"));
}

TEST_F(RoutineTest, AMemberEndsWithItsObjectAndItsParentGoesOn)
{
    static constexpr auto CO_OPEN = [](Screen* screen, Steps& steps) -> Routine {
        // Only created here; a Routine does not run before it is awaited, which is why "screen
        // shown" appears once.
        Routine late = screen->CoShow();
        Routine shown = screen->CoShow();
        co_await shown;
        steps.push_back("goes on");
        co_await late;
        steps.push_back("waits for none");
    };
    auto screen = std::make_unique<Screen>(m_steps);
    m_routines.Begin(m_owner, CO_OPEN(screen.get(), m_steps));
    Step();
    EXPECT_THAT(m_steps, ElementsAre("screen shown"));
    // As the scene does it: lives end first, then routines, then the memory goes.
    screen->End();
    // Destroys the frames of the ended screen while its memory is still there. The parent belongs
    // to m_owner and goes on only in the next step.
    m_routines.EndDead();
    EXPECT_THAT(m_steps, ElementsAre("screen shown", "wait left", "screen left"));
    screen = nullptr;
    Step();
    EXPECT_THAT(m_steps, ElementsAre("screen shown", "wait left", "screen left", "goes on", "waits for none"));

    static constexpr auto CO_END = [](Screen* screen, Steps& steps) -> Routine {
        Routine ending = screen->CoEnd();
        co_await ending;
        steps.push_back("ended");
    };
    m_steps.clear();
    Screen last(m_steps);
    m_routines.Begin(m_owner, CO_END(&last, m_steps));
    EXPECT_THAT(m_steps, ElementsAre("ended"));
}

TEST_F(RoutineTest, StopsFromOutsideAtOnceAndFromInsideAtItsNextPause)
{
    // Takes the handle by reference, since it gets its value only after Begin has returned; the
    // first pause keeps the body from using it earlier.
    static constexpr auto CO_GUARDED = [](Steps& steps, RoutineHandle& self) -> Routine {
        const Guard guard{steps, "left"};
        co_await NextFrame();
        self.Stop();
        steps.push_back("still here");
        co_await NextFrame();
        steps.push_back("never");
    };
    RoutineHandle running;
    running = m_routines.Begin(m_owner, CO_GUARDED(m_steps, running));
    running.Stop();
    EXPECT_THAT(m_steps, ElementsAre("left"));
    m_steps.clear();
    running = m_routines.Begin(m_owner, CO_GUARDED(m_steps, running));
    // The first step stops the routine from inside, yet it writes on; its frame goes at the next
    // pause, so "never" stays out.
    Step(2);
    EXPECT_THAT(m_steps, ElementsAre("still here", "left"));
    EXPECT_FALSE(running.IsRunning());
}

TEST_F(RoutineTest, ItsOwnerMayStepIt)
{
    // A stepper starts nothing by itself, and the runtime's steps do not move it. Step() tells
    // whether the routine is still going: the third call writes "3" and waits, the fourth finds
    // the loop over.
    RoutineStepper counting(m_routines, CoCount(m_steps, 3));
    EXPECT_TRUE(m_steps.empty());
    EXPECT_TRUE(counting.Step());
    EXPECT_TRUE(counting.Step());
    Step(5);
    EXPECT_THAT(m_steps, ElementsAre("1", "2"));
    EXPECT_TRUE(counting.Step());
    EXPECT_FALSE(counting.Step());
    EXPECT_THAT(m_steps, ElementsAre("1", "2", "3"));

    RoutineStepper failing(m_routines, CoFail());
    EXPECT_TRUE(failing.Step());
    EXPECT_THROW(failing.Step(), std::runtime_error);
    EXPECT_FALSE(failing.Step());
}

}
