#include "foundation/signals/GameSignals.h"
#include "gridview/GridView.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/level/PopupLevelCompleted.h"
#include "screens/level/PopupLevelFailed.h"
#include "screens/level/PopupOutOfTurns.h"
#include "screens/level/PopupPauseButtons.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "tests/level/LevelSceneTest.h"
#include <set>

using namespace engine;

namespace zarn {
namespace {

// Plays as a player does: through touches, and by what the buttons do.
class LevelPlayTest : public LevelSceneTest {
protected:
    template <class T> bool IsOpen()
    {
        return services.Get<PopupManager>().IsPopupOpen<T>() && services.Get<PopupManager>().GetOpenedPopup<T>()->IsOpened();
    }

    // What the shot would take away: those of its colour that hang together there, and what else it touches.
    int CountHits(IntVec2 from, TileObjectType type)
    {
        const GameGrid& grid = FindLevel()->GetLogic().GetGrid();
        std::set<const TileObject*> found;
        std::vector<IntVec2> open{from};
        while (!open.empty()) {
            const IntVec2 cell = open.back();
            open.pop_back();
            for (const Directions direction : DIRECTIONS) {
                const IntVec2 next = GridUtils::HexNeighbor(cell, direction);
                const TileObject* t = grid.GetTileObjectAtPosition(next);
                if (t && (cell == from || t->GetTileObjectType() == type) && found.insert(t).second && t->GetTileObjectType() == type)
                    open.push_back(next);
            }
        }
        return static_cast<int>(found.size());
    }

    // False when the level did not wait for a shot any more.
    bool ShootBest(int sign = 1)
    {
        StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput() || services.Get<PopupManager>().IsAnyPopupOpen(); });
        GridInput& input = FindLevel()->GetGridInput();
        if (!input.IsReadyForInput())
            return false;
        const Vec2 catapult = input.GetObject().GetWorldPosition();
        Vec2 best{};
        int most = -1000;
        for (float degrees = -78; degrees <= 78; ++degrees) {
            const Vec2 point = catapult + GameMath::Rotate({0, 3}, degrees);
            input.Aim(point);
            const ShotPathResultCollection& shot = FindLevel()->GetLogic().GetShotCalculator().GetOutput();
            if (!shot.IsValid())
                continue;
            // Some ways end outside of the grid, and hit nothing.
            const IntVec2 end = shot.GetResults().front().path.GetHitHex();
            if (end.x < 0 || end.y < 0)
                continue;
            const int count = sign * CountHits(end, input.GetActiveShotType());
            if (count > most) {
                most = count;
                best = point;
            }
        }
        EXPECT_TRUE(input.Shoot(best));
        stage.Step(Stage::FRAME);
        return true;
    }
};

TEST_F(LevelPlayTest, LeadsFromAWonLevelToTheNext)
{
    for (int shots = 0; shots < 90 && !IsOpen<PopupLevelCompleted>(); ++shots)
        if (!ShootBest()) {
            StepUntil([this] { return IsOpen<PopupOutOfTurns>() || IsOpen<PopupLevelCompleted>(); });
            if (!IsOpen<PopupOutOfTurns>())
                break;
            stage.GetInput().TapButton("MoreTurns");
            StepUntil([this] { return !services.Get<PopupManager>().IsAnyPopupOpen(); });
        }
    StepUntil([this] { return IsOpen<PopupLevelCompleted>(); });
    const GameStateObject& state = services.Get<GameStateObject>();
    EXPECT_GT(state.results->starRating, 0);
    EXPECT_EQ(state.results->score, FindLevel()->GetLogic().GetWinCondition().GetScore());

    stage.GetInput().TapButton("Continue");
    StepUntil([&] { return state.levelSequenceName == "level_002" && FindLevel() && FindLevel()->HasLogic(); });
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
}

TEST_F(LevelPlayTest, OffersMoreTurnsBeforeTheLevelIsLost)
{
    LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
    // The worst shots there are.
    while (ShootBest(-1))
        ;
    StepUntil([this] { return IsOpen<PopupOutOfTurns>(); });
    stage.GetInput().TapButton("MoreTurns");
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), 5);

    // In the first levels nobody has to give up.
    services.Get<GameStateObject>().isRealGame = false;
    while (ShootBest(-1))
        ;
    StepUntil([this] { return IsOpen<PopupOutOfTurns>(); });
    stage.GetInput().TapButton("GiveUp");
    stage.Step(Stage::FRAME);
    stage.GetInput().TapButton("GiveUp");
    StepUntil([this] { return IsOpen<PopupLevelFailed>(); });
    const Ref<LevelManager> lost = FindLevel();
    stage.GetInput().TapButton("Retry");
    StepUntil([this] { return IsOpen<PopupPreLevelInfo>(); });
    stage.GetInput().TapButton("Frame/Play");
    StepUntil([&] { return !lost && FindLevel() && FindLevel()->HasLogic(); });
}

TEST_F(LevelPlayTest, RecordsALevelThatIsLeftOnlyAfterATurn)
{
    const GameStateObject& state = services.Get<GameStateObject>();
    int failures = 0;
    const Connection listening = stage.GetRuntime().GetSignals().Get<GameSignals::LevelFailed>().Listen([&](LevelWinCondition&) { ++failures; });
    for (const int expected : {0, 1}) {
        if (expected == 1) {
            ASSERT_TRUE(ShootBest());
            StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
        }
        const Ref<LevelManager> left = FindLevel();
        left->OnPauseRequested();
        StepUntil([this] { return IsOpen<PopupPauseButtons>(); });
        stage.GetInput().TapButton("Quit");
        StepUntil([&] { return !left && FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
        EXPECT_EQ(failures, expected);
        EXPECT_EQ(state.results.has_value(), expected == 1);
    }
}

}
}
