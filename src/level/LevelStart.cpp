#include "audio/music/TavrelForZarn.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "foundation/AssetUtility.h"
#include "foundation/signals/BotSetup.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "foundation/signals/StartCondition.h"
#include "gridview/GridView.h"
#include "level/BoosterConfigs.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/LevelVariables.h"
#include "level/authoring/EditorLevelParams.h"
#include "level/bot/Bot.h"
#include "level/hud/GameHud.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "presentation/BackgroundScroller.h"
#include "presentation/crew/CatapultView.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/level/Level.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/prelevel/PopupInfiniteModeIntro.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

namespace {

// How far a new player has come when the goal of the first levels appears, as statistics count it.
constexpr std::array GOAL_STEPS{5, 10, 14};

}

Routine LevelManager::CoStart()
{
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelLoading);
    const auto keep = [this](std::optional<Level> level) {
        if (level)
            m_level = std::make_unique<Level>(std::move(*level));
    };
    if (auto* drawn = m_gridView->GetObject().Get<EditorLevelParams>()) {
        m_gameStateObject->levelSequenceName = drawn->GetLevelName();
        keep(drawn->MakeLevelFromEditor());
    } else {
        Routine loading = m_levelLoader->LoadLevel(m_gameStateObject->levelSequenceName, keep);
        co_await loading;
    }
    if (!m_level) {
        // The log tells why.
        m_scenes->GoToMap();
        co_return;
    }
    if (IsBotAiming()) {
        m_level->turns = m_bot->GetSetup().moveLimit;
        m_bot->EnterLevel(*m_gridInput);
    }
    SetupLevel(*m_level);
    m_fsm.Start(&m_transition);
    m_popupManager->HideStatusBarAndMapMenuBar();
    ListenToLevel();
    co_await NextFrame();
    m_initialized = true;
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelStarted);
}

void LevelManager::SetupLevel(const Level& level)
{
    const auto second = std::chrono::floor<std::chrono::seconds>(GetClock().GetLocal()).time_since_epoch() % std::chrono::minutes(1);
    m_random.SetSeed(static_cast<int>(second.count()));
    m_logic = std::make_unique<ZarnGameLogic>(level, m_services->Get<GameData>(),
        BoosterConfigs::GetLevelCharacters(*m_gameStateObject, m_services->Get<CharacterDatabase>()),
        Playfield::Surroundings{.random = m_random, .gridView = *m_gridView, .signals = GetRuntime().GetSignals()});
    m_logic->Setup(GetWinStreakReward());
    m_gameStateObject->levelObjectiveType = level.levelObjectiveType;
    m_gameStateObject->stars = level.stars;
    m_gridView->SetupVisualization({.playfield = *m_logic,
        .level = level,
        .levelNumber = std::max(1, m_gameStateObject->levelNumberInChapter),
        .left = {m_logic->GetCharacters().left.type, m_gameStateObject->leftCharacterLevel},
        .right = {m_logic->GetCharacters().right.type, m_gameStateObject->rightCharacterLevel},
        .catapult = &m_catapult->GetObject()});
    if (auto* scenery = m_services->Find<BackgroundScroller>())
        m_gridView->SetBackground(*scenery);
    m_catapult->LoadCharacters(m_gameStateObject->leftCharacter, m_gameStateObject->rightCharacter);
    UpdateMovesCount();
    SetupVariables();
    m_gameHud->ResetToInitialState(*m_gameStateObject);
    // The rules have added themselves first.
    m_logic->GetEvents().AddHandler(*this);
    m_logic->GetEvents().AddHandler(m_gridView->GetRecorder());
    Dispatch<GameSignals::NewLevelStarted>(LevelMeta{.levelName = m_gameStateObject->levelSequenceName,
        .levelObjective = std::string(GetEnumeratorName(level.levelObjectiveType)),
        .turnCount = level.turns,
        .tirloCharacter = CharacterTypeMethods::GetId(m_logic->GetCharacters().left.type),
        .grobCharacter = CharacterTypeMethods::GetId(m_logic->GetCharacters().right.type)});
}

// How many good things the level begins with.
int LevelManager::GetWinStreakReward() const
{
    const CalendarEventManager& events = m_services->Get<CalendarEventManager>();
    int tier = m_gameStateObject->cheatWinStreakLevel;
    if (tier <= 0 && events.IsWinStreakEventActive() && !events.GetCurrentWinStreakEvent()->IsExpired())
        tier = events.GetCurrentWinStreakEvent()->GetPersistentCurrentWinStreakTier();
    const std::vector<int>& rewards = m_services->Get<GameConfig>().GetWinStreakRewards();
    return tier <= 0 || rewards.empty() ? 0 : rewards[std::min(static_cast<std::size_t>(tier), rewards.size()) - 1];
}

void LevelManager::SetupVariables()
{
    const bool hasRecord = m_gameStateObject->isRealGame && m_gameStateObject->isSagaLevel;
    m_variables->GetInt(LevelVariables::SCORE) = 0;
    m_variables->GetInt(LevelVariables::HIGH_SCORE) = hasRecord
        ? m_services->Get<GameProgress>().GetLevelRecord(m_gameStateObject->chapterNumber, m_gameStateObject->levelNumberInChapter).score
        : 0;
    m_variables->GetInt(LevelVariables::PREV_ROUND_HEIGHT) = 0;
    m_variables->GetInt(LevelVariables::GOALS_COLLECTED) = 0;
    m_variables->GetInt(LevelVariables::GOALS_REQUIRED) = m_logic->GetWinCondition().GetObjectives().front()->GetTarget();
    m_gameStateObject->currentStarsOrTrophiesThisLevel = 0;
}

void LevelManager::ListenToLevel()
{
    m_services->Get<Input>().ListenToBack(*this, [this] {
        OnPauseRequested();
        return true;
    });
    Listen<GameSignals::CheatWinLevel>([this] { m_wantCheatWin = true; });
    Listen<GameSignals::CheatLoseLevel>([this] {
        m_wantCheatWin = false;
        m_wantCheatLose = true;
    });
    // Turns from bonus bubbles count once they were seen.
    Listen(m_gridView->GetTurnShown(), [this] { m_logic->GetWinCondition().ConsumeTurnBonus(); });
    Listen<GameSignals::PlayerShotFinished>([this] { m_logic->MoverUpdateCheck(); });
    Listen<GameSignals::GridInputAllowed>([this] { ActivatePrelevelPowerUps(); });
    Listen<GameSignals::LevelTutorialActivated>([this](LevelTutorialType type) { OnLevelTutorialActivated(type); });
    Listen<GameSignals::BotActive>([this](const BotSetup& setup) { OnBotActivated(setup); });
}

void LevelManager::OpenStartDialog()
{
    m_gridInput->FirstTimeSetup();
    m_gridView->PlayIntro();
    Dispatch<GameSignals::TransitionToGameFinished>();
    BeginRoutine(CoShowObjectives());
}

Routine LevelManager::CoShowObjectives()
{
    co_await NextFrame();
    if (m_gameStateObject->isRealGame && !m_gameStateObject->screenShotSequenceActive && !IsBotAiming()) {
        co_await Until([this] { return m_gridView->IsIdle(); });
        if (const int level = m_gameStateObject->levelSequenceNumber; level >= 1 && level <= static_cast<int>(GOAL_STEPS.size()))
            m_analytics->TutorialStepStart(GOAL_STEPS[static_cast<std::size_t>(level - 1)], "level_" + std::to_string(level) + "_goal_pop_up");
        Routine goal = CoShowGoal();
        co_await goal;
        Routine tutorials = m_services->Get<TutorialManager>().CoShowLevelTutorials();
        co_await tutorials;
    }
    m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
}

// A new player has enough to look at.
Routine LevelManager::CoShowGoal()
{
    if (!m_services->Get<GameProgress>().LevelPlayedBefore(1, 1))
        co_return;
    auto& popup = m_popupManager->GetPopup<PopupInfiniteModeIntro>();
    popup.Open({.goalConfig = m_services->Get<GoalConfig>()[m_gameStateObject->levelObjectiveType],
        .levelNumber = m_gameStateObject->levelSequenceNumber,
        .isSagaLevel = m_gameStateObject->isSagaLevel});
    const Ref<Popup> shown = &popup;
    // It may have to wait for its turn.
    co_await Until([shown] { return !shown || !shown->IsClosed(); });
    co_await Until([shown] { return !shown || shown->IsClosed(); });
}

void LevelManager::BeginPlay()
{
    m_gridView->WinStreakActivation();
    m_gameHud->GetObject().SetActive(true);
    const bool isSuperCharged = m_gameStateObject->IsPrelevelPowerUpSelected(PowerUp::SuperCharge);
    Dispatch<GameSignals::GameStarted>(isSuperCharged ? StartCondition::SuperCharge : StartCondition::Default);
}

// Comes before every shot, but each power-up is gone once it was used.
void LevelManager::ActivatePrelevelPowerUps()
{
    for (const PowerUp powerUp : std::vector(m_gameStateObject->selectedPrelevelPowerups)) {
        ActivatePrelevelPowerUp(powerUp);
        m_gameStateObject->SetPrelevelPowerUpSelectedStatus(powerUp, false);
    }
}

void LevelManager::ActivatePrelevelPowerUp(PowerUp powerUp)
{
    const int extraTurns = m_services->Get<GameConfig>().GetExtraTurnsTurnWithPowerUpCount();
    switch (powerUp) {
    case PowerUp::ExtraMoves:
        m_logic->AddMovesFromPowerUp(extraTurns);
        UpdateMovesCount();
        Dispatch<GameSignals::ExtraTurnsAdded>(extraTurns, ExtraTurnSource::ExtraTurnPowerUp);
        Dispatch<GameSignals::PowerUpConsumed>(powerUp);
        break;
    case PowerUp::SuperSwap:
        Dispatch<GameSignals::AdditionalSlotPowerUpActivated>();
        break;
    case PowerUp::SuperCharge:
        SuperChargeCharacters();
        Dispatch<GameSignals::PowerUpConsumed>(powerUp);
        break;
    default:
        LogError(std::string(GetEnumeratorName(powerUp)) + " is not supported as a prelevel booster");
    }
}

// For this level both are as strong as they can ever be.
void LevelManager::SuperChargeCharacters()
{
    GameStateObject& state = *m_gameStateObject;
    if (state.leftCharacter) {
        state.leftCharacterLevel = state.leftCharacter->GetMaxLevel();
        state.rightCharacterLevel = state.leftCharacter->GetMaxLevel();
    }
    m_logic->SetCharacters(BoosterConfigs::GetLevelCharacters(state, m_services->Get<CharacterDatabase>()));
    if (state.leftCharacter)
        m_logic->GetTirloBooster().SetChargePercentage(m_logic->GetCharacters().left.boosterConfig.InitialCharge);
    if (state.rightCharacter)
        m_logic->GetGrobBooster().SetChargePercentage(m_logic->GetCharacters().right.boosterConfig.InitialCharge);
    Dispatch<GameSignals::CharacterSuperChargeActivated>();
}

// Only the view changes; the level goes on.
void LevelManager::SetBackgroundTheme(int theme)
{
    if (m_gameStateObject->themeIndex == theme)
        return;
    m_gameStateObject->themeIndex = theme;
    SceneObject& scene = *GetObject().GetParent();
    if (auto* old = scene.GetInChildren<BackgroundScroller>())
        old->GetObject().Destroy();
    const ChapterConfig::Chapter* chapter = m_gameManager->GetCurrentChapterConfig();
    if (!chapter)
        return;
    SceneObject& scenery = m_services->Get<Templates>().Create(AssetUtility::GetTemplate(chapter->ingameThemeTemplate), scene);
    if (auto* scroller = scenery.GetInChildren<BackgroundScroller>())
        m_gridView->SetBackground(*scroller);
}

}
