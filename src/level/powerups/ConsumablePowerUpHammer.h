#pragma once
#include "level/powerups/ConsumablePowerUp.h"

namespace zarn {

// Strikes one cell, which the player chooses.
class ConsumablePowerUpHammer : public ConsumablePowerUp {
public:
    explicit ConsumablePowerUpHammer(InLevelPowerUpButton& button);

    void TryToActivate() override;
};

}
