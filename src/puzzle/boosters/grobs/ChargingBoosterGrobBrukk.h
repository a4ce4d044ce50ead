#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"

namespace zarn {

// Brukk throws nothing that stays: he hits the tiles themselves.
class ChargingBoosterGrobBrukk : public ChargingBoosterThrowingGrob {
public:
    explicit ChargingBoosterGrobBrukk(const ChargingBoosterConfig& config)
        : ChargingBoosterThrowingGrob(config, TileObjectType::BrukkBooster, ShotLaunchReason::GrobShotBrukk)
    {
    }

protected:
    void ExecuteShot(Playfield& playfield) override;
};

}
