#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"

namespace zarn {

// What Wistro throws hangs over the tiles until the next pass of the turn, when it explodes.
class ChargingBoosterGrobWistro : public ChargingBoosterThrowingGrob {
public:
    explicit ChargingBoosterGrobWistro(const ChargingBoosterConfig& config)
        : ChargingBoosterThrowingGrob(config, TileObjectType::WistroBooster, ShotLaunchReason::GrobShotWistro)
    {
    }

protected:
    void DisposeReplacedTiles(Playfield&, std::span<TileObject* const>, std::span<TileObject* const>) override { }
};

}
