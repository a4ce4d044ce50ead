/*
 * Runs the hammer from the button's tap to the strike. TryToActivate announces it and sets the
 * grid arrow, and the triggered signal then consumes it and locks the button. Pressing the Grob
 * booster button cancels a hammer that is still waiting.
 */
#include "level/powerups/ConsumablePowerUpHammer.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "puzzle/LevelSignals.h"

namespace zarn {

ConsumablePowerUpHammer::ConsumablePowerUpHammer(InLevelPowerUpButton& button)
    : ConsumablePowerUp(button)
{
    Listen<GameSignals::GrobBoosterButtonPressed>([this] {
        if (IsActivated())
            CancelBooster();
    });
    Listen<GameSignals::HammerBoosterTriggered>([this](engine::Vec2) {
        OnConsumed();
        GetHostButton().SetUnusable();
        GetHostButton().DisableTutorialArrows();
    });
}

void ConsumablePowerUpHammer::TryToActivate()
{
    Dispatch<GameSignals::HammerBoosterActivated>();
    if (GetHostButton().IsTutorialArrowEnabled())
        Dispatch<GameSignals::ShowTutorialGridArrow>();
    else
        Dispatch<GameSignals::HideTutorialGridArrow>();
    OnActivated();
}

}
