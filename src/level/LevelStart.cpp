/*
 * Leads a level from its intro to its first shots and reports back to LevelManager.
 * OpenStartDialog starts the intro and a routine that shows goal and tutorials, then answers
 * FSM_EVENT_CONTINUE so that the state machine moves on. BeginPlay and ActivatePrelevelPowerUps
 * are separate steps that the caller places later; both read the selected power-ups in
 * GameStateObject, and the second one clears them. Inject has to come first, since it fills the
 * pointers that the other methods use unchecked.
 */
#include "level/LevelStart.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "foundation/signals/StartCondition.h"
#include "gridview/GridView.h"
#include "level/BoosterConfigs.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/hud/GameHud.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/tutorials/TutorialManager.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/prelevel/PopupInfiniteModeIntro.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/GoalConfig.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

LevelStart::LevelStart(LevelManager& level)
    : m_level(level)
{
}

void LevelStart::Inject(Container& container)
{
    // Kept because the services that are needed once or rarely, such as TutorialManager and
    // GoalConfig, are looked up at the moment of use.
    m_services = &container;
    container.Get(m_analytics, m_gameHud, m_gameStateObject, m_gridView, m_popupManager);
}

void LevelStart::OpenStartDialog()
{
    m_level.GetGridInput().FirstTimeSetup();
    m_gridView->PlayIntro();
    m_level.Dispatch<GameSignals::TransitionToGameFinished>();
    m_level.BeginRoutine(CoShowObjectives());
}

Routine LevelStart::CoShowObjectives()
{
    // Even when everything below is skipped, the answer comes a frame later and not from within
    // OpenStartDialog.
    co_await NextFrame();
    if (m_gameStateObject->isRealGame && !m_gameStateObject->screenShotSequenceActive && !m_level.IsBotAiming()) {
        co_await Until([this] { return m_gridView->IsIdle(); });
        m_analytics->LevelStepStart(AnalyticsEvents::LevelStep::Goal, m_gameStateObject->levelSequenceNumber);
        Routine goal = CoShowGoal();
        co_await goal;
        Routine tutorials = m_services->Get<TutorialManager>().CoShowLevelTutorials();
        co_await tutorials;
    }
    // Stands outside of the condition, so that screenshots, the bot and games that aren't real get
    // past the start dialog, too.
    m_level.Answer(LevelManager::FSM_EVENT_CONTINUE);
}

// A new player has enough to look at.
Routine LevelStart::CoShowGoal()
{
    if (!m_services->Get<GameProgress>().LevelPlayedBefore(1, 1))
        co_return;
    auto& popup = m_popupManager->GetPopup<PopupInfiniteModeIntro>();
    popup.Open({.goalConfig = m_services->Get<GoalConfig>()[m_gameStateObject->levelObjectiveType],
        .levelNumber = m_gameStateObject->levelSequenceNumber,
        .isSagaLevel = m_gameStateObject->isSagaLevel});
    // Both waits also end when this Ref is empty, so a popup that goes away doesn't hold up the
    // level.
    const Ref<Popup> shown = &popup;
    // It may have to wait for its turn.
    co_await Until([shown] { return !shown || !shown->IsClosed(); });
    // Needs the wait before it: a popup that is still queued counts as closed, and this one alone
    // would end at once.
    co_await Until([shown] { return !shown || shown->IsClosed(); });
}

void LevelStart::BeginPlay()
{
    m_gridView->WinStreakActivation();
    m_gameHud->GetObject().SetActive(true);
    // Has to be read before ActivatePrelevelPowerUps runs, which deselects SuperCharge.
    const bool isSuperCharged = m_gameStateObject->IsPrelevelPowerUpSelected(PowerUp::SuperCharge);
    m_level.Dispatch<GameSignals::GameStarted>(isSuperCharged ? StartCondition::SuperCharge : StartCondition::Default);
}

void LevelStart::ActivatePrelevelPowerUps()
{
    // Goes over a copy, because the loop body changes the selection.
    for (const PowerUp powerUp : std::vector(m_gameStateObject->selectedPrelevelPowerups)) {
        ActivatePrelevelPowerUp(powerUp);
        m_gameStateObject->SetPrelevelPowerUpSelectedStatus(powerUp, false);
    }
}

void LevelStart::ActivatePrelevelPowerUp(PowerUp powerUp)
{
    const int extraTurns = m_services->Get<GameConfig>().GetExtraTurnsTurnWithPowerUpCount();
    switch (powerUp) {
    case PowerUp::ExtraMoves:
        m_level.GetLogic().AddMovesFromPowerUp(extraTurns);
        m_level.UpdateMovesCount();
        m_level.Dispatch<GameSignals::ExtraTurnsAdded>(extraTurns, ExtraTurnSource::ExtraTurnPowerUp);
        m_level.Dispatch<GameSignals::PowerUpConsumed>(powerUp);
        break;
    case PowerUp::SuperSwap:
        m_level.Dispatch<GameSignals::AdditionalSlotPowerUpActivated>();
        break;
    case PowerUp::SuperCharge:
        SuperChargeCharacters();
        m_level.Dispatch<GameSignals::PowerUpConsumed>(powerUp);
        break;
    // The caller deselects this power-up all the same, so the error isn't repeated before the next
    // shot.
    default:
        LogError(std::string(GetEnumeratorName(powerUp)) + " is not supported as a prelevel booster");
    }
}

// For this level both are as strong as they can ever be.
void LevelStart::SuperChargeCharacters()
{
    GameStateObject& state = *m_gameStateObject;
    if (state.leftCharacter) {
        state.leftCharacterLevel = state.leftCharacter->GetMaxLevel();
        state.rightCharacterLevel = state.leftCharacter->GetMaxLevel();
    }
    // The levels set above go into these characters, and the charges below are read back from
    // them, so this call has to stay in between.
    m_level.GetLogic().SetCharacters(BoosterConfigs::GetLevelCharacters(state, m_services->Get<CharacterDatabase>()));
    if (state.leftCharacter)
        m_level.GetLogic().GetTirloBooster().SetChargePercentage(m_level.GetLogic().GetCharacters().left.boosterConfig.InitialCharge);
    if (state.rightCharacter)
        m_level.GetLogic().GetGrobBooster().SetChargePercentage(m_level.GetLogic().GetCharacters().right.boosterConfig.InitialCharge);
    m_level.Dispatch<GameSignals::CharacterSuperChargeActivated>();
}

}
