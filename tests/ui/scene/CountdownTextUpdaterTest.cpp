/*
 * Drives a countdown routine by hand, one frame at a time, and checks the text it writes and when
 * it ends. The routine asks a callback for the time left, so the test moves time by assigning to a
 * local variable.
 */
#include "ui/scene/CountdownTextUpdater.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include <gtest/gtest.h>

namespace zarn {

using namespace std::chrono_literals;

namespace {

struct GermanUnits : ILocalization {
    std::string GetString(std::string_view key) const override
    {
        // Any key but the two named ones gets the pattern for seconds.
        return key == "time.hours" ? "{0} Std." : key == "time.minutes" ? "{0} Min." : "{0} Sek.";
    }
    const std::string& GetCurrentLocale() const override { return locale; }
    std::string locale = "de-DE";
};

}

TEST(CountdownTextUpdater, ShowsTheTimeLeftUntilNoneIsLeft)
{
    engine::Runtime runtime;
    engine::SceneTree tree(runtime);
    const GermanUnits texts;
    engine::Text& text = tree.GetRoot().AddChild("Timer").Add<engine::Text>();
    std::chrono::milliseconds left = 500ms;
    engine::RoutineHandle countdown = text.BeginRoutine(TimeUtils::CountdownTextUpdater([&left] { return left; }, &text, texts));
    // Beginning the routine writes nothing yet; the first text comes with a step.
    EXPECT_EQ(text.GetText(), "");

    // Two units are shown from a minute upwards and one below it. The 200 ms are cut to 0 seconds,
    // yet the routine runs on, because some time is left.
    for (const auto& [next, shown] :
        {std::pair<std::chrono::milliseconds, const char*>{2h, "2 Std. 0 Min."}, {60s, "1 Min. 0 Sek."}, {59s, "59 Sek."}, {200ms, "0 Sek."}}) {
        left = next;
        runtime.Step(1 / 60.0);
        EXPECT_EQ(text.GetText(), shown);
        EXPECT_TRUE(countdown.IsRunning());
    }
    left = 0ms;
    runtime.Step(1 / 60.0);
    EXPECT_FALSE(countdown.IsRunning());
    EXPECT_EQ(text.GetText(), "0 Sek.");

    // Nobody sees it, so it ends although its runner goes on.
    left = 5s;
    text.GetObject().SetActive(false);
    // Begun on the runtime instead of the text, and over before any step although 5 seconds are
    // left.
    countdown = runtime.GetRoutines().Begin(TimeUtils::CountdownTextUpdater([&left] { return left; }, &text, texts));
    EXPECT_FALSE(countdown.IsRunning());
}

}
