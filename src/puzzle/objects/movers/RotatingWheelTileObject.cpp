/*
 * Shifts the objects around the wheel by one cell through a chain of swaps, then reports each one
 * that moved and the turn itself. On an active conveyor it does nothing by itself; the conveyor
 * can use FindRing and TellTurn for that. When disposed, it damages its neighbours.
 */
#include "puzzle/objects/movers/RotatingWheelTileObject.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

constexpr int DAMAGE_TO_NEIGHBORS = 3;

}

std::vector<IntVec2> RotatingWheelTileObject::FindRing(IntVec2 center) const
{
    std::vector<IntVec2> ring;
    for (const Directions direction : DIRECTIONS)
        ring.push_back(GridUtils::HexNeighbor(center, direction));
    // Objects go from each cell to the next in the list, so reversing the list reverses the turn.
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
    std::vector<IntVec2> ring = GetTargetMovingPositions();
    // A lock stays where it is, and everything else turns around it.
    std::erase_if(ring, [&grid](IntVec2 pos) {
        const TileObject* t = grid.GetTileObjectAtPosition(pos);
        return t && IsLockType(t->GetTileObjectType());
    });
    // Remembers who stood where before the swaps, as the events need the old cells.
    std::vector<std::pair<TileObject*, IntVec2>> before;
    for (const IntVec2 pos : ring)
        before.emplace_back(grid.GetTileObjectAtPosition(pos), pos);

    // At the edge of the board some of these do nothing, and the others turn what is left of the ring.
    if (!ring.empty())
        grid.SwapTileObjects(ring.back(), ring.front());
    // The first swap brings the last object to the front, and these move the others up. A B C
    // becomes C B A, then C A B.
    for (std::size_t i = ring.size(); i-- > 2;)
        grid.SwapTileObjects(ring[i - 1], ring[i]);

    for (const auto& [t, from] : before)
        if (t && t->IsAlive() && t->GetTilePos() != from)
            playfield.GetEvents().Relocated(*this, *t, from, t->GetTilePos());
    // Told even when no object has changed its cell.
    TellTurn(playfield);
}

void RotatingWheelTileObject::TellTurn(Playfield& playfield)
{
    playfield.GetEvents().MoverMoved(*this, IsClockwise() ? MoveType::RotateCW : MoveType::RotateCCW);
}

void RotatingWheelTileObject::OnDisposed(Playfield& playfield)
{
    MoverTileObject::OnDisposed(playfield);
    // Enemies are spared unless the wheel is on an active conveyor.
    for (TileObject* t : playfield.GetGrid().GetAllNeighbours(GetTilePos()))
        if (!IsEnemyType(t->GetTileObjectType()) || IsOnActiveConveyor())
            t->ApplyDamage(this, playfield, DAMAGE_TO_NEIGHBORS);
}

}
