/*
 * Checks the counter on a scroll lock: the number it shows, when it disappears and that keys fly
 * to it. The tests with a goal make a ScrollLockProgress, let it find its targets in the grid and
 * give it to the lock, whose counter then shows what is left. A lock without any progress shows no
 * number.
 */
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
    // Finds the three things drawn as "m" in the row, hence the "x3" below.
    progress.FindTargets(shown.level.grid, shown.level.grid.GetHeight() - 1);
    shown.level.At(3, 0).AsScrollLock()->SetProgress(&progress);
    engine::SceneObject& lock = shown.View(3, 0).GetObject();
    const engine::Text& count = *lock.GetInChildren<engine::Text>();
    shown.Step(engine::Stage::FRAME);
    EXPECT_EQ(count.GetText(), "x3");
    EXPECT_TRUE(count.GetObject().IsActive());

    ScrollLockGoalCounter& counter = *lock.Get<ScrollLockGoalCounter>();
    EXPECT_EQ(counter.GetTargetLocation(), lock.GetWorldPosition());
    // The argument is how many are done, not how many are left: 2 of 3 leaves "x1". The lower
    // number that follows must not count back up.
    counter.SetCount(2);
    counter.SetCount(1);
    EXPECT_EQ(count.GetText(), "x1") << "a key that was taken before has come later";
    EXPECT_TRUE(count.GetObject().IsActive());
    counter.SetCount(3);
    EXPECT_FALSE(count.GetObject().IsActive());
    // One more than the goal is accepted and goes below zero, 3 - 4 = -1, while the number was
    // already hidden at 3.
    counter.SetCount(4);
    EXPECT_EQ(count.GetText(), "x-1");
}

TEST(ScrollLockGoalCounter, KeysReachTheLockAlsoWhenTheGridClimbs)
{
    ShownLevel shown("! r r =\n", {.levelObjectiveType = LevelObjectiveType::OpenAllLocks});
    ScrollLockProgress progress(LockObjectiveType::CollectKeys, 0);
    progress.SetRows(0, 1);
    progress.FindTargets(shown.level.grid, shown.level.grid.GetHeight() - 1);
    shown.level.At(3, 0).AsScrollLock()->SetProgress(&progress);
    const engine::SceneObject& lock = shown.View(3, 0).GetObject();
    // A reference that becomes empty when the view is gone, which is how the loop below notices
    // that the key has arrived.
    const engine::Ref<TileObjectView> key = &shown.View(0, 0);

    shown.level.At(0, 0).Dispose(shown.level.playfield, DisposeReasons::Matched);
    shown.gridView->GetRecorder().Disposed(*key->GetTileObject());
    shown.gridView->GetRecorder().TurnEnded();
    shown.Step(1);
    // Moves the grid and the lock in it a second after the turn was recorded, so a target fixed at
    // the start would be off by 4.
    shown.gridView->GetObject().SetPosition(shown.gridView->GetObject().GetPosition() - engine::Vec2{0, 4});
    engine::Vec2 last;
    for (int frame = 0; frame < 120 && key; frame++) {
        // Read before each step, as the key can't be asked any more after the step in which it
        // disappears.
        last = key->GetObject().GetWorldPosition();
        shown.Step(engine::Stage::FRAME);
    }
    EXPECT_FALSE(key);
    EXPECT_LT(Distance(last, lock.GetWorldPosition()), 1);
}

TEST(ScrollLockGoalCounter, IsOpenWithoutAGoal)
{
    ShownLevel shown("r =\n");
    shown.Step(engine::Stage::FRAME);
    EXPECT_FALSE(shown.View(1, 0).GetObject().GetInChildren<engine::Text>()->GetObject().IsActive());
}

}
}
