#include "gridview/views/ScrollLockGoalCounter.h"
#include "engine/ui/Text.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

TEST(ScrollLockGoalCounter, CountsDownAndOpens)
{
    ShownLevel shown("m m m =\n");
    ScrollLockProgress progress(LockObjectiveType::DefeatEnemies, 0);
    progress.SetRows(0, 1);
    progress.FindTargets(shown.level.grid, shown.level.grid.GetHeight() - 1);
    shown.level.At(3, 0).AsScrollLock()->SetProgress(&progress);
    engine::SceneObject& lock = shown.View(3, 0).GetObject();
    const engine::Text& count = *lock.GetInChildren<engine::Text>();
    shown.Step(engine::Stage::FRAME);
    EXPECT_EQ(count.GetText(), "x3");
    EXPECT_TRUE(count.GetObject().IsActive());

    ScrollLockGoalCounter& counter = *lock.Get<ScrollLockGoalCounter>();
    EXPECT_EQ(counter.GetTargetLocation(), lock.GetWorldPosition());
    counter.SetCount(2);
    EXPECT_EQ(count.GetText(), "x1");
    EXPECT_TRUE(count.GetObject().IsActive());
    counter.SetCount(3);
    EXPECT_FALSE(count.GetObject().IsActive());
    counter.SetCount(4);
    EXPECT_EQ(count.GetText(), "x-1");
}

TEST(ScrollLockGoalCounter, IsOpenWithoutAGoal)
{
    ShownLevel shown("r =\n");
    shown.Step(engine::Stage::FRAME);
    EXPECT_FALSE(shown.View(1, 0).GetObject().GetInChildren<engine::Text>()->GetObject().IsActive());
}

}
}
