/*
 * Counts disposed tiles towards the objectives of a level. The bubble and type objectives test the
 * tile, raise their count and then may dispatch SimpleGoalTileDisposed, so that listeners find the
 * new count. The lock objective hands the tile to its locks instead and counts the locks that are
 * done.
 */
#include "puzzle/goals/LevelObjective.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <stdexcept>
#include <string>

namespace zarn {

std::string_view LevelObjective::GetGoalTextFormatString() const
{
    return GetTextFormatStyle() == GoalTextFormatStyle::TargetOnly ? "{1}" : "{0}/{1}";
}

bool PopAllBubblesObjective::IsGoalType(TileObjectType type) { return IsMatchable(type) && !IsGrobBooster(type); }

void PopAllBubblesObjective::ObjectDisposed(TileObject& t)
{
    // The shots were not there when the bubbles were counted.
    if (t.IsFloatingOverGrid() || !IsGoalType(t.GetTileObjectType()))
        return;
    SetCurrent(GetCurrent() + 1);
    m_signals.Get<GameSignals::SimpleGoalTileDisposed>().Dispatch(t);
}

void DisposeObjectTypeObjective::ObjectDisposed(TileObject& t)
{
    if (!m_typeToClear(t.GetTileObjectType()))
        return;
    SetCurrent(GetCurrent() + 1);
    // Null until UseBasicCollectionAnimation is called. The tile counts either way.
    if (m_collectionSignals)
        m_collectionSignals->Get<GameSignals::SimpleGoalTileDisposed>().Dispatch(t);
}

// The base is initialized first, so the size is read before the list is moved away.
OpenAllLocksObjective::OpenAllLocksObjective(std::vector<ScrollLockProgress*> scrollLocks)
    : LevelObjective(static_cast<int>(scrollLocks.size()))
    , m_closedLocks(std::move(scrollLocks))
{
}

void OpenAllLocksObjective::ObjectDisposed(TileObject& t)
{
    for (ScrollLockProgress* lock : m_closedLocks)
        lock->TryCollect(t);
    // Stops at the lowest lock that is not cleared. If the upper of two locks is cleared first,
    // nothing is counted until the lower one is, and then both count at once. A lock without goals
    // is cleared from the start, but is counted only when a tile is disposed.
    for (; !m_closedLocks.empty() && m_closedLocks.back()->IsCleared(); m_closedLocks.pop_back())
        SetCurrent(GetCurrent() + 1);
}

LevelObjectiveType ObjectiveMethods::ToCorrespondingLevelObjectiveType(LockObjectiveType lockObjectiveType)
{
    switch (lockObjectiveType) {
    case LockObjectiveType::DefeatEnemies:
        return LevelObjectiveType::DefeatEnemies;
    case LockObjectiveType::CollectKeys:
        return LevelObjectiveType::OpenAllLocks;
    case LockObjectiveType::CollectCollectibles:
        return LevelObjectiveType::CollectAllCollectibles;
    }
    // Reached by a number cast to the enum that no case covers.
    throw std::out_of_range("lockObjectiveType " + std::to_string(static_cast<int>(lockObjectiveType)));
}

}
