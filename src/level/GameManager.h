#pragma once
#include "engine/core/Callback.h"
#include "foundation/definitions/PowerUp.h"
#include "services/levels/GameStateObject.h"
#include <optional>
#include <string>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

// Keeps the books between the map and the levels: it prepares the level that is played next, takes a life for it, and writes down how it
// ended and what the player got for it.
class GameManager : public engine::Object {
public:
    explicit GameManager(engine::Runtime& runtime);
    void Inject(engine::Container& services);

    // Chapters and levels count from 1. True when another level was prepared before.
    bool PrepareSagaLevel(int chapterNumber, int levelNumber);
    // By its number in the whole saga; nothing happens beyond the last level.
    void PrepareSagaLevel(int sagaLevelNumber);
    bool PrepareEventLevel(const std::string& eventId, const std::string& levelName, int eventLevelNumber);
    // For development.
    void PrepareLevelByName(const std::string& levelName);

    // The player goes into the level that was prepared.
    void HandleLevelStart();
    // The first turn costs the life.
    void HandleTurnEnded();
    void HandleLevelCompleted(int score);
    void HandleLevelFailed();
    void HandleCheatLevelCompleted(int score);
    int GetWinStreakBeforeLevelStart() const { return m_winStreakBefore; }

    // What the player sees before a level, and from where they go into it.
    void OpenSagaPreLevelInfoPopup(int chapterNumber, int levelNumber, engine::Callback<> onCancel, PowerUp adPowerUp);
    void OpenEventPreLevelInfoPopup(
        const std::string& eventId, const std::string& levelName, int eventLevelNumber, engine::Callback<> onCancel, PowerUp freePowerUp);
    void OpenReplayLevelDialog(PowerUp adPowerUp);

private:
    engine::Runtime& m_runtime;
    GameStateObject* m_gameState = nullptr;
    int m_winStreakBefore = 0;
};

}
