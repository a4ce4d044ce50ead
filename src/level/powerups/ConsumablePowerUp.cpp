/*
 * Holds what the power-ups of a level share: creation by type, the activated flag, and the
 * messages to the button, the handler and the signal hub. A subclass calls OnActivated when it
 * starts and OnConsumed when it is spent. Cancelling goes through a signal that the instances
 * listen to, and CanDeactivate can refuse it.
 */
#include "level/powerups/ConsumablePowerUp.h"
#include "meta/tutorials/TutorialTypeMethods.h"
#include "level/powerups/ConsumablePowerUpHammer.h"
#include "level/powerups/ConsumablePowerUpRainbowBubble.h"
#include "level/powerups/ConsumablePowerUpSuperSwap.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "level/powerups/PowerUpHandler.h"
#include "puzzle/LevelSignals.h"
#include <stdexcept>

namespace zarn {

std::unique_ptr<ConsumablePowerUp> ConsumablePowerUp::Get(InLevelPowerUpButton& button, PowerUp powerUp)
{
    switch (powerUp) {
    // None shares the hammer, so a button without a type still gets an object instead of an
    // exception.
    case PowerUp::None:
    case PowerUp::Hammer:
        return std::make_unique<ConsumablePowerUpHammer>(button);
    case PowerUp::Rainbow:
        return std::make_unique<ConsumablePowerUpRainbowBubble>(button);
    case PowerUp::SuperSwap:
        return std::make_unique<ConsumablePowerUpSuperSwap>(button);
    default:
        throw std::out_of_range("powerUp");
    }
}

ConsumablePowerUp::ConsumablePowerUp(InLevelPowerUpButton& button)
    : m_hostButton(button)
{
    Listen<GameSignals::PowerUpCanceled>([this] { DeactivateIfPossible(); });
}

engine::SignalHub& ConsumablePowerUp::GetSignals() const { return m_hostButton.GetRuntime().GetSignals(); }
PowerUp ConsumablePowerUp::GetPowerUpType() const { return m_hostButton.GetType(); }

bool ConsumablePowerUp::BelongsToTutorial(LevelTutorialType type) const
{
    return TutorialTypeMethods::GetEquivalentPowerUp(type) == GetPowerUpType();
}

// The activated flag is not tested, so the button hears of a deactivation even if the power-up was
// idle.
void ConsumablePowerUp::DeactivateIfPossible()
{
    if (!CanDeactivate())
        return;
    m_activated = false;
    Dispatch<GameSignals::HideTutorialGridArrow>();
    m_hostButton.OnDeactivated();
}

void ConsumablePowerUp::CancelBooster()
{
    if (!CanDeactivate())
        return;
    // Every power-up listening on this hub gets the signal, not just this one, and deactivates if
    // it can.
    Dispatch<GameSignals::PowerUpCanceled>();
    Dispatch<GameSignals::HideTutorialGridArrow>();
    DeactivateIfPossible();
}

void ConsumablePowerUp::OnActivated()
{
    m_activated = true;
    m_hostButton.OnBoosterActivated();
}

void ConsumablePowerUp::OnConsumed() { Dispatch<GameSignals::PowerUpConsumed>(GetPowerUpType()); }

// Must be paired with OnBoosterUsingSequenceEnded, or the handler keeps the sequence marked as
// active.
void ConsumablePowerUp::BeginUsingSequence() { m_hostButton.GetPowerUpHandler().SetUsingSequenceActive(true); }

void ConsumablePowerUp::OnBoosterUsingSequenceEnded()
{
    m_hostButton.GetPowerUpHandler().SetUsingSequenceActive(false);
    m_hostButton.SetUsable();
}

void ConsumablePowerUp::ShowTutorialArrow()
{
    if (m_hostButton.IsTutorialArrowEnabled())
        m_hostButton.HideButtonTutorialArrow();
    else
        m_hostButton.ShowButtonTutorialArrowIfEnabledAndNotAlreadyActive();
}

}
