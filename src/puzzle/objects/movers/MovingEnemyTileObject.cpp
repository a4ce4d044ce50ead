/*
 * Holds the rules for where moving enemies may go, shared by those that walk and those that fly.
 */
#include "puzzle/objects/movers/MovingEnemyTileObject.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

MovingEnemyTileObject::MovingEnemyTileObject(Type type, IntVec2 pos, int health)
    : TileObject(type, pos, Directions::Right, health)
{
}

bool MovingEnemyTileObject::IsValidPositionToMove(IntVec2 pos, const Playfield& playfield) const
{
    // The location is tested first, so the lookups behind it only see cells of the grid. With a
    // height of 12, row 10 is the last one allowed.
    const GameGrid& grid = playfield.GetGrid();
    // The empty row below the level stays empty.
    return grid.IsValidLocation(pos) && pos.y >= playfield.GetCurrentScrollLockBorderLineY() && pos.y < grid.GetHeight() - 1
        && !grid.GetTileObjectAtPosition(pos) && HasSupport(pos, grid) && !grid.IsOccludedByLine(pos);
}

bool MovingEnemyTileObject::HasSupport(IntVec2 pos, const GameGrid& grid)
{
    return std::ranges::any_of(grid.GetUndisposedNeighbours(pos), [](const TileObject* t) {
        const Type type = t->GetTileObjectType();
        // A floating collectible gives no hold, whatever IsSupportingType says of it.
        return IsSupportingType(type) && type != Type::FloatingCollectible;
    });
}

}
