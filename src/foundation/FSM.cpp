/*
 * Drives states through two kinds of transitions: Update runs the current state's action and then
 * asks conditions, while ProcessEvent offers an event's id. Both end in ChangeState, which runs
 * the callbacks of leaving and entering.
 */
#include "foundation/FSM.h"
#include "engine/core/Log.h"
#include <utility>

namespace zarn {

namespace {

void Run(const std::function<void()>& action)
{
    if (action)
        action();
}

}

// An event test and a condition are kept side by side, so a transition given both fires on either.
// A second When of the same kind replaces the first.
FSM::Transition& FSM::Transition::When(int eventId)
{
    processEvent = [eventId](int offered) { return offered == eventId; };
    return *this;
}

FSM::Transition& FSM::Transition::When(std::function<bool()> holds)
{
    condition = [holds = std::move(holds)](const State*, const State*) { return holds(); };
    return *this;
}

FSM::Transition& FSM::Transition::When(std::function<bool(const State*, const State*)> holds)
{
    condition = std::move(holds);
    return *this;
}

FSM::State::State(std::string name, std::function<void()> onEnter, std::function<void()> onExit, std::function<void()> onUpdate)
    : name(std::move(name))
    , onEnter(std::move(onEnter))
    , onExit(std::move(onExit))
    , onUpdate(std::move(onUpdate))
{
}

FSM::Transition& FSM::State::TransitionTo(State* otherState)
{
    transitions.push_back({otherState, {}, {}});
    return transitions.back();
}

FSM::State& FSM::State::AddTransition(Transition transition)
{
    transitions.push_back(std::move(transition));
    return *this;
}

void FSM::Update()
{
    // With a null state even the any-state's conditions rest, though ProcessEvent still tries the
    // any-state's events.
    if (!m_currentState)
        return;
    Run(m_currentState->onUpdate);
    // The update may itself have moved the machine, so the current state is read again.
    if (!TakeConditionOf(m_anyState) && m_currentState)
        TakeConditionOf(*m_currentState);
}

void FSM::ProcessEvent(int eventId)
{
    if (!TakeEventOf(m_anyState, eventId) && m_currentState)
        TakeEventOf(*m_currentState, eventId);
}

std::string_view FSM::GetCurrentStateName() const { return m_currentState ? std::string_view(m_currentState->name) : std::string_view(); }

void FSM::ChangeState(State* next)
{
    // Leaving runs while the old state is still current, and entering once the new one is. A
    // transition from a state to itself runs both.
    if (m_currentState)
        Run(m_currentState->onExit);
    m_currentState = next;
    if (next)
        Run(next->onEnter);
    else
        engine::LogError("Your are setting null as current state!");
}

bool FSM::TakeConditionOf(State& source)
{
    for (const Transition& transition : source.transitions) {
        // The condition gets the machine's current state, not the source, so an any-state
        // transition learns which state it would leave.
        if (transition.condition && transition.condition(m_currentState, transition.to)) {
            ChangeState(transition.to);
            return true;
        }
    }
    return false;
}

bool FSM::TakeEventOf(State& source, int eventId)
{
    for (const Transition& transition : source.transitions) {
        if (transition.processEvent && transition.processEvent(eventId)) {
            ChangeState(transition.to);
            return true;
        }
    }
    return false;
}

}
