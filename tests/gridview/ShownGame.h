#pragma once
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "foundation/GameRandom.h"
#include "foundation/signals/GameSignals.h"
#include "gridview/GridView.h"
#include "presentation/ScreenBounds.h"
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
        logic->GetEvents().AddHandler(*grid);
        m_connections.push_back(signals.Get<GameSignals::PlayerShotFinished>().Listen([this] {
            ++shotsFinished;
            logic->MoverUpdateCheck();
        }));
        m_connections.push_back(grid->GetTurnShown().Listen([this] { logic->GetWinCondition().ConsumeTurnBonus(); }));
        m_connections.push_back(
            signals.Get<GameSignals::HammerBoosterTriggered>().Listen([&signals] { signals.Get<GameSignals::HammerCompleted>().Dispatch(); }));
        grid->PlayIntro();
    }

    // From the middle of the bottom line. False when nothing can be shot there.
    bool Shoot(TileObjectType bubble, engine::Vec2 target)
    {
        IShotPathCalculator& shots = logic->GetShotCalculator();
        shots.SetClipWindow(grid->GetPlayArea());
        shots.SetShotSource({-grid->GetObject().GetPosition().x, grid->GetPlayArea().min.y + 4});
        shots.CalculateShot(bubble, target);
        if (!shots.GetOutput().IsValid())
            return false;
        logic->LaunchCurrentBubble(bubble, Modifiers::None);
        logic->StartTurn();
        return true;
    }

    void Step(double seconds = engine::Stage::FRAME)
    {
        if (grid->IsIdle())
            do
                logic->ConditionalUpdate();
            while (logic->IsTurnRunning());
        stage.Step(seconds);
    }
    // Whether the turn came to its end within that time.
    bool FinishTurn(double longest = 30, double frame = engine::Stage::FRAME)
    {
        Step(frame);
        for (double passed = 0; passed < longest; passed += frame) {
            if (grid->IsIdle() && !logic->IsTurnRunning())
                return true;
            Step(frame);
        }
        return false;
    }

    GameRandom random;
    engine::Stage stage{{.width = 1080, .height = 1920, .headless = true}, CONTENT_FOLDER};
    GridView* grid = nullptr;
    std::unique_ptr<ZarnGameLogic> logic;
    int shotsFinished = 0;

private:
    std::vector<engine::Connection> m_connections;
};

}
