#include "audio/music/TavrelForZarn.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "engine/ui/Input.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "foundation/signals/GameSignals.h"
#include "foundation/signals/StartCondition.h"
#include "gridview/GridView.h"
#include "level/BoosterConfigs.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/LevelVariables.h"
#include "level/authoring/EditorLevelParams.h"
#include "meta/characters/CharacterDatabase.h"
#include "presentation/BackgroundScroller.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/hud/GameHud.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/level/Level.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/LevelLoader.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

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
    if (!m_level)
        co_return;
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
    m_logic->Setup();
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
    m_logic->GetEvents().AddHandler(*m_gridView);
    Dispatch<GameSignals::NewLevelStarted>(LevelMeta{.levelName = m_gameStateObject->levelSequenceName,
        .levelObjective = std::string(GetEnumeratorName(level.levelObjectiveType)),
        .turnCount = level.turns,
        .tirloCharacter = CharacterTypeMethods::GetId(m_logic->GetCharacters().left.type),
        .grobCharacter = CharacterTypeMethods::GetId(m_logic->GetCharacters().right.type)});
}

void LevelManager::SetupVariables()
{
    m_variables->GetInt(LevelVariables::SCORE) = 0;
    m_variables->GetInt(LevelVariables::HIGH_SCORE) = 0;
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
    co_await Until([this] { return m_gridView->IsIdle(); });
    m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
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
    default:
        LogError(std::string(GetEnumeratorName(powerUp)) + " is not supported as a prelevel booster");
    }
}

}
