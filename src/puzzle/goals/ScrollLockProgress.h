#pragma once
#include "puzzle/config/ObjectiveTypes.h"
#include <string>

namespace zarn {

class GameGrid;
class TileObject;

// How far the player has come in opening one scroll lock. What counts are the enemies, keys or collectibles in the rows below it.
class ScrollLockProgress {
public:
    ScrollLockProgress(LockObjectiveType objective, int id)
        : m_id(id)
        , m_objective(objective)
    {
    }

    void SetRows(int startY, int endY);
    // Counts the goals in the rows before the last one, and marks them with the lock's id.
    void FindTargets(const GameGrid& grid);

    // Something has left the grid.
    void TryCollect(const TileObject& t);

    LockObjectiveType GetLockObjective() const { return m_objective; }
    // Whether it would count where it stands; the last row counts too.
    bool IsMatchingGoalType(const TileObject& t) const;
    // The same for any row.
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
