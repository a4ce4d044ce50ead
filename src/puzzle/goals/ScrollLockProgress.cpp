/*
 * Tracks one lock by marking its goals with its id. SetRows has to come first, then FindTargets
 * counts and marks the matching tiles. From then on TryCollect goes by the mark alone, not by type
 * or position.
 */
#include "puzzle/goals/ScrollLockProgress.h"
#include "engine/core/Enumeration.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

void ScrollLockProgress::SetRows(int startY, int endY)
{
    m_startY = startY;
    m_endY = endY;
}

void ScrollLockProgress::FindTargets(const GameGrid& grid, int lastRow)
{
    // The last row is included and comes from the caller, not from m_endY. From 4 to 6, three rows
    // are searched; a last row below m_startY finds nothing.
    for (int y = m_startY; y <= lastRow; y++)
        for (int x = 0; x < grid.GetRowWidth(y); x++) {
            TileObject* t = grid.GetTileObjectAtPosition({x, y});
            if (!t || !ObjectiveMatchesTileType(*t))
                continue;
            // Adds to the target, so a second call over the same rows would count the goals twice.
            m_collectingTarget++;
            t->SetLockId(m_id);
        }
}

void ScrollLockProgress::TryCollect(const TileObject& t)
{
    if (IsMatchingGoalType(t))
        m_currentCollected++;
}

// The id must differ from those of other locks and from what unmarked tiles carry, or foreign
// tiles would count.
bool ScrollLockProgress::IsMatchingGoalType(const TileObject& t) const { return t.GetLockId() == m_id; }

bool ScrollLockProgress::ObjectiveMatchesTileType(const TileObject& t) const
{
    const TileObjectType type = t.GetTileObjectType();
    switch (m_objective) {
    case LockObjectiveType::DefeatEnemies:
        return IsEnemyType(type);
    case LockObjectiveType::CollectKeys:
        return type == TileObjectType::Goal;
    case LockObjectiveType::CollectCollectibles:
        return type == TileObjectType::FloatingCollectible;
    }
    // Reached only by a value outside the enum, which matches no tile.
    return false;
}

std::string ScrollLockProgress::ToString() const
{
    return "LOCK: " + std::string(engine::GetEnumeratorName(m_objective)) + " CheckObjectivesStartY " + std::to_string(m_startY)
        + " CheckObjectivesEndY " + std::to_string(m_endY) + " current " + std::to_string(m_currentCollected) + " target "
        + std::to_string(m_collectingTarget);
}

}
