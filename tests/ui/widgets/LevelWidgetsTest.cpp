/*
 * Creates the widgets of a level's outcome from the real content on a headless stage, and checks
 * what they show at chosen moments of their animations. The fixture installs the core and makes a
 * canvas, on which each test creates its widget. Time passes only through the fixture's steps, so
 * the moments are exact, and sounds are recognised by their names in the debug log.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "screens/gifts/LevelIcon.h"
#include "screens/level/LossesWidget.h"
#include "tests/Folders.h"
#include "ui/widgets/StarRatingWidget.h"
#include "ui/widgets/StreakProgressWidget.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

// The small parts that tell how a level went.
class LevelWidgetsTest : public testing::Test {
protected:
    LevelWidgetsTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_canvas.Add<Canvas>();
    }

    template <class T> T& Create(const char* name) { return m_stage.GetTemplates().Create<T>(TemplateName(name), m_canvas); }
    void Step(double seconds)
    {
        // Steps of 0.05 seconds; the margin of 0.001 keeps rounding errors from adding one. For
        // 0.1 the loop runs at 0 and 0.05 and then stops, which makes two steps.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }

    // Must stay before the canvas, whose reference is initialised from this stage's tree.
    Stage m_stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    SceneObject& m_canvas = m_stage.GetTree().GetRoot().AddChild("Canvas");
};

}

TEST_F(LevelWidgetsTest, OnlyNewStarsFallAndSound)
{
    StarRatingWidget& stars = Create<StarRatingWidget>("ui/star-rating");
    const auto height = [&](const char* star) { return stars.GetObject().Find(star)->GetPosition().y; };
    const auto isLit = [&](const char* star) { return stars.GetObject().Find(star)->IsActive(); };
    // The starting point is one star, set without animation; after it, only the second and third
    // count as new.
    stars.UpdateState(1, false);
    Step(0.1);
    {
        const LogCapture log;
        stars.UpdateState(3, true);
        EXPECT_FALSE(log.Has(LogLevel::Debug, "ui_star_01"));
        EXPECT_TRUE(log.Has(LogLevel::Debug, "ui_star_02") && log.Has(LogLevel::Debug, "ui_star_03"));
    }
    EXPECT_EQ(height("First/Star"), 0);
    // A new star starts 200 above its place and has landed a second later, while the first one
    // stays at 0.
    EXPECT_EQ(height("Second/Star"), 200);
    Step(1);
    EXPECT_EQ(height("Second/Star"), 0);
    EXPECT_EQ(stars.GetObject().Find("Second/Star")->GetScale(), Vec2(1, 1));
    const LogCapture log;
    // Going down to two stars without animation puts out the third and makes no sound.
    stars.UpdateState(2, false);
    EXPECT_TRUE(isLit("Second/Star") && !isLit("Third/Star"));
    EXPECT_FALSE(log.Has(LogLevel::Debug, "ui_star"));
}

TEST_F(LevelWidgetsTest, AStreakGrowsAfterAPause)
{
    StreakProgressWidget& streak = Create<StreakProgressWidget>("ui/streak-progress");
    const auto fill = [&](const char* bar) { return streak.GetObject().Get<Image>(bar).GetFill(); };
    // A tier counts as reached when the group of its item is fully opaque.
    const auto isReached = [&](const char* tier) { return streak.GetObject().Get<ElementGroup>(std::string(tier) + "/Item").GetAlpha() == 1; };
    // From streak 1 to 2: the target bar stands at 0.68 at once, while the progress bar still
    // rests at 0.32 after 1.4 seconds.
    streak.Setup(1, 2);
    EXPECT_EQ(streak.GetObject().Get<Text>("Third/Reward").GetText(), "x4");
    EXPECT_FLOAT_EQ(fill("Bar/Target"), 0.68F);
    Step(1.4);
    EXPECT_FLOAT_EQ(fill("Bar/Progress"), 0.32F);
    EXPECT_TRUE(isReached("First") && !isReached("Second"));
    Step(0.5);
    // The mark moves on instead of adding up: reaching the second tier takes it from the first.
    EXPECT_TRUE(!isReached("First") && isReached("Second"));
    Step(1);
    EXPECT_FLOAT_EQ(fill("Bar/Progress"), 0.68F);
    // With equal old and new values there is nothing to grow, and the third tier ends with a full
    // bar.
    streak.Setup(3, 3);
    Step(3);
    EXPECT_FLOAT_EQ(fill("Bar/Progress"), 1);
    EXPECT_TRUE(isReached("Third"));
}

TEST_F(LevelWidgetsTest, LossesShowOnlyWhatIsLost)
{
    LossesWidget& losses = Create<LossesWidget>("ui/losses");
    // Amounts are given as positive numbers and shown with a minus; the zero in the middle hides
    // the stars.
    losses.SetUp(1, 0, 3);
    EXPECT_EQ(losses.GetObject().Get<Text>("Hearts/Count").GetText(), "-1");
    EXPECT_FALSE(losses.GetObject().Find("Stars")->IsActive());
    EXPECT_EQ(losses.GetObject().Get<Text>("Trophies/Count").GetText(), "-3");
    // With nothing lost, the whole widget hides itself.
    losses.SetUp(0, 0, 0);
    EXPECT_FALSE(losses.GetObject().IsActiveSelf());
}

TEST_F(LevelWidgetsTest, TheLevelRisesOnceWhenItAppears)
{
    LevelIcon& icon = Create<LevelIcon>("ui/level-icon");
    int changes = 0;
    // The icon first shows the 9 it was given and rises to 10 by itself, between 0.5 and 2.5
    // seconds, telling its subscriber once.
    icon.SetLevel(9);
    icon.SubscribeOnLevelNumberChanged({icon, [&] { changes++; }});
    Step(0.5);
    EXPECT_EQ(icon.GetObject().Get<Text>("Number").GetText(), "9");
    Step(2);
    EXPECT_EQ(icon.GetObject().Get<Text>("Number").GetText(), "10");
    EXPECT_EQ(changes, 1);
    icon.PlayOutAnimation();
    // One second is enough for the icon to shrink to nothing.
    Step(1);
    EXPECT_EQ(icon.GetObject().GetScale().x, 0);
}

}
