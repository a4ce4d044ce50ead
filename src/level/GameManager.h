#pragma once
#include "services/levels/GameStateObject.h"
#include <string>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class CharacterDatabase;
class IChapterDatabase;
class Scenes;

// Keeps the books between the levels: it prepares the level that is played next, and writes down how it ended.
class GameManager {
public:
    explicit GameManager(engine::Runtime& runtime);
    void Inject(engine::Container& services);

    // Chapters and levels count from 1. True when another level was prepared before.
    bool PrepareSagaLevel(int chapterNumber, int levelNumber);
    // By its number in the whole saga; nothing happens beyond the last level.
    void PrepareSagaLevel(int sagaLevelNumber);
    // For development: any level that there is.
    void PrepareLevelByName(const std::string& levelName);

    // The player goes into the level that was prepared.
    void HandleLevelStart();
    void HandleLevelCompleted(int score);
    void HandleLevelFailed();
    // The same level once more.
    void ReplayLevel();

private:
    // The two whom the player has chosen last.
    void PrepareCharacters();

    engine::Runtime& m_runtime;
    GameStateObject* m_gameState = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    Scenes* m_scenes = nullptr;
};

}
