/*
 * Supplies the throwing base with a type for each replaced tile, so that the color carries over.
 */
#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"

namespace zarn {

// Tolk makes bubbles explosive. They keep their colors.
class ChargingBoosterTolkGrob : public ChargingBoosterThrowingGrob {
public:
    explicit ChargingBoosterTolkGrob(const ChargingBoosterConfig& config)
        : ChargingBoosterThrowingGrob(config, TileObjectType::TolkMatchExplodingBubble1, ShotLaunchReason::GrobShotBasic)
    {
    }

protected:
    // Empty, which leaves the tile in place, when it has no color code above 0.
    TileObjectType GetTypeToFire(const TileObject& replaced) const override;
};

}
