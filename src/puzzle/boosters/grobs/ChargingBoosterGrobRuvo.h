#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"

namespace zarn {

// Ruvo throws bubbles that charge the booster of the character on the left.
class ChargingBoosterGrobRuvo : public ChargingBoosterThrowingGrob {
public:
    explicit ChargingBoosterGrobRuvo(const ChargingBoosterConfig& config)
        : ChargingBoosterThrowingGrob(config, TileObjectType::RuvoBooster, ShotLaunchReason::GrobShotBasic)
    {
    }

    void SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield) override;
};

}
