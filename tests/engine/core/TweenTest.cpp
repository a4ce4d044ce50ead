/*
 * Runs tweens on a Runtime stepped by hand, a tenth of a second a frame, and checks easings and
 * curves on their own. A tween hands its eased way from 0 to 1 to a setter, here one that stores
 * it in m_way, and then calls onUpdate, so the callbacks can read the new value. Delays and pauses
 * hold the way back; an error in a callback ends its tween and goes to the log.
 */
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class TweenTest : public testing::Test {
protected:
    void Step(int frames = 1)
    {
        while (frames-- > 0)
            m_runtime.Step(0.1);
    }
    Tween Begin(TweenOptions options)
    {
        return m_tweens.Begin(m_owner, m_owner, std::move(options), [this](float way) { m_way = way; });
    }

    Runtime m_runtime;
    Tweens& m_tweens = m_runtime.GetTweens();
    Object m_owner;
    // Stands for no value yet, as a tween sets 0 first.
    float m_way = -1;
    std::vector<std::string> m_calls;
};

TEST(Easing, EveryWayBeginsAndEndsExactlyAndHasNoLeap)
{
    for (const auto& [easing, name] : GetEnumerators<Easing>()) {
        // These three come back to where they began, so they end at 0.
        const bool returns = easing == Easing::Shake || easing == Easing::Punch || easing == Easing::PingPong;
        EXPECT_EQ(Ease(easing, 0), 0) << name;
        EXPECT_EQ(Ease(easing, 1), returns ? 0 : 1) << name;
        // A thousandth of the way may change the value by 0.06 at most, room for steep easings but
        // not for a leap.
        for (int i = 1; i <= 1000; i++)
            EXPECT_NEAR(Ease(easing, i / 1000.0F), Ease(easing, (i - 1) / 1000.0F), 0.06F) << name << " at " << i / 1000.0F;
    }
}

TEST(Curve, RunsThroughItsKeysWithTheirSteepness)
{
    // Straight at first: from 1 with steepness 2 to 5 in 2 seconds, so 2 at 0.5. Before the first
    // and after the last key the end values hold.
    const Curve curve{{{.time = 0, .value = 1, .out = 2}, {.time = 2, .value = 5, .in = 2, .out = 0}, {.time = 3, .value = 4}}};
    EXPECT_FLOAT_EQ(curve.At(-1), 1);
    EXPECT_FLOAT_EQ(curve.At(0.5F), 2);
    EXPECT_FLOAT_EQ(curve.At(2), 5);
    EXPECT_FLOAT_EQ(curve.At(2.5F), 4.5F);
    EXPECT_FLOAT_EQ(curve.At(9), 4);
    EXPECT_EQ(Curve().At(1), 0);
}

TEST_F(TweenTest, GoesItsWayAfterItsDelay)
{
    // Two frames of delay and four of way: at 0, 1/4, 1/2, 3/4 and 1 the squares times 16 are 0,
    // 1, 4, 9 and 16.
    const Tween tween = Begin({.seconds = 0.4F,
        .delay = 0.2F,
        .easing = Easing::InQuad,
        .onStart = [this] { m_calls.push_back("start"); },
        .onUpdate = [this] { m_calls.push_back(std::to_string(static_cast<int>(std::lround(m_way * 16)))); },
        .onDone = [this] { m_calls.push_back("done"); }});
    Step();
    EXPECT_EQ(m_way, -1);
    Step(5);
    EXPECT_THAT(m_calls, ElementsAre("start", "0", "1", "4", "9", "16", "done"));
    EXPECT_FALSE(tween.IsRunning());
    Step(5);
    EXPECT_EQ(m_calls.size(), 7u);
}

TEST_F(TweenTest, EndsWhenAskedAlsoByItsOwnCallbacks)
{
    struct Case {
        const char* name;
        std::function<void(Tween&)> end;
        bool reportsDone;
    };
    const Case cases[] = {
        {"canceled", [](Tween& tween) { tween.Cancel(); }, false},
        {"canceled as done", [](Tween& tween) { tween.CancelAsDone(); }, true},
        {"canceled with its target", [this](Tween&) { m_tweens.CancelAllOf(m_owner); }, false},
    };
    for (const Case& each : cases) {
        for (const bool fromInside : {false, true}) {
            SCOPED_TRACE(std::string(each.name) + (fromInside ? " from inside" : ""));
            int done = 0;
            // Exists before Begin, since onUpdate captures it by reference; the tween has to end
            // within this round, before the captured locals go.
            Tween tween;
            tween = Begin({.seconds = 1,
                .onUpdate =
                    [&] {
                        if (fromInside)
                            each.end(tween);
                    },
                .onDone = [&] { done++; }});
            Step(2);
            if (!fromInside)
                each.end(tween);
            const float stopped = m_way;
            EXPECT_LT(stopped, 0.5F);
            Step(20);
            EXPECT_EQ(m_way, stopped);
            // Compares the count with 0 or 1, so a done reported twice fails too.
            EXPECT_EQ(done, each.reportsDone);
            EXPECT_FALSE(tween.IsRunning());
        }
    }
}

TEST_F(TweenTest, RestsWhilePausedAndWhileItsTimeStandsStill)
{
    Tween paused = Begin({.seconds = 1});
    paused.Pause();
    Step(5);
    EXPECT_EQ(m_way, -1);
    paused.Resume();
    Step(5);
    EXPECT_NEAR(m_way, 0.5F, 1e-4f);
    paused.Cancel();

    m_runtime.GetClock().SetScale(0);
    m_tweens.After(m_owner, 0.1, [this] { m_calls.push_back("game"); });
    m_tweens.AfterReal(m_owner, 0.2, [this] { m_calls.push_back("real"); });
    Step(5);
    EXPECT_THAT(m_calls, ElementsAre("real"));
    m_runtime.GetClock().SetScale(1);
    // The waiting kept its 0.1 seconds through the standstill; one frame at normal speed uses them
    // up.
    Step();
    EXPECT_THAT(m_calls, ElementsAre("real", "game"));
}

TEST_F(TweenTest, AFailingCallbackEndsItsTweenOnly)
{
    LogCapture log;
    m_tweens.After(m_owner, 0, [] { throw std::runtime_error("nobody there"); });
    const Tween broken = m_tweens.Begin(m_owner, m_owner, {.seconds = 1}, [](float) { throw std::runtime_error("no such color"); });
    const Tween sound = Begin({.seconds = 1});
    Step(2);
    EXPECT_TRUE(log.Has(LogLevel::Error, "nobody there"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "no such color"));
    EXPECT_FALSE(broken.IsRunning());
    EXPECT_TRUE(sound.IsRunning());
}

}
