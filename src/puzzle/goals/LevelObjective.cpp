#include "puzzle/goals/LevelObjective.h"
#include "engine/core/SignalHub.h"
#include "foundation/signals/GameSignals.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/tiles/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <stdexcept>
#include <string>

namespace zarn {

std::string_view LevelObjective::GetGoalTextFormatString() const
{
    return GetTextFormatStyle() == GoalTextFormatStyle::TargetOnly ? "{1}" : "{0}/{1}";
}

void PopAllBubblesObjective::ObjectDisposed(TileObject& t)
{
    // Neither the shots nor what a Grob threw in were there when the bubbles were counted.
    if (t.IsFloatingOverGrid() || IsGrobBooster(t.GetTileObjectType()) || !IsMatchable(t.GetTileObjectType()))
        return;
    SetCurrent(GetCurrent() + 1);
    m_signals.Get<GameSignals::SimpleGoalTileDisposed>().Dispatch(t);
}

void DisposeObjectTypeObjective::ObjectDisposed(TileObject& t)
{
    if (!m_typeToClear(t.GetTileObjectType()))
        return;
    SetCurrent(GetCurrent() + 1);
    if (m_collectionSignals)
        m_collectionSignals->Get<GameSignals::SimpleGoalTileDisposed>().Dispatch(t);
}

OpenAllLocksObjective::OpenAllLocksObjective(std::vector<ScrollLockProgress*> scrollLocks)
    : LevelObjective(static_cast<int>(scrollLocks.size()))
    , m_closedLocks(std::move(scrollLocks))
{
}

void OpenAllLocksObjective::ObjectDisposed(TileObject& t)
{
    if (m_closedLocks.empty())
        return;
    ScrollLockProgress& lock = *m_closedLocks.back();
    lock.TryCollect(t);
    if (!lock.IsCleared())
        return;
    SetCurrent(GetCurrent() + 1);
    m_closedLocks.pop_back();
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
    throw std::out_of_range("lockObjectiveType " + std::to_string(static_cast<int>(lockObjectiveType)));
}

}
