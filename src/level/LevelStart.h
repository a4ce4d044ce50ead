#pragma once
#include "engine/core/Routine.h"
#include "foundation/definitions/PowerUp.h"

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class GameHud;
class GridView;
class LevelManager;
class PopupManager;
struct GameStateObject;

// What comes before the first turn: the goal, the lessons, and the power-ups that the player has brought along.
class LevelStart {
public:
    explicit LevelStart(LevelManager& level);
    void Inject(engine::Container& container);

    // Answers the level manager when the player has seen everything.
    void OpenStartDialog();
    void BeginPlay();
    // Comes before every shot, but each power-up is gone once it was used.
    void ActivatePrelevelPowerUps();

private:
    engine::Routine CoShowObjectives();
    engine::Routine CoShowGoal();
    void ActivatePrelevelPowerUp(PowerUp powerUp);
    void SuperChargeCharacters();

    LevelManager& m_level;
    engine::Container* m_services = nullptr;
    AnalyticsEvents* m_analytics = nullptr;
    GameHud* m_gameHud = nullptr;
    GameStateObject* m_gameStateObject = nullptr;
    GridView* m_gridView = nullptr;
    PopupManager* m_popupManager = nullptr;
};

}
