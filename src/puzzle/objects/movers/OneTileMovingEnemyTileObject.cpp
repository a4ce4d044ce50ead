/*
 * Moves an enemy by one random step per call, or lets it drop when it can neither step nor hold
 * on. The last position is kept between calls, because a mover may carry the enemy in the
 * meantime.
 */
#include "puzzle/objects/movers/OneTileMovingEnemyTileObject.h"
#include "foundation/ListExtensions.h"
#include "puzzle/objects/movers/MoverTileObject.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

OneTileMovingEnemyTileObject::OneTileMovingEnemyTileObject(Type type, IntVec2 pos, int health)
    : MovingEnemyTileObject(type, pos, health)
    , m_lastPosition(pos)
{
}

void OneTileMovingEnemyTileObject::UpdatePostMovingEnemy(Playfield& playfield)
{
    GameGrid& grid = playfield.GetGrid();
    const IntVec2 current = GetTilePos();
    std::vector<IntVec2> cells = GridUtils::GetHexesInRing(current, 1);
    std::erase_if(cells, [&](IntVec2 pos) { return !IsValidPositionToMove(pos, playfield); });
    // Every enemy takes one random number, also when it has no choice.
    if (cells.empty())
        cells.push_back(GridUtils::InvalidPos);
    const IntVec2 target = PickRandom(cells, playfield.GetRandomGenerator());

    if (target != GridUtils::InvalidPos) {
        // The target comes from the ring of radius 1, so it always has a direction.
        m_moveDirection = *GridUtils::NeighbourToDirection(current, target);
        // If a mover has carried it from A to B, the way told starts at A, unless it was
        // teleported.
        playfield.GetEvents().Relocated(*this, *this, m_justTeleported ? current : m_lastPosition, target);
        grid.SwapTileObjects(current, target);
    } else if (IsHeld(grid)) {
        // Leaves the last position and the teleport mark as they are for the next step.
        return;
    } else {
        Dispose(playfield, DisposeReasons::Disconnected);
    }
    m_lastPosition = GetTilePos();
    m_justTeleported = false;
}

bool OneTileMovingEnemyTileObject::IsHeld(const GameGrid& grid) const
{
    return HasSupport(GetTilePos(), grid) || (GetHostMover() && GetHostMover()->IsAlive() && GetHostMover()->IsActive());
}

}
