#include "level/LevelManager.h"
#include "engine/scene/ComponentType.h"
#include "foundation/definitions/TutorialTypeMethods.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "foundation/signals/LevelTutorialType.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelVariables.h"
#include "level/bot/Bot.h"
#include "level/hud/GameHud.h"
#include "meta/quests/QuestManager.h"
#include "presentation/crew/CatapultView.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/level/Level.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/level/PopupLevelPaused.h"
#include "screens/level/PopupPauseButtons.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/levels/GameManager.h"
#include "services/levels/LevelLoader.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelManager> TYPE;

LevelManager::LevelManager()
    : m_transition("Transition",
        [this] {
            if (m_gameStateObject->isRealGame)
                m_gridView->PrimeIntro();
        })
    , m_startDialog(
          "StartDialog", [this] { OpenStartDialog(); }, [this] { BeginPlay(); })
    , m_playerMove("PlayerMove", [this] { m_gridInput->StartInput(); })
    , m_gameMove("GameMove", {}, {}, [this] { PlayTurn(); })
    , m_outOfTurns("OutOfTurns", [this] { m_end.OfferMoreTurns(); })
    , m_winningState("WinningSequence", [this] { m_end.CelebrateVictory(); })
    , m_cutscene("Cutscene", [this] { m_end.PlayCutscene(); })
    , m_levelCompleted("LevelCompleted", [this] { m_end.CompleteLevel(m_gameStateObject->skipLevelEndPopups); })
    // After a cutscene the story goes on without a word about points.
    , m_levelCompletedNoCutscene("LevelCompletedNoCutscene", [this] { m_end.CompleteLevel(true); })
    , m_levelFailed("LevelFailed", [this] { m_end.FailLevel(); })
{
    ConnectStates();
}

LevelManager::~LevelManager() = default;

void LevelManager::ConnectStates()
{
    // Nothing ends before the player has seen it.
    const auto whenShown = [this](auto holds) { return [this, holds] { return m_gridView->IsIdle() && holds(); }; };

    // The level would begin behind the curtain.
    m_transition.TransitionTo(&m_startDialog).When([this] { return !m_popupManager->GetTransition().IsActive(); });
    m_startDialog.TransitionTo(&m_playerMove).When(FSM_EVENT_CONTINUE);
    m_playerMove.TransitionTo(&m_gameMove).When(FSM_EVENT_CONTINUE);
    m_playerMove.TransitionTo(&m_levelCompleted).When(whenShown([this] { return m_wantCheatWin; }));
    m_playerMove.TransitionTo(&m_levelFailed).When(whenShown([this] { return m_wantCheatLose; }));
    m_playerMove.TransitionTo(&m_gameMove).When(whenShown([this] { return EndIfWonBetweenTurns(); }));
    m_gameMove.TransitionTo(&m_playerMove).When(FSM_EVENT_CONTINUE);
    m_gameMove.TransitionTo(&m_decideWinOrFailure).When(FSM_EVENT_GAME_OVER);
    m_gameMove.TransitionTo(&m_outOfTurns).When(whenShown([this] { return m_logic->IsOutOfTurns(); }));
    m_outOfTurns.TransitionTo(&m_playerMove).When(FSM_EVENT_CONTINUE_WITH_MORE_TURNS);
    m_outOfTurns.TransitionTo(&m_decideWinOrFailure).When(FSM_EVENT_ACCEPT_GAME_END);
    m_decideWinOrFailure.TransitionTo(&m_cutscene).When(whenShown([this] { return m_logic->IsGameCompleted() && m_end.FindCutscene(); }));
    m_decideWinOrFailure.TransitionTo(&m_winningState).When(whenShown([this] { return m_logic->IsGameCompleted(); }));
    m_decideWinOrFailure.TransitionTo(&m_levelFailed).When(whenShown([this] { return m_logic->IsGameFailed(); }));
    m_winningState.TransitionTo(&m_levelCompleted).When(FSM_EVENT_CONTINUE);
    m_cutscene.TransitionTo(&m_levelCompletedNoCutscene).When(FSM_EVENT_CONTINUE);
}

void LevelManager::Inject(Container& container)
{
    m_end.Inject(container);
    m_services = &container;
    container.Get(m_analytics);
    m_bot = container.Find<Bot>();
    container.Get(
        m_gameHud, m_gameManager, m_gameStateObject, m_gridInput, m_gridView, m_levelLoader, m_popupManager, m_questManager, m_scenes, m_variables);
}

void LevelManager::OnStarted()
{
    m_gameStateObject->levelManager = this;
    m_gameHud->GetObject().SetActive(false);
    BeginRoutine(CoStart());
}

void LevelManager::OnLateUpdate()
{
    if (m_initialized)
        m_fsm.Update();
}

void LevelManager::OnDestroyed()
{
    if (!m_logic)
        return;
    m_logic->GetEvents().RemoveHandler(*this);
    m_logic->GetEvents().RemoveHandler(m_gridView->GetRecorder());
}

// A whole shot happens within one frame, and only while the grid stands still: so it always shows a finished turn.
void LevelManager::PlayTurn()
{
    if (!m_gridView->IsIdle())
        return;
    const bool wasIdle = m_logic->IsIdle();
    do
        m_logic->ConditionalUpdate();
    while (m_logic->IsTurnRunning());
    if (wasIdle && m_logic->IsIdle())
        m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
    else if (!wasIdle && m_logic->IsGameCompleted())
        m_fsm.ProcessEvent(FSM_EVENT_GAME_OVER);
}

// Enemies that walk after a shot can finish each other off while the player aims.
bool LevelManager::EndIfWonBetweenTurns()
{
    if (!m_logic->IsIdle() || !m_logic->GetWinCondition().IsGameWon())
        return false;
    m_logic->EndWonLevel();
    return true;
}

void LevelManager::UpdateMovesCount()
{
    const int turnsLeft = m_logic->GetWinCondition().GetRemainingTurnCount();
    m_variables->GetInt(LevelVariables::MOVES_COUNT) = turnsLeft;
    Dispatch<GameSignals::MovesLeftChanged>(turnsLeft);
}

void LevelManager::Disposed(TileObject& t)
{
    m_questManager->HandleTileDestroyed(t.GetTileObjectType());
    Dispatch<GameSignals::TileObjectDisposed>(t.GetTileObjectType(), t.GetDisposeReason());
}

void LevelManager::TurnEnded()
{
    UpdateMovesCount();
    int& score = m_variables->GetInt(LevelVariables::SCORE);
    int& highScore = m_variables->GetInt(LevelVariables::HIGH_SCORE);
    score = m_logic->GetWinCondition().GetScore();
    highScore = std::max(highScore, score);
    m_gameManager->HandleTurnEnded();
}

void LevelManager::OnLevelTutorialActivated(LevelTutorialType type)
{
    if (const PowerUp powerUp = TutorialTypeMethods::GetEquivalentPowerUp(type); powerUp != PowerUp::None) {
        m_infinitePowerUpTypesThisLevel.insert(powerUp);
        Dispatch<GameSignals::InventorySync>();
    }
    if (type != LevelTutorialType::InstantChargeTutorial)
        return;
    m_freeInstantCharges = true;
    m_forceInstantChargeUse = true;
}

bool LevelManager::IsBotAiming() const { return m_bot && m_bot->IsAiming(); }

// It gets as many turns as it was promised.
void LevelManager::OnBotActivated(const BotSetup& setup)
{
    if (!IsBotAiming())
        return;
    m_bot->EnterLevel(*m_gridInput);
    LevelWinCondition& winCondition = m_logic->GetWinCondition();
    winCondition.AddExtraTurns(setup.moveLimit - winCondition.GetRemainingTurnCount());
    UpdateMovesCount();
}

void LevelManager::OnPauseRequested()
{
    if (m_popupManager->IsAnyPopupOpen() || !m_gridView->IsIdle() || IsLevelFinished())
        return;
    m_gridInput->SetPaused(true);
    m_gridView->OnGamePaused();
    Dispatch<GameSignals::PowerUpCanceled>();
    m_popupManager->GetPopup<PopupPauseButtons>().Open(
        {.onQuit = {*this, [this] { OfferToQuit(); }}, .onContinue = {*this, [this] { ResumeLevel(); }}});
}

void LevelManager::ResumeLevel()
{
    m_gridView->OnGameUnpaused();
    m_gridInput->SetPaused(false);
}

// With the first turn there is something to lose.
void LevelManager::OfferToQuit()
{
    if (m_logic->GetWinCondition().GetTurnsUsed() <= 0)
        return QuitLevel();
    const auto giveUp = [this] {
        QuitLevel();
        m_gameManager->HandleLevelFailed();
        Dispatch<GameSignals::LevelFailed>(m_logic->GetWinCondition());
        m_end.SendLevelEndAnalyticsEvent("pause_exit");
    };
    m_popupManager->GetPopup<PopupLevelPaused>().Open(
        {.isEOCLevel = m_gameManager->IsEocEventLevel(), .currentWinStreakTier = m_gameManager->GetWinStreakBeforeLevelStart()}, {*this, giveUp},
        {*this, [this] { ResumeLevel(); }});
}

void LevelManager::QuitLevel()
{
    m_services->Get<NetworkManager>().GetConnection().SendOperationQueueToServer();
    m_gridView->OnGameUnpaused();
    m_scenes->GoToMap();
}

}
