/*
 * Fixes the tile type and launch reason of Dunmo's throw and adds a step after the replacement.
 */
#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"

namespace zarn {

// Dunmo throws bombs that explode as they land.
class ChargingBoosterGrobDunmo : public ChargingBoosterThrowingGrob {
public:
    explicit ChargingBoosterGrobDunmo(const ChargingBoosterConfig& config)
        : ChargingBoosterThrowingGrob(config, TileObjectType::DunmoBooster, ShotLaunchReason::GrobShotDunmo)
    {
    }

protected:
    // The spans run in parallel: thrown[i] took the cell of replaced[i].
    void DisposeReplacedTiles(Playfield& playfield, std::span<TileObject* const> replaced, std::span<TileObject* const> thrown) override;
};

}
