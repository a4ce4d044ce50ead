/*
 * Registers a mover as host of the objects on its cells.
 */
#include "puzzle/objects/movers/MoverTileObject.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

MoverTileObject::MoverTileObject(Type type, IntVec2 pos, int health, int variant, Modifiers modifier)
    : TileObject(type, pos, Directions::Right, health, modifier)
{
    SetVariant(variant);
}

void MoverTileObject::Setup(Playfield& playfield)
{
    for (const IntVec2 pos : GetTargetMovingPositions()) {
        TileObject* t = playfield.GetGrid().GetTileObjectAtPosition(pos);
        // Only a wheel's claim is respected; any other host is replaced. So a wheel keeps its
        // objects whether it or the conveyor is set up first.
        if (t && !(t->GetHostMover() && t->GetHostMover()->GetTileObjectType() == Type::RotatingWheel))
            t->SetHostMover(this);
    }
}

}
