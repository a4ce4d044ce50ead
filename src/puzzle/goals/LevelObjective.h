#pragma once
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/tiles/TileObjectType.h"
#include <functional>
#include <string_view>
#include <vector>

namespace engine {
class SignalHub;
}

namespace zarn {

class ScrollLockProgress;
class TileObject;

// How a goal's counter is written: "3/5", or only the "5".
enum class GoalTextFormatStyle { CurrentAndTarget = 0, TargetOnly = 1 };

// Something that must be done to win the level. It counts what happens on the grid.
class LevelObjective {
public:
    explicit LevelObjective(int target)
        : m_target(target)
    {
    }
    virtual ~LevelObjective() = default;

    virtual void ObjectDisposed(TileObject&) { }
    virtual void SetScore(int /*score*/) { }

    int GetTarget() const { return m_target; }
    // Goes on counting beyond the target.
    int GetCurrent() const { return m_current; }
    void SetCurrent(int current) { m_current = current; }
    bool IsCompleted() const { return m_current >= m_target; }

    virtual GoalTextFormatStyle GetTextFormatStyle() const { return GoalTextFormatStyle::CurrentAndTarget; }
    // Of the current count and the target.
    std::string_view GetGoalTextFormatString() const;

private:
    int m_target;
    int m_current = 0;
};

// Every colored bubble has to go, but for those of a Grob, who may throw in more at any time.
class PopAllBubblesObjective : public LevelObjective {
public:
    PopAllBubblesObjective(int goalCount, engine::SignalHub& signals)
        : LevelObjective(goalCount)
        , m_signals(signals)
    {
    }

    static bool IsGoalType(TileObjectType type);

    void ObjectDisposed(TileObject& t) override;

private:
    engine::SignalHub& m_signals;
};

// So many tiles of certain types have to go, however they go.
class DisposeObjectTypeObjective : public LevelObjective {
public:
    using Test = std::function<bool(TileObjectType)>;

    DisposeObjectTypeObjective(Test typeToClear, int goalCount)
        : LevelObjective(goalCount)
        , m_typeToClear(std::move(typeToClear))
    {
    }
    DisposeObjectTypeObjective(TileObjectType typeToClear, int goalCount)
        : DisposeObjectTypeObjective([typeToClear](TileObjectType type) { return type == typeToClear; }, goalCount)
    {
    }

    // The screen shows each of them flying to the counter.
    void UseBasicCollectionAnimation(engine::SignalHub& signals) { m_collectionSignals = &signals; }

    void ObjectDisposed(TileObject& t) override;

private:
    Test m_typeToClear;
    engine::SignalHub* m_collectionSignals = nullptr;
};

// The scroll locks have to be opened, from the lowest up. Goals of higher ones count already before.
class OpenAllLocksObjective : public LevelObjective {
public:
    // From the top. They belong to their locks.
    explicit OpenAllLocksObjective(std::vector<ScrollLockProgress*> scrollLocks);

    void ObjectDisposed(TileObject& t) override;

    // The lock that the player works on, none when all are open.
    const ScrollLockProgress* GetCurrentScrollLock() const { return m_closedLocks.empty() ? nullptr : m_closedLocks.back(); }

private:
    std::vector<ScrollLockProgress*> m_closedLocks;
};

class ScoreLimitObjective : public LevelObjective {
public:
    using LevelObjective::LevelObjective;

    void SetScore(int score) override { SetCurrent(score); }
    GoalTextFormatStyle GetTextFormatStyle() const override { return GoalTextFormatStyle::TargetOnly; }
};

namespace ObjectiveMethods {

// The level's goal that asks for the same as a lock. Throws std::out_of_range for anything that is no lock's objective.
LevelObjectiveType ToCorrespondingLevelObjectiveType(LockObjectiveType lockObjectiveType);

}

}
