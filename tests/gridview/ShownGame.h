#pragma once
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "foundation/GameRandom.h"
#include "gridview/GridView.h"
#include "presentation/ScreenBounds.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "tests/Folders.h"

namespace zarn {

// A level that is played on the screen: the rules go on only when the grid has shown the turn before.
class ShownGame {
public:
    explicit ShownGame(const Level& level, int seed = 1)
        : random(seed)
    {
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        engine::SceneObject& scene = stage.GetTemplates().Create(engine::TemplateName("level/grid"), stage.GetTree().GetRoot());
        grid = scene.GetInChildren<GridView>();
        engine::SignalHub& signals = stage.GetRuntime().GetSignals();
        logic = std::make_unique<ZarnGameLogic>(level, stage.GetServices().Get<GameData>(), LevelCharacters{},
            Playfield::Surroundings{.random = random, .gridView = *grid, .signals = signals});
        logic->Setup();
        grid->SetupVisualization({.playfield = *logic, .level = level});
        logic->GetEvents().AddHandler(grid->GetRecorder());
        m_connections.push_back(signals.Get<GameSignals::PlayerShotFinished>().Listen([this] {
            shotsFinished++;
            logic->MoverUpdateCheck();
        }));
        m_connections.push_back(grid->GetTurnShown().Listen([this] { logic->GetWinCondition().ConsumeTurnBonus(); }));
        m_connections.push_back(
            signals.Get<GameSignals::HammerBoosterTriggered>().Listen([&signals] { signals.Get<GameSignals::HammerCompleted>().Dispatch(); }));
        grid->PlayIntro();
        AimFromHere();
    }

    // Above the middle of the screen's bottom, within the grid.
    engine::Vec2 GetShotSource() const { return {-grid->GetObject().GetPosition().x, grid->GetPlayArea().min.y + 4}; }
    // False when nothing can be shot there.
    bool Shoot(TileObjectType bubble, engine::Vec2 target)
    {
        IShotPathCalculator& shots = logic->GetShotCalculator();
        shots.CalculateShot(bubble, target);
        if (!shots.GetOutput().IsValid())
            return false;
        logic->LaunchCurrentBubble(bubble, Modifiers::None);
        logic->StartTurn();
        return true;
    }

    void Step()
    {
        if (grid->IsIdle()) {
            while (logic->IsTurnRunning())
                logic->ConditionalUpdate();
            // The turn's end is told when the rules begin to wait.
            logic->ConditionalUpdate();
        }
        stage.Step(engine::Stage::FRAME);
    }
    // Whether the turn came to its end within half a minute of the game's time.
    bool FinishTurn()
    {
        constexpr double LONGEST_TURN = 30;
        Step();
        for (const double begun = stage.GetRuntime().GetClock().GetTime(); stage.GetRuntime().GetClock().GetTime() < begun + LONGEST_TURN;) {
            if (grid->IsIdle() && !logic->IsTurnRunning()) {
                AimFromHere();
                return true;
            }
            Step();
        }
        return false;
    }

    GameRandom random;
    engine::Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    GridView* grid = nullptr;
    std::unique_ptr<ZarnGameLogic> logic;
    int shotsFinished = 0;

private:
    // The grid may have moved.
    void AimFromHere()
    {
        logic->GetShotCalculator().SetClipWindow(grid->GetPlayArea());
        logic->GetShotCalculator().SetShotSource(GetShotSource());
    }

    std::vector<engine::Connection> m_connections;
};

}
