/*
 * Walks the cells in a range of rows and tests the stretch against a circle around each object
 * that the filter lets through. SetGridSegmentRange has to come first, since the range starts out
 * empty. Contacts are added in the order of the cells, not of their distance.
 */
#include "puzzle/shot/finders/ShotTargetFinder.h"
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <stdexcept>

namespace zarn {

namespace {

// How near a bubble's center comes to that of a cell before both touch.
constexpr float REACH = GridUtils::HexSize * 0.86F * 1.6F;

PathEvent GetEvent(TileObjectType met)
{
    if (IsPortalType(met))
        return PathEvent::EnterPortal;
    return met == TileObjectType::FloatingCollectible ? PathEvent::CollectItem : PathEvent::Hit;
}

}

void ShotTargetFinder::SetGridSegmentRange(int firstRow, int lastRow)
{
    // Checked before either row is stored, so a failed call keeps the old range. Rows 2 and 5
    // cover 2, 3 and 4; equal rows cover nothing.
    if (firstRow < 0 || lastRow < firstRow || lastRow >= m_grid.GetHeight())
        throw std::out_of_range(
            "rows " + std::to_string(firstRow) + " to " + std::to_string(lastRow) + " on a grid of " + std::to_string(m_grid.GetHeight()) + " rows");
    m_firstRow = firstRow;
    m_lastRow = lastRow;
}

void ShotTargetFinder::CalculateShotAlongSegment(TileObjectType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts)
{
    for (IntVec2 cell{0, m_firstRow}; cell.y < m_lastRow; cell.y++)
        for (cell.x = 0; cell.x < m_grid.GetRowWidth(cell.y); cell.x++) {
            TileObject* t = m_grid.GetTileObjectAtPosition(cell);
            if (!t || (m_filter && !m_filter(*t)))
                continue;
            CollisionHit hit;
            // REACH already allows for both bubbles, so the shot is cast as a bare line with
            // radius 0.
            if (!CircleCollider(t, REACH, GridUtils::HexToCoord(cell)).Collide(lineSegment.origin, lineSegment.GetShotEnd(), 0, hit))
                continue;
            // The circle was a temporary, so the contact's collider stays null.
            contacts.push_back({.hitPosition = hit.hitPos, .tileObjectCollidedWith = t, .pathEvent = GetEvent(t->GetTileObjectType())});
        }
}

}
