/*
 * Tells the turn recorder by hand what happened in a turn, then steps the stage and follows what
 * the grid plays. The events go in first, in the order of the turn, and TurnEnded closes them; the
 * checks on movement and goals run in the frames after that.
 */
#include "foundation/signals/AnimatedlyGainableType.h"
#include "gridview/GridViewSignals.h"
#include "puzzle/LevelSignals.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

TEST(TurnRecorder, BubblesFallBetweenTheSidesOfTheGrid)
{
    // The window is much wider.
    ShownLevel shown("r g b y r\n"
                     " r g b y \n");
    // The longer upper row reaches furthest to both sides, so its end bubbles give the bounds for
    // the rest.
    const float left = shown.View(0, 0).GetObject().GetWorldPosition().x;
    const float right = shown.View(4, 0).GetObject().GetWorldPosition().x;
    TurnRecorder& recorder = shown.gridView->GetRecorder();
    std::vector<const SceneObject*> falling;
    for (TileObject* t : shown.level.grid.GetTileObjects()) {
        falling.push_back(&GridView::GetView(*t)->GetObject());
        t->Dispose(shown.level.playfield, DisposeReasons::Disconnected);
        recorder.Disposed(*t);
    }
    recorder.TurnEnded();
    float lowest = 0;
    for (int frame = 0; frame < 90; frame++) {
        shown.Step(Stage::FRAME);
        for (const SceneObject* bubble : falling) {
            if (!bubble->IsActive())
                continue;
            const Vec2 place = bubble->GetWorldPosition();
            lowest = std::min(lowest, place.y);
            ASSERT_GT(place.x, left - 0.001F);
            ASSERT_LT(place.x, right + 0.001F);
        }
    }
    // Bubbles that never moved would pass the checks on both sides, so at least one must have
    // dropped below -7.
    EXPECT_LT(lowest, -7) << "none has fallen";
}

TEST(TurnRecorder, AnEnemyLandsWhereItsCellHasBeenCarriedMeanwhile)
{
    ShownLevel shown("n . . . . r\n"
                     " . . . . . \n"
                     ". . . . @ .\n");
    TileObject& enemy = shown.level.At(0, 0);
    const SceneObject& flying = shown.View(0, 0).GetObject();
    TurnRecorder& recorder = shown.gridView->GetRecorder();
    const auto move = [&](TileObject& mover, IntVec2 to) {
        // Relocated is told which cell the enemy leaves, so it must come before MoveTileObject,
        // after which GetTilePos gives the new cell.
        recorder.Relocated(mover, enemy, enemy.GetTilePos(), to);
        shown.level.grid.MoveTileObject(enemy, to);
    };
    move(enemy, {3, 1});
    move(shown.level.At(4, 2), {4, 1});
    recorder.TurnEnded();

    const Vec2 start = flying.GetPosition();
    const Vec2 way = TileObjectView::GetTileObjectViewPosition({4, 1}) - start;
    float flown = 0;
    while (!shown.gridView->IsIdle()) {
        shown.Step(Stage::FRAME);
        const Vec2 place = flying.GetPosition() - start;
        // How much of the straight way is behind it: 0 at the start, 1 at the cell (4, 1). The
        // cell (3, 1) of the first move is no stop on the way.
        const float share = Dot(place, way) / Dot(way, way);
        ASSERT_GE(share, flown) << "it never goes back";
        ASSERT_LT(share, flown + 0.1F) << "it never jumps";
        ASSERT_LT(Distance(place, way * share), 0.01F);
        flown = share;
    }
    EXPECT_FLOAT_EQ(flown, 1);
}

TEST(TurnRecorder, GoalsCountThatNobodyHasSeenYet)
{
    std::string picture = "m r\n"
                          " r \n";
    for (int i = 0; i < 30; i++)
        picture += "r .\n"
                   " r \n";
    ShownLevel shown(picture, {.levelObjectiveType = LevelObjectiveType::DefeatEnemies});
    // The picture is 2 + 30 * 2 = 62 rows high, and the tile in its top corner exists but has no
    // view.
    ASSERT_FALSE(shown.Find(0, 0));
    int goals = 0;
    SignalHub& signals = shown.stage.GetRuntime().GetSignals();
    const Connection counting = signals.Get<GameSignals::GainingAnimationFinished>().Listen(
        [&](AnimatedlyGainableType type) { goals += type == AnimatedlyGainableType::Goal || type == AnimatedlyGainableType::BasicTileGoal; });
    TurnRecorder& recorder = shown.gridView->GetRecorder();
    // Three tiles are reported and two count: the enemy, as the goal is to defeat enemies, and the
    // bubble sent with the signal. The red bubble beside the enemy is no goal here.
    recorder.Disposed(shown.level.At(0, 0));
    recorder.Disposed(shown.level.At(1, 0));
    // As in levels whose goal are the bubbles.
    signals.Get<GameSignals::SimpleGoalTileDisposed>().Dispatch(shown.level.At(0, 1));
    recorder.TurnEnded();
    EXPECT_EQ(goals, 0) << "they count when their light arrives";
    shown.Step(1.5);
    EXPECT_EQ(goals, 2);
}

}
}
