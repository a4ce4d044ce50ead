#include "ui/scene/CountdownTextUpdater.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneTree.h"
#include <gtest/gtest.h>

namespace zarn {

using namespace std::chrono_literals;

TEST(CountdownTextUpdater, ShowsTheTimeLeftUntilNoneIsLeft)
{
    engine::Runtime runtime;
    engine::SceneTree tree(runtime);
    engine::Text& text = tree.GetRoot().AddChild("Timer").Add<engine::Text>();
    std::chrono::milliseconds left = 500ms;
    engine::RoutineHandle countdown = text.BeginRoutine(TimeUtils::CountdownTextUpdater([&left] { return left; }, &text));
    EXPECT_EQ(text.GetText(), "");

    for (const auto& [next, shown] : {std::pair<std::chrono::milliseconds, const char*>{2h, "2h 0m"}, {60s, "1m 0s"}, {59s, "59s"}, {200ms, "0s"}}) {
        left = next;
        runtime.Step(1 / 60.0);
        EXPECT_EQ(text.GetText(), shown);
        EXPECT_TRUE(countdown.IsRunning());
    }
    left = 0ms;
    runtime.Step(1 / 60.0);
    EXPECT_FALSE(countdown.IsRunning());
    EXPECT_EQ(text.GetText(), "0s");

    // Nobody sees it, so it ends although its runner goes on.
    left = 5s;
    text.GetObject().SetActive(false);
    countdown = runtime.GetRoutines().Begin(TimeUtils::CountdownTextUpdater([&left] { return left; }, &text));
    EXPECT_FALSE(countdown.IsRunning());
}

}
