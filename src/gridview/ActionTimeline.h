#pragma once
#include "gridview/GridObjectAction.h"
#include <memory>
#include <vector>

namespace zarn {

// What the grid has to show of a turn: actions that each begin at their own time, counted from the first step.
class ActionTimeline {
public:
    using Actions = std::vector<std::unique_ptr<GridObjectAction>>;

    // Allowed at any time; an action that comes while others are played begins with the next step, if it is due.
    void Add(std::unique_ptr<GridObjectAction> action);
    // In the order in which they were added.
    const Actions& GetActions() const { return m_actions; }
    // Forgets one that has not begun, as if it had never been added.
    void Remove(const GridObjectAction& action);

    // Begins what is due and carries on what has begun. True when all actions have completed, also when there are none.
    bool Step(float seconds);
    // Seconds since the first step.
    float GetElapsed() const { return m_elapsed; }
    // While its actions are asked to go on.
    bool IsInStep() const { return m_isInStep; }
    // Drops all actions; the time starts anew.
    void Clear();

private:
    void StepAction(GridObjectAction& action, float seconds);
    static void End(GridObjectAction& action);

    Actions m_actions;
    float m_elapsed = 0;
    bool m_isInStep = false;
};

}
