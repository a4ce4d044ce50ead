/*
 * Damages what lies in the explosion pattern around its cell, then disposes itself as popped.
 * Outside the valid cells nothing is hit, but it is disposed all the same, and the result is
 * false.
 */
#include "puzzle/objects/explosives/BoosterShotObject.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

BoosterShotObject::BoosterShotObject(Type type, IntVec2 pos)
    : TileObject(type, pos)
{
    SetFloatingOverGrid(true);
}

bool BoosterShotObject::UpdatePostCascade(Playfield& playfield)
{
    const GameGrid& grid = playfield.GetGrid();
    const BoosterShotValues& values = playfield.GetBoosterShotValues();
    const bool landedOnGrid = grid.IsValidLocation(GetTilePos());
    if (landedOnGrid)
        for (TileObject* t : grid.GetTileObjectsAtPositions(values.GetExplosionPattern(GetTilePos(), GetTileObjectType())))
            t->ApplyDamage(this, playfield, values.GetExplosionDamage(GetTileObjectType()));
    Dispose(playfield, DisposeReasons::Popped);
    return landedOnGrid;
}

}
