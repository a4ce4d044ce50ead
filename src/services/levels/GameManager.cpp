#include "services/levels/GameManager.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/FPS.h"
#include "meta/badges/BadgeManager.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/tutorials/TutorialManager.h"
#include "services/IScenes.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <cmath>

using namespace engine;

namespace zarn {

namespace {

// What statistics call it.
constexpr const char* LEVEL_COMPLETE_ACTION = "level_complete";

}

void GameManager::Inject(Container& services)
{
    services.Get(m_analytics, m_badgeManager, m_calendarEvents, m_chapterConfig, m_featureUnlocks, m_fps, m_gameState, m_chapterDatabase,
        m_characterDatabase, m_gameConfig, m_gameProgress, m_goalConfig, m_inventory, m_mailbox, m_networkManager, m_scenes, m_screens,
        m_tutorialManager);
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
    if (const std::optional<LevelPlace> place = m_chapterDatabase->GetLevelNumber(sagaLevelNumber))
        PrepareSagaLevel(place->chapter, place->level);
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
    // One of the saga has its own scenery.
    PrepareSagaLevel(1, 1);
    for (int chapter = 1; chapter <= m_chapterDatabase->GetChapterCount(); chapter++)
        for (int level = 1; level <= m_chapterDatabase->GetLevelCountInChapter(chapter); level++)
            if (m_chapterDatabase->GetLevel(chapter, level)->levelName == levelName)
                PrepareSagaLevel(chapter, level);
    m_gameState->levelSequenceName = levelName;
    // It is only tried out.
    m_gameState->isRealGame = false;
}

bool GameManager::IsEocEventLevel() const
{
    return m_calendarEvents->IsEndOfContentEventActive() && m_gameState->eventId == m_calendarEvents->GetCurrentEndOfContentEvent()->GetEventId();
}

const ChapterConfig::Chapter* GameManager::GetCurrentChapterConfig() const
{
    if (IsEocEventLevel())
        return m_chapterConfig->GetEventChapter("SpaceRace");
    return m_gameState->themeIndex < 0 ? nullptr : &m_chapterConfig->GetChapterForIndex(m_gameState->themeIndex);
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
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->GetLevel(chapterNumber, levelNumber);
    if (!level)
        return;
    // Takes the map away, so it comes only when there is something to show instead.
    Dispatch<GameSignals::CharacterSelectionStarted>();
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
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->FindLevelByName(levelName);
    if (!level)
        return LogError("Level not found: " + levelName);
    Dispatch<GameSignals::CharacterSelectionStarted>();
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
    m_gameState->levelStartTime = GetClock().GetUtc();
    m_fps->Reset();
    m_isFirstTurn = true;
    m_livesBefore.reset();
    m_winStreak.reset();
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
    if (m_gameState->isSagaLevel) {
        m_livesBefore = m_inventory->ReduceLive();
        LogInfo("Lives before level start: " + std::to_string(m_livesBefore->count));
        LogInfo("Consumed lives: " + std::to_string(m_livesBefore->count - m_inventory->GetLivesItem().count));
    }
    if (m_calendarEvents->IsWinStreakEventActive()) {
        m_winStreak = m_calendarEvents->GetCurrentWinStreakEvent();
        m_winStreakBefore = m_winStreak->GetPersistentCurrentWinStreakTier();
        m_winStreak->ResetWinStreakTier();
        LogInfo("Win Streak before level start: " + std::to_string(m_winStreakBefore));
    }
}

void GameManager::RestoreLivesAndWinStreak()
{
    if (m_livesBefore) {
        m_inventory->RestoreLivesState(*m_livesBefore);
        LogInfo("Restored lives: " + std::to_string(m_livesBefore->count));
        m_livesBefore.reset();
    }
    // The next one may have begun meanwhile, and begins without a tier.
    if (m_winStreak && !m_winStreak->IsExpired())
        m_winStreak->SetPersistentCurrentWinStreakTier(m_winStreakBefore);
}

GameStateObject::LevelResults& GameManager::BeginResults(int score)
{
    return m_gameState->results.emplace(GameStateObject::LevelResults{
        .score = score, .starRating = m_gameState->stars ? m_gameState->stars->GetStarRating(score) : 0, .levelEndTime = GetClock().GetUtc()});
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
    PayForLevel(results);
    AnnounceNews(results);
}

void GameManager::RecordSagaLevel(GameStateObject::LevelResults& results)
{
    const int sagaLevel = m_gameState->levelSequenceNumber;
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(m_gameState->chapterNumber, m_gameState->levelNumberInChapter);
    if (!results.levelPlayedBefore) {
        const GameConfigData::ConfigData& rules = m_gameConfig->GetData().data;
        results.coinsGained = sagaLevel >= rules.pinataTokenLevelLimit ? rules.coinsPerLevelWin : 0;
        if (sagaLevel >= m_featureUnlocks->GetFirstLevelThatGivesXP())
            results.xpGained = m_gameConfig->GetPlayerProfileConfig().GetData().xpPerSagaLevelWin;
        HandleNewLevelBeaten(results);
    }
    RecordStars(results);
}

void GameManager::HandleNewLevelBeaten(GameStateObject::LevelResults& results)
{
    results.didLevelUp = true;
    results.featuresUnlockedAfterLevel = m_featureUnlocks->GetFeatureUnlocksForSagaLevel(m_gameState->levelSequenceNumber);
    results.badgeTypesUnlockedAfterLevel = m_badgeManager->GetBadgeUnlocksForLevel(m_gameState->levelSequenceNumber);
    results.tutorialsCompleted = m_tutorialManager->GetCurrentLevelTutorialIds();
}

// Only what is better than before counts, and the first victory, whatever it brought.
void GameManager::RecordStars(const GameStateObject::LevelResults& results)
{
    const int score = results.score;
    const int stars = results.starRating;
    const int chapter = m_gameState->chapterNumber;
    const int level = m_gameState->levelNumberInChapter;
    // As they were: the operation changes both.
    const LevelRecord record = m_gameProgress->GetLevelRecord(chapter, level);
    const StarPinataState& pinata = m_gameProgress->GetCurrentStarPinataState();
    const int gainedBefore = pinata.GetGainedAmountSincePreviousRequirement(m_gameProgress->GetTotalStarsCollected());
    if (results.levelPlayedBefore && record.score >= score && record.stars >= stars)
        return;
    m_inventory->Apply<SagaLevelCompleteOperation>(chapter, level, score, stars);
    const int newStars = std::max(stars - record.stars, 0);
    m_analytics->StarCurrencyGain(newStars, newStars + gainedBefore, LEVEL_COMPLETE_ACTION);
    AddToStarTournament(newStars);
    if (pinata.HasEnoughStarsForClaiming(m_gameProgress->GetTotalStarsCollected()))
        SendStarPinataMessage();
}

void GameManager::AddToStarTournament(int newStars)
{
    GameServerConnection& server = m_networkManager->GetConnection();
    // Others see the player by name in the ranking.
    if (!m_calendarEvents->IsStarTournamentEventActive() || (server.IsLoggedIn() && !server.GetProfile().HasNickname()))
        return;
    StarTournamentEventState& tournament = *m_calendarEvents->GetCurrentStarTournamentEvent();
    const int total = tournament.GetStarsCollected() + newStars;
    if (total >= 1)
        m_inventory->Apply<EventScoreOperation>(tournament.GetEventId(), total);
    tournament.SetScore(total);
    tournament.SaveProgress();
}

void GameManager::PayForLevel(const GameStateObject::LevelResults& results)
{
    if (results.xpGained > 0) {
        m_inventory->AddExperience(results.xpGained, ZarnInventory::OPERATION_SOURCE_LEVEL_COMPLETE);
        m_analytics->CurrencyGain(ItemType::Experience, {}, results.xpGained, m_inventory->GetCount(ItemType::Experience), LEVEL_COMPLETE_ACTION);
    }
    m_inventory->OnLevelCompleteAddCoins(results.coinsGained);
    Dispatch<GameSignals::InventorySync>();
    if (results.coinsGained > 0)
        m_analytics->CurrencyGain(ItemType::SoftCurrency, {}, results.coinsGained, m_inventory->GetSoftCurrency(), LEVEL_COMPLETE_ACTION);
}

// The map tells the player.
void GameManager::AnnounceNews(const GameStateObject::LevelResults& results)
{
    const auto post = [this](const char* id, std::string content, int priority) {
        m_mailbox->AddMessage<Mailbox::PersistentMessage>(id, std::move(content), priority, MessageImportance::Mandatory);
    };
    for (const std::string& tutorial : results.tutorialsCompleted)
        post(Mailbox::ID_LEVEL_TUTORIAL_COMPLETE, tutorial, 5);
    for (const UnlockableFeature feature : results.featuresUnlockedAfterLevel)
        post(Mailbox::ID_FEATURE, std::string(GetEnumeratorName(feature)), 5);
    for (const AchievementType badge : results.badgeTypesUnlockedAfterLevel)
        post(Mailbox::ID_BADGE_UNLOCK, std::string(GetEnumeratorName(badge)), 4);
}

void GameManager::SendStarPinataMessage()
{
    constexpr const char* STAR_PINATA = "star_pinata";
    if (!m_tutorialManager->GetStarPinataEarnedShown())
        m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_TUTORIAL, STAR_PINATA, 3, MessageImportance::Mandatory);
    m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_PINATA, STAR_PINATA, 4, MessageImportance::Mandatory);
}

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
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(chapter, level);
    if (!results.levelPlayedBefore)
        HandleNewLevelBeaten(results);
    if (!results.levelPlayedBefore || m_gameProgress->GetLevelRecord(chapter, level).score < score)
        m_inventory->Apply<SagaLevelCompleteOperation>(chapter, level, score, results.starRating);
    m_inventory->Apply<InventoryDepositOperation>("Cheat", ItemType::SoftCurrency, 0);
    Dispatch<GameSignals::InventorySync>();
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

LevelPlace GameManager::GetLevelIndexAndChapterIndex(int sagaLevelNumber) const
{
    LevelPlace place{.level = sagaLevelNumber};
    for (int chapter = 1; chapter <= m_chapterDatabase->GetChapterCount(); chapter++)
        if (const int previousLevels = m_chapterDatabase->GetChapter(chapter)->previousLevels; previousLevels < sagaLevelNumber)
            place = {.chapter = chapter, .level = sagaLevelNumber - previousLevels};
    return place;
}

void GameManager::RecalculateLocalStars() { m_gameProgress->RecalculateLocalStars(*m_chapterDatabase); }

}
