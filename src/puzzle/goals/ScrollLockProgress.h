#pragma once
#include "puzzle/config/ObjectiveTypes.h"
#include <string>

namespace zarn {

class GameGrid;
class TileObject;

// How far the player has come in opening one scroll lock. What counts are the enemies, keys or collectibles that hang below it when the
// level begins, as far down as the next lock. They stay its own wherever they go.
class ScrollLockProgress {
public:
    ScrollLockProgress(LockObjectiveType objective, int id)
        : m_id(id)
        , m_objective(objective)
    {
    }

    // The rows that fall when the lock opens.
    void SetRows(int startY, int endY);
    // Counts the goals from the first of its rows to the given one, and marks them with the lock's id.
    void FindTargets(const GameGrid& grid, int lastRow);

    // Something has left the grid.
    void TryCollect(const TileObject& t);

    LockObjectiveType GetLockObjective() const { return m_objective; }
    // Whether it is one of its own goals.
    bool IsMatchingGoalType(const TileObject& t) const;
    // Whether it could be one.
    bool ObjectiveMatchesTileType(const TileObject& t) const;

    int GetStartY() const { return m_startY; }
    int GetEndY() const { return m_endY; }
    int GetCollectingTarget() const { return m_collectingTarget; }
    int GetCurrentCollected() const { return m_currentCollected; }
    int GetMissingFromTarget() const { return m_collectingTarget - m_currentCollected; }
    bool IsCleared() const { return GetMissingFromTarget() <= 0; }
    std::string ToString() const;

private:
    int m_id;
    LockObjectiveType m_objective;
    int m_startY = 0;
    int m_endY = 0;
    int m_collectingTarget = 0;
    int m_currentCollected = 0;
};

}
