/*
 * Collects the affected cells in a new list by way of AppendAffectedTiles.
 */
#include "puzzle/tiles/IExplodingTileObject.h"

namespace zarn {

std::vector<IntVec2> IExplodingTileObject::GetAffectedTiles(const Playfield& playfield) const
{
    std::vector<IntVec2> tiles;
    AppendAffectedTiles(playfield, tiles);
    return tiles;
}

}
