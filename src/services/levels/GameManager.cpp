/*
 * Prepares the shared game state for a level, shows the screen before it, and keeps account of
 * what an attempt costs. The popup methods fill the state, hand a callback to the screen, and on
 * play fill it again and go to the level. HandleLevelStart clears the account, the first finished
 * turn charges a life and the win streak, and completing the level gives both back before the
 * settlement takes over. A failed level leaves the charge in place. Inject has to come before
 * everything else.
 */
#include "services/levels/GameManager.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/FPS.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/IScenes.h"
#include "services/IServiceScreens.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <cmath>

using namespace engine;

namespace zarn {

GameManager::GameManager(Runtime& runtime)
    : Service(runtime)
    , m_settlement(runtime)
{
}

void GameManager::Inject(Container& services)
{
    services.Get(m_calendarEvents, m_chapterConfig, m_fps, m_gameState, m_chapterDatabase, m_characterDatabase, m_gameConfig, m_gameProgress,
        m_goalConfig, m_inventory, m_scenes, m_screens);
    m_settlement.Inject(services);
}

// Tells whether this is another level than the one prepared last. An unknown level also returns
// false, and then the state is left untouched.
bool GameManager::PrepareSagaLevel(int chapterNumber, int levelNumber)
{
    GameStateObject& state = *m_gameState;
    // Compared before the state is overwritten below; afterwards the two would always be equal.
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
    // What the last attempt left behind must not be taken for the outcome of this one.
    state.stars.reset();
    state.results.reset();
    PrepareCharacters();
    return isOther;
}

// A number that belongs to no level changes nothing.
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
    // Events have no chapter of their own in the saga, so they take the look of the first one
    // unless GetCurrentChapterConfig finds an event chapter.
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
    // Level 1 of chapter 1 stays prepared if no saga level has this name. The search does not stop
    // at a match, so with duplicates the last one counts.
    for (int chapter = 1; chapter <= m_chapterDatabase->GetChapterCount(); chapter++)
        for (int level = 1; level <= m_chapterDatabase->GetLevelCountInChapter(chapter); level++)
            if (m_chapterDatabase->GetLevel(chapter, level)->levelName == levelName)
                PrepareSagaLevel(chapter, level);
    // Has to follow the calls to PrepareSagaLevel, which write their own level name and mark the
    // game as real.
    m_gameState->levelSequenceName = levelName;
    // It is only tried out.
    m_gameState->isRealGame = false;
}

// The test for an active event comes first, because the current event is dereferenced right after
// it.
bool GameManager::IsEocEventLevel() const
{
    return m_calendarEvents->IsEndOfContentEventActive() && m_gameState->eventId == m_calendarEvents->GetCurrentEndOfContentEvent()->GetEventId();
}

// An event level has chapter and level number 0 in the state, so it can be found only by its name.
const LevelInfoConfig::LevelMetaData* GameManager::GetCurrentLevelMetaData() const
{
    return m_gameState->isSagaLevel ? m_chapterDatabase->GetLevel(m_gameState->chapterNumber, m_gameState->levelNumberInChapter)
                                    : m_chapterDatabase->FindLevelByName(m_gameState->levelSequenceName);
}

const ChapterConfig::Chapter* GameManager::GetCurrentChapterConfig() const
{
    // Asked first, since an event level has theme 0 and would otherwise get the first chapter of
    // the saga.
    if (IsEocEventLevel())
        return m_chapterConfig->GetEventChapter("SpaceRace");
    // A negative theme means none and gives null. One past the end gives the last chapter, as
    // GetChapterForIndex clamps it.
    return m_gameState->themeIndex < 0 ? nullptr : &m_chapterConfig->GetChapterForIndex(m_gameState->themeIndex);
}

// Writes the characters active at this moment, with their levels, into the state. Both ways to
// prepare a level end with it, so a later change of character counts only after the level is
// prepared again.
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
    // Taken while the state still describes the previous level; the callback below prepares the
    // same level again and ignores the result.
    const bool isOther = PrepareSagaLevel(chapterNumber, levelNumber);
    // With 10 introductory levels this is true for saga level 11.
    const bool isFirstOnTheMap = m_gameState->levelSequenceNumber == m_gameConfig->GetData().data.ftueLevelCount + 1;
    // Prepares the level once more when the player starts it, as the active characters and the
    // shared state may have changed while the screen was open.
    const auto play = [this, chapterNumber, levelNumber] {
        PrepareSagaLevel(chapterNumber, levelNumber);
        GoToLevel();
    };
    ShowPreLevelInfo({.onPlayLevel = {*this, play},
                         .onCancel = std::move(onCancel),
                         .chapterNumber = chapterNumber,
                         .levelNumber = levelNumber,
                         .level = *level,
                         .starsAchieved = m_gameProgress->GetLevelRecord(chapterNumber, levelNumber).stars,
                         .showPlayIndicator = isFirstOnTheMap && !m_gameProgress->LevelPlayedBefore(chapterNumber, levelNumber),
                         .sameLevelAsLastTime = !isOther,
                         .adPowerUp = adPowerUp},
        level->levelObjectiveType);
}

void GameManager::OpenEventPreLevelInfoPopup(
    const std::string& eventId, const std::string& levelName, int eventLevelNumber, Callback<> onCancel, PowerUp freePowerUp)
{
    // Looked up before the signal is sent, so that an unknown name ends in a log entry and the map
    // stays.
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->FindLevelByName(levelName);
    if (!level)
        return LogError("Level not found: " + levelName);
    Dispatch<GameSignals::CharacterSelectionStarted>();
    const bool isOther = PrepareEventLevel(eventId, levelName, eventLevelNumber);
    // Captures copies of the strings: the parameters are references and may be gone by the time
    // the player presses play.
    const auto play = [this, eventId, levelName, eventLevelNumber] {
        PrepareEventLevel(eventId, levelName, eventLevelNumber);
        GoToLevel();
    };
    ShowPreLevelInfo({.onPlayLevel = {*this, play},
                         .onCancel = std::move(onCancel),
                         .sagaLevelMode = false,
                         .level = *level,
                         .sameLevelAsLastTime = !isOther,
                         .adPowerUp = freePowerUp},
        level->levelObjectiveType);
}

// Adds what depends on the objective alone, so that saga and event levels share it, and then gives
// the screen away.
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
    // A copy, because the popup methods rewrite the shared state while they still use the values
    // passed from here.
    const GameStateObject state = *m_gameState;
    const Callback<> goToMap{*this, [this] { m_scenes->GoToMap(); }};
    if (state.isSagaLevel)
        OpenSagaPreLevelInfoPopup(state.chapterNumber, state.levelNumberInChapter, goToMap, adPowerUp);
    else
        OpenEventPreLevelInfoPopup(state.eventId, state.levelSequenceName, state.levelSequenceNumber, goToMap, adPowerUp);
}

void GameManager::GoToLevel()
{
    // Comes before the change of scene, so that the level starts with a cleared account.
    HandleLevelStart();
    m_scenes->GoToLevel();
}

// Nothing is charged yet. Whoever leaves before the first turn has ended loses neither a life nor
// the win streak.
void GameManager::HandleLevelStart()
{
    m_gameState->levelStartTime = GetClock().GetUtc();
    m_fps->Reset();
    m_isFirstTurn = true;
    m_livesBefore.reset();
    m_winStreak.reset();
    m_winStreakBefore = 0;
}

// Charges once for each level start: the flag is set by HandleLevelStart and cleared after the
// first turn.
void GameManager::HandleTurnEnded()
{
    if (m_isFirstTurn)
        ConsumeLivesAndWinStreak();
    m_isFirstTurn = false;
}

// Remembers what there was before taking it, so that a win can restore it. Only saga levels cost a
// life, while the win streak is at stake in event levels too.
void GameManager::ConsumeLivesAndWinStreak()
{
    if (m_gameState->isSagaLevel) {
        m_livesBefore = m_inventory->ReduceLive();
        LogInfo("Lives before level start: " + std::to_string(m_livesBefore->count));
        LogInfo("Consumed lives: " + std::to_string(m_livesBefore->count - m_inventory->GetLivesItem().count));
    }
    if (m_calendarEvents->IsWinStreakEventActive()) {
        m_winStreak = m_calendarEvents->GetCurrentWinStreakEvent();
        // Read before the reset, which would otherwise leave nothing to restore. A player on tier
        // 3 has it put back on a win and starts anew after a loss.
        m_winStreakBefore = m_winStreak->GetPersistentCurrentWinStreakTier();
        m_winStreak->ResetWinStreakTier();
        LogInfo("Win Streak before level start: " + std::to_string(m_winStreakBefore));
    }
}

void GameManager::RestoreLivesAndWinStreak()
{
    // Empty for event levels and when no turn has ended; then there is no life to give back.
    // Clearing it below keeps a second call from restoring an old count over a newer one.
    if (m_livesBefore) {
        m_inventory->RestoreLivesState(*m_livesBefore);
        LogInfo("Restored lives: " + std::to_string(m_livesBefore->count));
        m_livesBefore.reset();
    }
    // The next one may have begun meanwhile, and begins without a tier.
    if (m_winStreak && !m_winStreak->IsExpired())
        m_winStreak->SetPersistentCurrentWinStreakTier(m_winStreakBefore);
}

void GameManager::HandleLevelCompleted(int score)
{
    // Comes first, so that the settlement works from the lives and the tier as they were before
    // the level.
    RestoreLivesAndWinStreak();
    m_settlement.HandleLevelCompleted(score);
}

// Restores nothing: the life and the tier taken after the first turn stay lost.
void GameManager::HandleLevelFailed() { m_settlement.HandleLevelFailed(); }

void GameManager::HandleCheatLevelCompleted(int score)
{
    RestoreLivesAndWinStreak();
    m_settlement.HandleCheatLevelCompleted(score);
}

void GameManager::AnnounceNews(const GameStateObject::LevelResults& results) { m_settlement.AnnounceNews(results); }
void GameManager::SendStarPinataMessage() { m_settlement.SendStarPinataMessage(); }

// Rounds up, so a fraction counts in the player's favour: 10 collectibles with a multiplier of
// 1.25 make 12.5 and give 13. Without a character there is no bonus.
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

// The last chapter with fewer levels before it than the number wins, so previousLevels has to rise
// from chapter to chapter. With 0, 20 and 45 levels before them, number 30 is level 10 of chapter
// 2, and number 20 is still level 20 of chapter 1. A number beyond the last level stays in the
// last chapter, with a level higher than it has.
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
