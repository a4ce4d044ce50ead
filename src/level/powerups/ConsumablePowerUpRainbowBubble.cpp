/*
 * Loads a rainbow bubble and follows it until its shot is complete. Activation begins a sequence
 * that the loaded signal ends, making the button usable again. The triggered signal marks the shot
 * and locks the button; completion then consumes the power-up and unlocks it.
 */
#include "level/powerups/ConsumablePowerUpRainbowBubble.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/CarouselLogic.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "puzzle/LevelSignals.h"

namespace zarn {

ConsumablePowerUpRainbowBubble::ConsumablePowerUpRainbowBubble(InLevelPowerUpButton& button)
    : ConsumablePowerUp(button)
{
    Listen<GameSignals::RainbowBoosterCompleted>([this] { OnRainbowCompleted(); });
    Listen<GameSignals::RainbowBoosterTriggered>([this] {
        m_isShot = true;
        GetHostButton().SetUnusable();
    });
    Listen<GameSignals::RainbowBoosterLoaded>([this] { OnBoosterUsingSequenceEnded(); });
}

void ConsumablePowerUpRainbowBubble::TryToActivate()
{
    BeginUsingSequence();
    Dispatch<GameSignals::RainbowBoosterActivated>();
    ShowTutorialArrow();
    OnActivated();
}

bool ConsumablePowerUpRainbowBubble::CanDeactivate() const
{
    const GridInput& input = GetHostButton().GetLevelManager().GetGridInput();
    // The carousel is asked only once the input is initialized; before that, deactivating is
    // allowed.
    return !input.IsInitialized() || !input.GetCarouselLogic().HasOnlyRainbowBubbleLeftWithoutProperReplacedType();
}

void ConsumablePowerUpRainbowBubble::OnRainbowCompleted()
{
    // Reading and clearing the flag together lets one shot be consumed once, even if completion is
    // signalled again.
    if (!std::exchange(m_isShot, false))
        return;
    OnConsumed();
    DeactivateIfPossible();
    GetHostButton().SetUsable();
    Dispatch<GameSignals::PowerUpCompleted>();
}

}
