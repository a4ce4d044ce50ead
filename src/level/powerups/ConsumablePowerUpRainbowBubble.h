#pragma once
#include "level/powerups/ConsumablePowerUp.h"

namespace zarn {

// Makes the next shot match every color.
class ConsumablePowerUpRainbowBubble : public ConsumablePowerUp {
public:
    explicit ConsumablePowerUpRainbowBubble(InLevelPowerUpButton& button);

    void TryToActivate() override;
    // Not when there would be nothing left to shoot.
    bool CanDeactivate() const override;

private:
    void OnRainbowCompleted();

    // Others that match come from the level.
    bool m_isShot = false;
};

}
