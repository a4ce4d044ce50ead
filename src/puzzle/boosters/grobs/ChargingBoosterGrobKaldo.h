#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterGrob.h"

namespace zarn {

// Kaldo makes some of the player's next bubbles explode where they land.
class ChargingBoosterGrobKaldo : public ChargingBoosterGrob {
public:
    using ChargingBoosterGrob::ChargingBoosterGrob;

    bool CanShoot(Playfield&) override { return true; }
    void SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield) override;

protected:
    void ExecuteShot(Playfield& playfield) override;
};

}
