#include "puzzle/goals/ScrollLockProgress.h"
#include "engine/core/Enumeration.h"
#include "puzzle/grid/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

void ScrollLockProgress::SetRows(int startY, int endY)
{
    m_startY = startY;
    m_endY = endY;
}

void ScrollLockProgress::FindTargets(const GameGrid& grid)
{
    for (int y = m_startY; y < m_endY; y++)
        for (int x = 0; x < grid.GetWidth(); x++) {
            TileObject* t = grid.GetTileObjectAtPosition({x, y});
            if (!t || !ObjectiveMatchesTileType(*t))
                continue;
            m_collectingTarget++;
            t->SetLockId(m_id);
        }
}

void ScrollLockProgress::TryCollect(const TileObject& t)
{
    if (IsMatchingGoalType(t))
        m_currentCollected++;
}

bool ScrollLockProgress::IsMatchingGoalType(const TileObject& t) const
{
    return t.GetTileY() >= m_startY && t.GetTileY() <= m_endY && ObjectiveMatchesTileType(t);
}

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
    return false;
}

std::string ScrollLockProgress::ToString() const
{
    return "LOCK: " + std::string(engine::GetEnumeratorName(m_objective)) + " CheckObjectivesStartY " + std::to_string(m_startY)
        + " CheckObjectivesEndY " + std::to_string(m_endY) + " current " + std::to_string(m_currentCollected) + " target "
        + std::to_string(m_collectingTarget);
}

}
