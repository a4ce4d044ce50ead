#include "services/levels/GameManager.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/definitions/CharacterConfig.h"
#include "foundation/signals/GameSignals.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "puzzle/config/GoalConfig.h"
#include "services/IScenes.h"
#include "services/IServiceScreens.h"
#include "services/config/GameConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <cmath>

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
    m_gameConfig = &services.Get<GameConfig>();
    m_gameProgress = &services.Get<GameProgress>();
    m_goalConfig = &services.Get<GoalConfig>();
    m_inventory = &services.Get<ZarnInventory>();
    m_scenes = &services.Get<IScenes>();
    m_screens = &services.Get<IServiceScreens>();
}

bool GameManager::PrepareSagaLevel(int chapterNumber, int levelNumber)
{
    GameStateObject& state = *m_gameState;
    const bool isOther = !state.isSagaLevel || state.chapterNumber != chapterNumber || state.levelNumberInChapter != levelNumber;
    const LevelInfoConfig::Chapter* chapter = m_chapterDatabase->GetChapter(chapterNumber);
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->GetLevel(chapterNumber, levelNumber);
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

bool GameManager::PrepareEventLevel(const std::string& eventId, const std::string& levelName, int eventLevelNumber)
{
    GameStateObject& state = *m_gameState;
    const bool isOther = state.isSagaLevel || state.levelSequenceNumber != eventLevelNumber;
    state.isRealGame = true;
    state.isSagaLevel = false;
    state.eventId = eventId;
    state.themeIndex = 0;
    state.levelSequenceName = levelName;
    state.chapterNumber = 0;
    state.levelNumberInChapter = 0;
    state.levelSequenceNumber = eventLevelNumber;
    state.stars.reset();
    state.results.reset();
    PrepareCharacters();
    return isOther;
}

void GameManager::PrepareLevelByName(const std::string& levelName)
{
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

void GameManager::OpenSagaPreLevelInfoPopup(int chapterNumber, int levelNumber, Callback<> onCancel, PowerUp adPowerUp)
{
    m_runtime.GetSignals().Get<GameSignals::CharacterSelectionStarted>().Dispatch();
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->GetLevel(chapterNumber, levelNumber);
    if (!level)
        return;
    const bool isOther = PrepareSagaLevel(chapterNumber, levelNumber);
    const bool isFirstOnTheMap = m_gameState->levelSequenceNumber == m_gameConfig->GetData().data.ftueLevelCount + 1;
    const auto play = [this, chapterNumber, levelNumber] {
        PrepareSagaLevel(chapterNumber, levelNumber);
        GoToLevel();
    };
    ShowPreLevelInfo({.onPlayLevel = {*this, play},
                         .onCancel = std::move(onCancel),
                         .chapterNumber = chapterNumber,
                         .levelNumber = levelNumber,
                         .levelName = level->levelName,
                         .goalsTotal = level->goalCount,
                         .starsAchieved = m_gameProgress->GetLevelRecord(chapterNumber, levelNumber).stars,
                         .showPlayIndicator = isFirstOnTheMap && !m_gameProgress->LevelPlayedBefore(chapterNumber, levelNumber),
                         .sameLevelAsLastTime = !isOther,
                         .adPowerUp = adPowerUp},
        level->levelObjectiveType);
}

void GameManager::OpenEventPreLevelInfoPopup(
    const std::string& eventId, const std::string& levelName, int eventLevelNumber, Callback<> onCancel, PowerUp freePowerUp)
{
    m_runtime.GetSignals().Get<GameSignals::CharacterSelectionStarted>().Dispatch();
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->FindLevelByName(levelName);
    if (!level)
        return LogError("Level not found: " + levelName);
    const bool isOther = PrepareEventLevel(eventId, levelName, eventLevelNumber);
    const auto play = [this, eventId, levelName, eventLevelNumber] {
        PrepareEventLevel(eventId, levelName, eventLevelNumber);
        GoToLevel();
    };
    ShowPreLevelInfo({.onPlayLevel = {*this, play},
                         .onCancel = std::move(onCancel),
                         .sagaLevelMode = false,
                         .levelName = levelName,
                         .goalsTotal = level->goalCount,
                         .sameLevelAsLastTime = !isOther,
                         .adPowerUp = freePowerUp},
        level->levelObjectiveType);
}

void GameManager::ShowPreLevelInfo(PreLevelInfoScreen screen, LevelObjectiveType objective)
{
    const GoalConfig::Goal& goal = (*m_goalConfig)[objective];
    screen.goalImage = goal.icon;
    screen.animatedCharacterIcon = goal.animatedCharacterIcon;
    screen.goalText = goal.objectiveText;
    m_screens->Show(std::move(screen));
}

void GameManager::OpenReplayLevelDialog(PowerUp adPowerUp)
{
    const GameStateObject state = *m_gameState;
    const Callback<> goToMap{*this, [this] { m_scenes->GoToMap(); }};
    if (state.isSagaLevel)
        OpenSagaPreLevelInfoPopup(state.chapterNumber, state.levelNumberInChapter, goToMap, adPowerUp);
    else
        OpenEventPreLevelInfoPopup(state.eventId, state.levelSequenceName, state.levelSequenceNumber, goToMap, adPowerUp);
}

void GameManager::GoToLevel()
{
    HandleLevelStart();
    m_scenes->GoToLevel();
}

void GameManager::HandleLevelStart()
{
    m_gameState->levelStartTime = m_runtime.GetClock().GetUtc();
    m_isFirstTurn = true;
    m_livesBefore.reset();
    m_winStreakBefore = 0;
}

void GameManager::HandleTurnEnded()
{
    if (m_isFirstTurn)
        ConsumeLivesAndWinStreak();
    m_isFirstTurn = false;
}

void GameManager::ConsumeLivesAndWinStreak()
{
    if (!m_gameState->isSagaLevel)
        return;
    m_livesBefore = m_inventory->ReduceLive();
    LogInfo("Lives before level start: " + std::to_string(m_livesBefore->count));
    LogInfo("Consumed lives: " + std::to_string(m_livesBefore->count - m_inventory->GetLivesItem().count));
}

void GameManager::RestoreLivesAndWinStreak()
{
    if (!m_livesBefore)
        return;
    m_inventory->RestoreLivesState(*m_livesBefore);
    LogInfo("Restored lives: " + std::to_string(m_livesBefore->count));
    m_livesBefore.reset();
}

GameStateObject::LevelResults& GameManager::BeginResults(int score)
{
    return m_gameState->results.emplace(GameStateObject::LevelResults{.score = score,
        .starRating = m_gameState->stars ? m_gameState->stars->GetStarRating(score) : 0,
        .levelEndTime = m_runtime.GetClock().GetUtc()});
}

void GameManager::HandleLevelCompleted(int score)
{
    RestoreLivesAndWinStreak();
    GameStateObject::LevelResults& results = BeginResults(score);
    if (!m_gameState->isRealGame)
        return;
    if (m_gameState->isSagaLevel)
        RecordSagaLevel(results);
    else if (results.starRating > 0)
        m_inventory->Apply<SpaceRaceLevelOperation>(m_gameState->eventId, results.starRating, m_gameState->levelSequenceNumber);
    if (results.xpGained > 0)
        m_inventory->AddExperience(results.xpGained, ZarnInventory::OPERATION_SOURCE_LEVEL_COMPLETE);
    m_inventory->OnLevelCompleteAddCoins(results.coinsGained);
    m_runtime.GetSignals().Get<GameSignals::InventorySync>().Dispatch();
}

void GameManager::RecordSagaLevel(GameStateObject::LevelResults& results)
{
    const int chapter = m_gameState->chapterNumber;
    const int level = m_gameState->levelNumberInChapter;
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(chapter, level);
    if (!results.levelPlayedBefore) {
        const GameConfigData::ConfigData& rules = m_gameConfig->GetData().data;
        results.coinsGained = m_gameState->levelSequenceNumber >= rules.pinataTokenLevelLimit ? rules.coinsPerLevelWin : 0;
        results.xpGained = m_gameConfig->GetPlayerProfileConfig().GetData().xpPerSagaLevelWin;
        HandleNewLevelBeaten(results);
    }
    // As it was: the operation changes it.
    const LevelRecord record = m_gameProgress->GetLevelRecord(chapter, level);
    if (record.score < results.score || record.stars < results.starRating)
        m_inventory->Apply<SagaLevelCompleteOperation>(chapter, level, results.score, results.starRating);
}

void GameManager::HandleNewLevelBeaten(GameStateObject::LevelResults& results) { results.didLevelUp = true; }

void GameManager::HandleLevelFailed()
{
    GameStateObject::LevelResults& results = BeginResults(0);
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(m_gameState->chapterNumber, m_gameState->levelNumberInChapter);
}

void GameManager::HandleCheatLevelCompleted(int score)
{
    RestoreLivesAndWinStreak();
    const int chapter = m_gameState->chapterNumber;
    const int level = m_gameState->levelNumberInChapter;
    GameStateObject::LevelResults& results = BeginResults(score);
    if (!m_gameProgress->LevelPlayedBefore(chapter, level))
        HandleNewLevelBeaten(results);
    if (m_gameProgress->GetLevelRecord(chapter, level).score < score)
        m_inventory->Apply<SagaLevelCompleteOperation>(chapter, level, score, results.starRating);
    m_inventory->Apply<InventoryDepositOperation>("Cheat", ItemType::SoftCurrency, 0);
    m_runtime.GetSignals().Get<GameSignals::InventorySync>().Dispatch();
}

int GameManager::CalculateCollectibleBonus(int collectibles, const CharacterConfig* character) const
{
    if (!character)
        return 0;
    const CharacterLevel& level = character->GetLevelConfig(m_characterDatabase->GetCharacterLevel(character->GetCharacter()));
    return static_cast<int>(std::ceil(static_cast<float>(collectibles) * level.CollectibleMultiplier));
}

int GameManager::GetSagaLevelNumber() const
{
    return m_chapterDatabase->GetSagaLevelNumber(m_gameState->chapterNumber, m_gameState->levelNumberInChapter);
}

GameManager::LevelPlace GameManager::GetLevelIndexAndChapterIndex(int sagaLevelNumber) const
{
    LevelPlace place{.levelNumber = sagaLevelNumber, .chapterNumber = 1};
    for (int chapter = 1; chapter <= m_chapterDatabase->GetChapterCount(); ++chapter)
        if (const int previousLevels = m_chapterDatabase->GetChapter(chapter)->previousLevels; previousLevels < sagaLevelNumber)
            place = {.levelNumber = sagaLevelNumber - previousLevels, .chapterNumber = chapter};
    return place;
}

void GameManager::RecalculateLocalStars() { m_gameProgress->RecalculateLocalStars(*m_chapterDatabase); }

}
