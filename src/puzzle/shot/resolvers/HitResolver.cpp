#include "puzzle/shot/resolvers/HitResolver.h"
#include "puzzle/grid/GameGrid.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <limits>

namespace zarn {

using engine::Vec2;

namespace {

bool IsFree(const GameGrid& grid, IntVec2 cell)
{
    const TileObject* occupant = grid.GetTileObjectAtPosition(cell);
    return grid.IsValidLocation(cell) && (!occupant || occupant->IsDisposed() || IsShootThroughType(occupant->GetTileObjectType()));
}

}

bool HitResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    if (contact.pathEvent != PathEvent::Hit)
        return false;
    PathPoint point = contact.ToPathPoint(PathEvent::Hit);
    point.coord = FindRestingPlace(contact.hitPosition);
    path.AddPoint(point);
    lineSegment.origin = point.coord;
    lineSegment.length = 0;
    return true;
}

Vec2 HitResolver::FindRestingPlace(Vec2 position) const
{
    const IntVec2 cell = GridUtils::CoordToHex(position);
    if (IsFree(m_grid, cell))
        return position;
    float shortestWay = std::numeric_limits<float>::max();
    Vec2 nearest = position;
    for (const Directions direction : DIRECTIONS) {
        const IntVec2 neighbour = GridUtils::HexNeighbor(cell, direction);
        const Vec2 centre = GridUtils::HexToCoord(neighbour);
        if (!IsFree(m_grid, neighbour) || engine::Distance(position, centre) >= shortestWay)
            continue;
        shortestWay = engine::Distance(position, centre);
        nearest = centre;
    }
    return nearest;
}

}
