#pragma once
#include "foundation/IntVec2.h"
#include "puzzle/tiles/TileObjectType.h"
#include "puzzle/turn/DamageEvent.h"
#include <span>
#include <vector>

namespace zarn {

class TileObjectSet;

// Finds what a shot pops, what falls, and what a shot would do. It changes nothing on the grid.
class IMatchLogic {
public:
    virtual ~IMatchLogic() = default;

    // Adds everything that is connected to the cell by color; the cell's own object is not among it.
    virtual void FindMatchingBubbles(IntVec2 position, TileObjectType type, TileObjectSet& connectedTiles) = 0;
    // Appends what the shot's neighbors suffer.
    virtual void CheckTileObjectDamageToNeighbours(const TileObject& shot, std::vector<DamageEvent>& damageEvents) = 0;
    // What a shot that settles there would affect. The set is used again by the next preview.
    virtual const TileObjectSet& PreviewObjectsToRemove(IntVec2 placedPos, TileObjectType placedObjectType, int damage) = 0;
    // The same when it is known on which cells a booster or the hammer acts; plain bubbles do not care.
    virtual const TileObjectSet& PreviewObjectsToRemove(
        IntVec2 placedPos, TileObjectType placedObjectType, int damage, std::span<const IntVec2> presetAffected)
        = 0;
    // Appends what nothing holds any more. Rows above the first one neither fall nor hold anything.
    virtual void FindDisconnectedObjects(std::vector<TileObject*>& tilesToRemove, int firstRow) = 0;
};

}
