/*
 * Plays a recorded turn in which a booster shot lands and a pest moves next to it only afterwards,
 * and checks which objects get covered with gum. The turn is recorded first and shown by the step
 * at the end; the covered objects are gathered from the signals sent meanwhile.
 */
#include "gridview/GridViewSignals.h"
#include "puzzle/playfield/ShotPath.h"
#include "tests/gridview/ShownLevel.h"
#include <gmock/gmock.h>

namespace zarn {

TEST(BubbleGumBubbleShotAction, CoversWhatIsThereAndNoPestThatIsYetToFleeToThere)
{
    ShownLevel shown("r . . n\n");
    GameGrid& grid = shown.level.grid;
    shown.level.playfield.GetBoosterShotValues().booster1ExplosionStyle = ExplosionStyle::radius_1_0;
    std::vector<const TileObject*> covered;
    const engine::Connection gum
        = shown.stage.GetRuntime().GetSignals().Get<GameSignals::SpawnBubbleGum>().Listen([&covered](const TileObject& t) { covered.push_back(&t); });

    const TileObject& bubble = shown.level.At(0, 0);
    TileObject& pest = shown.level.At(3, 0);
    TileObject& shot = shown.level.playfield.GetTileObjectFactory().CreateTileObject({.type = TileObjectType::BoosterShot6, .pos = {1, 0}}, grid);
    TurnRecorder& recorder = shown.gridView->GetRecorder();
    recorder.Created(shot);
    ShotPath path;
    path.AddPoint({.coord = {1, -3}, .pathEvent = PathEvent::Start});
    path.AddPoint({.coord = GridUtils::HexToCoord(shot.GetTilePos()), .pathEvent = PathEvent::End});
    recorder.BubbleLaunched(shot, path, ShotLaunchReason::BubbleShotBasic);
    recorder.Relocated(pest, pest, pest.GetTilePos(), {2, 0});
    // The grid has the pest beside the landing cell before anything is shown. Only the order of
    // the records tells that it was still in column 3 when the shot landed, so the grid's present
    // state can't decide who is covered.
    grid.MoveTileObject(pest, {2, 0});
    recorder.TurnEnded();
    shown.Step(1);
    EXPECT_THAT(covered, testing::ElementsAre(&bubble));
}

}
