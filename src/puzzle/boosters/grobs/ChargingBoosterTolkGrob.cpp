/*
 * Picks the exploding bubble that replaces a tile, by the color code of the tile that goes.
 */
#include "puzzle/boosters/grobs/ChargingBoosterTolkGrob.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

TileObjectType ChargingBoosterTolkGrob::GetTypeToFire(const TileObject& replaced) const
{
    const TileObjectType type = replaced.GetTileObjectType();
    const int color = GetColorCode(type);
    // The lowest code is 1, so code 3 gives TolkMatchExplodingBubble1 + 2. The exploding types
    // must stay consecutive and in color order.
    if (color > 0)
        return static_cast<TileObjectType>(static_cast<int>(TileObjectType::TolkMatchExplodingBubble1) + color - 1);
    engine::LogError(std::string(engine::GetEnumeratorName(type)) + " cannot be converted sensibly to MatchExplodingBubble, abort!");
    return TileObjectType::Empty;
}

}
