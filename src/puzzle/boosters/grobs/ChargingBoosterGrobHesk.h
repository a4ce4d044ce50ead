#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"

namespace zarn {

// Hesk sets up mortars, which shoot upwards when something hits them.
class ChargingBoosterGrobHesk : public ChargingBoosterThrowingGrob {
public:
    explicit ChargingBoosterGrobHesk(const ChargingBoosterConfig& config)
        : ChargingBoosterThrowingGrob(config, TileObjectType::HeskMortar, ShotLaunchReason::GrobShotHesk)
    {
    }
};

}
