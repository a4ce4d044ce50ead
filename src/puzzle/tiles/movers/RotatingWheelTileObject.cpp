/*
 * Turns the objects around the wheel by one cell per move, reports where each went, and damages
 * the neighbours when the wheel is disposed of.
 */
#include "puzzle/tiles/movers/RotatingWheelTileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/Playfield.h"
#include <algorithm>

namespace zarn {

namespace {

constexpr int DAMAGE_TO_NEIGHBOURS = 3;

}

std::vector<IntVec2> RotatingWheelTileObject::FindRing(IntVec2 center) const
{
    std::vector<IntVec2> ring;
    for (const Directions direction : DIRECTIONS)
        ring.push_back(GridUtils::HexNeighbor(center, direction));
    // Reversing the ring is all that sets the direction; the swaps in UpdateMoverTargets are the
    // same both ways.
    if (IsClockwise())
        std::ranges::reverse(ring);
    return ring;
}

bool RotatingWheelTileObject::IsOnActiveConveyor() const
{
    return GetHostMover() && GetHostMover()->GetTileObjectType() == Type::ConveyorPortal && GetHostMover()->IsActive();
}

void RotatingWheelTileObject::UpdateMoverTargets(Playfield& playfield)
{
    if (IsOnActiveConveyor())
        return;
    GameGrid& grid = playfield.GetGrid();
    const std::vector<IntVec2> ring = GetTargetMovingPositions();
    std::vector<std::pair<TileObject*, IntVec2>> before;
    // The old cells must be noted before the swaps, which change the objects' positions.
    for (const IntVec2 pos : ring)
        before.emplace_back(grid.GetTileObjectAtPosition(pos), pos);

    // At the edge of the board some of these do nothing, and the others turn what is left of the ring.
    grid.SwapTileObjects(ring[5], ring[0]);
    // The hole of the turn travels down the ring. From A B C D E F, the first swap gives F B C D E
    // A, and these four bring A to index 1: F A B C D E.
    for (std::size_t i = 5; i > 1; i--)
        grid.SwapTileObjects(ring[i - 1], ring[i]);

    for (const auto& [t, from] : before)
        if (t && t->IsAlive() && t->GetTilePos() != from)
            playfield.GetEvents().Relocated(*this, *t, from, t->GetTilePos());
    TellTurn(playfield);
}

void RotatingWheelTileObject::TellTurn(Playfield& playfield)
{
    playfield.GetEvents().MoverMoved(*this, IsClockwise() ? MoveType::RotateCW : MoveType::RotateCCW);
}

void RotatingWheelTileObject::OnDisposed(Playfield& playfield)
{
    MoverTileObject::OnDisposed(playfield);
    // Enemies are spared unless the wheel rides on an active conveyor.
    for (TileObject* t : playfield.GetGrid().GetAllNeighbours(GetTilePos()))
        if (!IsEnemyType(t->GetTileObjectType()) || IsOnActiveConveyor())
            t->ApplyDamage(this, playfield, DAMAGE_TO_NEIGHBOURS);
}

}
