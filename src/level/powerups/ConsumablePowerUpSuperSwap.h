#pragma once
#include "level/powerups/ConsumablePowerUp.h"

namespace zarn {

// Makes room for a third bubble in the catapult, until the level ends.
class ConsumablePowerUpSuperSwap : public ConsumablePowerUp {
public:
    explicit ConsumablePowerUpSuperSwap(InLevelPowerUpButton& button);

    // The player confirms it, since it cannot be taken back.
    void TryToActivate() override;
    bool CanDeactivate() const override { return false; }
    // It is not worth it when hardly any turns are left.
    void Refresh() override;

private:
    void Activate();
};

}
