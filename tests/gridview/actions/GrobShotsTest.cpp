/*
 * Checks how thrown boosters fly to their cells and when the rest of the turn goes on. Both tests
 * put the launch into the turn recorder, end the turn and then let the stage show it, watching the
 * scene object of the thrown thing on its way.
 */
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

TEST(GrobShots, TakeEffectAsSoonAsTheyHaveArrived)
{
    for (const ShotLaunchReason reason : {ShotLaunchReason::GrobShotBasic, ShotLaunchReason::GrobShotHesk, ShotLaunchReason::GrobShotDunmo}) {
        SCOPED_TRACE(engine::GetEnumeratorName(reason));
        ShownLevel shown("r . r\n"
                         " r r \n");
        TurnRecorder& recorder = shown.gridView->GetRecorder();
        TileObject& thrown
            = shown.level.playfield.GetTileObjectFactory().CreateTileObject({.type = TileObjectType::TNT, .pos = {1, 0}}, shown.level.grid);
        recorder.Created(thrown);
        const engine::SceneObject& flying = shown.View(1, 0).GetObject();
        // Taken before the launch, while the object is in its cell, as this is where the flight
        // has to end.
        const engine::Vec2 cell = flying.GetWorldPosition();
        recorder.BoosterLaunched({&thrown}, reason);
        TileObject& replaced = shown.level.At(0, 0);
        // Recorded after the launch, so the view of this bubble must stay until the shot has
        // arrived and go soon after it.
        replaced.Dispose(shown.level.playfield, DisposeReasons::Replaced);
        recorder.Disposed(replaced);
        recorder.TurnEnded();

        float flightTime = 0;
        // The object may be hidden at first while it is still in its cell, hence the check for
        // being active. Without it the loop could end before the flight has begun. The limit of 5
        // seconds keeps a shot that never arrives from hanging the test.
        for (; !flying.IsActive() || Distance(flying.GetWorldPosition(), cell) > 0.1F; flightTime += engine::Stage::FRAME) {
            ASSERT_LT(flightTime, 5);
            shown.Step(engine::Stage::FRAME);
        }
        EXPECT_TRUE(GridView::GetView(replaced)) << "it was gone too early";
        // Coals come to rest first.
        shown.Step(0.5);
        EXPECT_FALSE(GridView::GetView(replaced)) << "everybody waits for it";
    }
}

TEST(GrobShots, LandInTheirCellsAlsoWhenTheGridClimbs)
{
    ShownLevel shown("t r r\n");
    const engine::SceneObject& flying = shown.View(0, 0).GetObject();
    // The position within the parent and not in the world: the grid is moved by 2 a second after
    // the start, and the cell moves along with it.
    const engine::Vec2 cell = flying.GetPosition();
    shown.gridView->GetRecorder().BoosterLaunched({&shown.level.At(0, 0)}, ShotLaunchReason::GrobShotBasic);
    shown.gridView->GetRecorder().TurnEnded();
    shown.Step(1);
    shown.gridView->GetObject().SetPosition(shown.gridView->GetObject().GetPosition() - engine::Vec2{0, 2});
    shown.Step(1);
    EXPECT_LT(Distance(flying.GetPosition(), cell), 0.01F);
}

}
}
