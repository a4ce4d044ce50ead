/*
 * Turns the loss of support into a flight instead of a fall. Dispose intercepts that single
 * reason, PickCell looks for a target above the enemy, and the base class disposes of it only when
 * the flight fails. Rows count downwards, so a smaller row is higher up.
 */
#include "puzzle/objects/movers/FlyingEnemyTileObject.h"
#include "foundation/ListExtensions.h"
#include "puzzle/playfield/IGridView.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

void FlyingEnemyTileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    // The order matters: the flight is tried last, because it already moves the enemy.
    if (reason != DisposeReasons::Disconnected || !IsAbleToMove() || !FlyToNewLocation(playfield))
        MovingEnemyTileObject::Dispose(playfield, reason);
}

bool FlyingEnemyTileObject::FlyToNewLocation(Playfield& playfield)
{
    const IntVec2 target = PickCell(playfield);
    if (target == GridUtils::InvalidPos)
        return false;
    // Told before the move, while GetTilePos still gives the old cell.
    playfield.GetEvents().Relocated(*this, *this, GetTilePos(), target);
    playfield.GetGrid().MoveTileObject(*this, target);
    return true;
}

IntVec2 FlyingEnemyTileObject::PickCell(Playfield& playfield) const
{
    const int firstVisibleRow = playfield.GetGridView().GetVisibleRows().first;
    std::vector<IntVec2> cells;
    for (int row = firstVisibleRow; row < GetTileY(); row++)
        AppendValidCellsOfRow(row, playfield, cells);
    // Looking around takes one random number, also when there is no place to go.
    if (cells.empty())
        cells.push_back(GridUtils::InvalidPos);
    const IntVec2 inView = PickRandom(cells, playfield.GetRandomGenerator());
    if (inView != GridUtils::InvalidPos)
        return inView;

    cells.clear();
    // Above the view the nearest row with a free cell wins. With 4 as first visible row, it tries
    // 3, 2, 1, 0.
    for (int row = firstVisibleRow - 1; row >= 0 && cells.empty(); row--)
        AppendValidCellsOfRow(row, playfield, cells);
    return cells.empty() ? GridUtils::InvalidPos : PickRandom(cells, playfield.GetRandomGenerator());
}

void FlyingEnemyTileObject::AppendValidCellsOfRow(int row, const Playfield& playfield, std::vector<IntVec2>& cells) const
{
    for (int x = 0; x < playfield.GetGrid().GetRowWidth(row); x++)
        if (IsValidPositionToMove({x, row}, playfield))
            cells.push_back({x, row});
}

}
