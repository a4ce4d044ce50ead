/*
 * Writes the next level, its two characters and its outcome into the one GameStateObject that the
 * container holds. Inject has to come first, because every other method works through the pointers
 * that it fills. A level is prepared, then started, and its end is written down as results; a
 * replay starts again from what was prepared.
 */
#include "level/GameManager.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/Scenes.h"
#include "services/levels/IChapterDatabase.h"

using namespace engine;

namespace zarn {

GameManager::GameManager(Runtime& runtime)
    : m_runtime(runtime)
{
}

void GameManager::Inject(Container& services)
{
    m_gameState = &services.Get<GameStateObject>();
    m_chapterDatabase = &services.Get<IChapterDatabase>();
    m_characterDatabase = &services.Get<CharacterDatabase>();
    m_scenes = &services.Get<Scenes>();
}

bool GameManager::PrepareSagaLevel(int chapterNumber, int levelNumber)
{
    GameStateObject& state = *m_gameState;
    // This compares with the old state, so it has to run before the fields below are overwritten.
    // A saga level 2-3 prepared after 2-3 gives false, after 2-4 it gives true.
    const bool isOther = !state.isSagaLevel || state.chapterNumber != chapterNumber || state.levelNumberInChapter != levelNumber;
    const LevelInfoConfig::Chapter* chapter = m_chapterDatabase->GetChapter(chapterNumber);
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->GetLevel(chapterNumber, levelNumber);
    // An unknown chapter or level leaves the state as it was, and the caller gets the same false
    // as for a repeated level.
    if (!chapter || !level)
        return false;
    state.isRealGame = true;
    state.isSagaLevel = true;
    state.eventId.clear();
    state.themeIndex = chapter->themeIndex;
    state.levelSequenceName = level->levelName;
    state.chapterNumber = chapterNumber;
    state.levelNumberInChapter = levelNumber;
    state.levelSequenceNumber = m_chapterDatabase->GetSagaLevelNumber(chapterNumber, levelNumber);
    state.levelObjectiveType = level->levelObjectiveType;
    state.stars.reset();
    state.results.reset();
    PrepareCharacters();
    return isOther;
}

void GameManager::PrepareSagaLevel(int sagaLevelNumber)
{
    int chapterNumber = 0;
    int levelNumber = 0;
    if (m_chapterDatabase->GetLevelNumber(sagaLevelNumber, chapterNumber, levelNumber))
        PrepareSagaLevel(chapterNumber, levelNumber);
}

void GameManager::PrepareLevelByName(const std::string& levelName)
{
    // Level 1-1 fills all the other fields, such as theme and objective, and only the sequence
    // name is then replaced. The chapter and level numbers therefore stay at 1.
    PrepareSagaLevel(1, 1);
    m_gameState->levelSequenceName = levelName;
}

void GameManager::PrepareCharacters()
{
    const std::string left = m_characterDatabase->GetActiveLeftCharacter();
    const std::string right = m_characterDatabase->GetActiveRightCharacter();
    m_gameState->leftCharacter = m_characterDatabase->FindById(left);
    m_gameState->leftCharacterLevel = m_characterDatabase->GetCharacterLevel(left);
    m_gameState->rightCharacter = m_characterDatabase->FindById(right);
    m_gameState->rightCharacterLevel = m_characterDatabase->GetCharacterLevel(right);
}

void GameManager::HandleLevelStart()
{
    // The choice of characters may have changed since the level was prepared, so they are read
    // again.
    PrepareCharacters();
    m_gameState->levelStartTime = m_runtime.GetClock().GetUtc();
}

void GameManager::HandleLevelCompleted(int score)
{
    // Without star limits the rating is 0, whatever the score.
    m_gameState->results = GameStateObject::LevelResults{.score = score,
        .starRating = m_gameState->stars ? m_gameState->stars->GetStarRating(score) : 0,
        .levelEndTime = m_runtime.GetClock().GetUtc()};
}

void GameManager::HandleLevelFailed() { m_gameState->results = GameStateObject::LevelResults{.levelEndTime = m_runtime.GetClock().GetUtc()}; }

void GameManager::ReplayLevel()
{
    HandleLevelStart();
    m_scenes->GoToLevel();
}

}
