/*
 * Connects one power-up of the level with its button. Signals of the level decide whether the
 * button takes taps, Clicked turns a tap into activation, cancellation, a tooltip or a purchase
 * offer, and the ConsumablePowerUp does the actual work and reports back through
 * OnBoosterActivated and OnDeactivated. Each update also lets the power-up refresh the button's
 * state. The tutorial arrow follows its own flag, which lasts from the matching lesson until a
 * shot is finished or a power-up is completed.
 */
#include "level/powerups/InLevelPowerUpButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "gridview/GridView.h"
#include "level/LevelManager.h"
#include "level/powerups/PowerUpHandler.h"
#include "puzzle/LevelSignals.h"
#include "screens/level/PopupInLevelConfirmationPowerUp.h"
#include "services/levels/GameStateObject.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<InLevelPowerUpButton> TYPE;

void InLevelPowerUpButton::Inject(Container& container)
{
    PowerUpButton::Inject(container);
    container.Get(m_gameState);
    m_gridView = container.Find<GridView>();
    m_levelManager = container.Find<LevelManager>();
    m_powerUpHandler = container.Find<PowerUpHandler>();
}

void InLevelPowerUpButton::Setup(PowerUp powerUp, Tooltip& tooltip, float relativeTooltipOffsetFromMiddle)
{
    PowerUpButton::Setup(powerUp, tooltip, relativeTooltipOffsetFromMiddle);
    // Created before ListenToLevel, because the listeners there call into it.
    m_consumablePowerUp = ConsumablePowerUp::Get(*this, powerUp);
    ListenToLevel();
    // Not tappable until GridInputAllowed arrives, as m_inputAllowed starts out false.
    SetUnusable();
}

void InLevelPowerUpButton::ListenToLevel()
{
    Listen<GameSignals::PowerUpCompleted>([this] { Completed(); });
    Listen<GameSignals::GridInputAllowed>([this] {
        // Set before SetUsable, which reads it.
        m_inputAllowed = true;
        SetUsable();
    });
    Listen<GameSignals::GridInputDenied>([this] {
        m_inputAllowed = false;
        SetUnusable();
    });
    Listen<GameSignals::PlayerShotFinished>([this] { DisableTutorialArrows(); });
    Listen<GameSignals::ShowTutorialGridArrow>([this] { HideButtonTutorialArrow(); });
    // Once the arrow on the grid goes, the one at the button may return, so the two take turns.
    Listen<GameSignals::HideTutorialGridArrow>([this] { ShowButtonTutorialArrowIfEnabledAndNotAlreadyActive(); });
    Listen<GameSignals::LevelTutorialActivated>([this](LevelTutorialType type) {
        if (m_consumablePowerUp->BelongsToTutorial(type))
            EnableAndShowTutorialArrow();
    });
}

void InLevelPowerUpButton::OnUpdate()
{
    // Runs on every update, so a state that Refresh sets overrides what the signal listeners have
    // set before.
    if (m_consumablePowerUp)
        m_consumablePowerUp->Refresh();
}

// Whoever tries out a level has them all. What a victory unlocks is news for the map, not for the bar that slides away.
bool InLevelPowerUpButton::IsReached() const
{
    // Comes first, so that a finished level uses IsUnlocked even when it is not a real game.
    if (m_levelManager && m_levelManager->IsLevelFinished())
        return IsUnlocked();
    return (m_levelManager && !m_gameState->isRealGame) || PowerUpButton::IsReached();
}

bool InLevelPowerUpButton::HasInfiniteAmount() const { return m_levelManager && m_levelManager->HasInfiniteAmountOfPowerup(GetType()); }

void InLevelPowerUpButton::UpdateCount()
{
    // The base updates the count first, then the infinity object is switched to match the level.
    PowerUpButton::UpdateCount();
    m_infiniteCountObject->SetActive(HasInfiniteAmount());
}

void InLevelPowerUpButton::Clicked()
{
    // A tap is dropped while the grid is still busy or another power-up's using sequence runs.
    if (!m_consumablePowerUp || !m_gridView->IsIdle() || m_powerUpHandler->IsUsingSequenceActive())
        return;
    if (!IsUnlocked()) {
        ToggleOrOpenTooltip();
    } else if (!m_consumablePowerUp->IsActivated()) {
        // Another one may wait for its target.
        Dispatch<GameSignals::PowerUpCanceled>();
        // The cancellation above has gone out by now, so a waiting power-up is dropped even if
        // this tap only ends in a purchase offer.
        if (HasAtLeastOneBoosterToUse())
            m_consumablePowerUp->TryToActivate();
        else
            OfferToPurchaseMore();
    } else if (m_consumablePowerUp->CanDeactivate()) {
        // A power-up with CanDeactivate false, such as the super swap, never gets here: a second
        // tap on it does nothing.
        m_consumablePowerUp->DeactivateIfPossible();
        Dispatch<GameSignals::PowerUpCanceled>();
        OnBoosterCanceled();
    }
}

void InLevelPowerUpButton::SetUsable()
{
    // Usable does not mean tappable: while input is denied the image turns bright again, but the
    // button stays locked.
    m_button->SetInteractable(m_inputAllowed);
    m_inactiveTargetImage->SetColor({1, 1, 1, 1});
}

void InLevelPowerUpButton::SetUnusable() { m_button->SetInteractable(false); }
// Changes only the color, which stays until SetUsable resets it; SetUnusable alone does not dim.
void InLevelPowerUpButton::SetDimmed() { m_inactiveTargetImage->SetColor(m_dimmedColor); }

void InLevelPowerUpButton::AskForConfirmation(Callback<> onConfirmed)
{
    GetPopupManager().GetPopup<PopupInLevelConfirmationPowerUp>().Open({}, std::move(onConfirmed));
}

void InLevelPowerUpButton::OnBoosterActivated()
{
    m_activeEffect->SetActive(true);
    HideButtonTutorialArrow();
}

void InLevelPowerUpButton::OnDeactivated()
{
    ShowButtonTutorialArrowIfEnabledAndNotAlreadyActive();
    m_activeEffect->SetActive(false);
}

void InLevelPowerUpButton::OnBoosterCanceled()
{
    // Listeners answer this by showing the button arrow again if its lesson is still on.
    Dispatch<GameSignals::HideTutorialGridArrow>();
    SetUsable();
}

void InLevelPowerUpButton::Completed()
{
    m_consumablePowerUp->DeactivateIfPossible();
    DisableTutorialArrows();
    SetUsable();
}

void InLevelPowerUpButton::EnableAndShowTutorialArrow()
{
    m_tutorialArrowEnabled = true;
    ShowButtonTutorialArrowIfEnabledAndNotAlreadyActive();
}

void InLevelPowerUpButton::ShowButtonTutorialArrowIfEnabledAndNotAlreadyActive()
{
    // Needs the power-up to report itself inactive already, otherwise the arrow stays as it is.
    if (m_tutorialArrowEnabled && !m_consumablePowerUp->IsActivated())
        m_tutorialArrow->SetActive(true);
}

void InLevelPowerUpButton::DisableTutorialArrows()
{
    // The flag must be cleared before the dispatch below, since this button listens to
    // HideTutorialGridArrow itself and would bring its arrow back. A second call finds it false
    // and sends nothing.
    if (!std::exchange(m_tutorialArrowEnabled, false))
        return;
    HideButtonTutorialArrow();
    Dispatch<GameSignals::HideTutorialGridArrow>();
}

void InLevelPowerUpButton::HideButtonTutorialArrow() { m_tutorialArrow->SetActive(false); }

}
