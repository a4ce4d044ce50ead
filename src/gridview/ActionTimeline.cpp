/*
 * Owns the actions of a turn and plays them step by step. Step starts or updates the actions it
 * finds at its beginning, and an action that throws is completed at once so that the rest can go
 * on. Completed actions may stay in the list, and the clock runs on until Clear.
 */
#include "gridview/ActionTimeline.h"
#include "engine/core/Log.h"
#include "gridview/TileObjectView.h"
#include <algorithm>

using namespace engine;

namespace zarn {

void ActionTimeline::Add(std::unique_ptr<GridObjectAction> action)
{
    if (action->OverridesExisting()) {
        // Only an action of the same dynamic type on the same view is replaced. The new one goes
        // to the end of the list and doesn't inherit the place.
        const auto replaced = std::ranges::find_if(
            m_actions, [&](const auto& other) { return typeid(*other) == typeid(*action) && other->GetView() == action->GetView(); });
        if (replaced != m_actions.end()) {
            (*replaced)->Destroy();
            m_actions.erase(replaced);
        }
    }
    m_actions.push_back(std::move(action));
}

bool ActionTimeline::Step(float seconds)
{
    // Actions add others, which may take their place.
    std::vector<Ref<GridObjectAction>> present;
    // Walking through m_actions itself would break when an Add during the step reallocates it or
    // erases an entry.
    present.reserve(m_actions.size());
    for (const std::unique_ptr<GridObjectAction>& action : m_actions)
        present.emplace_back(action.get());
    m_isInStep = true;
    for (const Ref<GridObjectAction>& action : present)
        if (action)
            StepAction(*action, seconds);
    // StepAction catches what an action throws, so this is reached after a failed action too.
    m_isInStep = false;
    // The clock moves on after the actions, so the first step compares start times with 0. With
    // steps of 0.5 seconds, an action due at 0.5 starts in the second step.
    m_elapsed += seconds;
    return std::ranges::all_of(m_actions, [](const auto& action) { return action->IsCompleted(); });
}

void ActionTimeline::StepAction(GridObjectAction& action, float seconds)
{
    try {
        if (action.IsInProgress())
            action.Update(seconds);
        else if (m_elapsed >= action.GetStartTime())
            action.Start();
    } catch (...) {
        // The turn would wait for its end for ever, and others for what it reports.
        LogException("an action on the grid");
        End(action);
    }
}

void ActionTimeline::End(GridObjectAction& action)
{
    try {
        action.Complete();
    } catch (...) {
        LogException("the end of an action on the grid");
    }
}

void ActionTimeline::Remove(const GridObjectAction& action)
{
    // This frees the action, so the caller's reference must not be used afterwards.
    std::erase_if(m_actions, [&action](const auto& other) { return other.get() == &action; });
}

void ActionTimeline::Clear()
{
    for (const std::unique_ptr<GridObjectAction>& action : m_actions)
        if (!action->IsCompleted())
            action->Destroy();
    m_actions.clear();
    m_elapsed = 0;
}

}
