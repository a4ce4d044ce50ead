#pragma once
#include <deque>
#include <functional>
#include <string>
#include <string_view>

namespace zarn {

// The small state machine that runs the flows of a level, of its input and of its views. The owner builds the states
// once, connects them (`m_idle.TransitionTo(&m_shooting).When(BUBBLE_LAUNCHED)`), starts the machine and then pumps
// it: Update once per frame, ProcessEvent whenever something happens. Each call makes at most one transition, the
// first that holds; those of the any-state come before those of the current state.
class FSM {
public:
    struct State;

    struct Transition {
        State* to = nullptr;
        // Asked by Update, with the current and the target state. Never holds when empty.
        std::function<bool(const State*, const State*)> condition;
        // Asked by ProcessEvent. Accepts nothing when empty.
        std::function<bool(int)> processEvent;

        Transition& When(int eventId);
        Transition& When(std::function<bool()> holds);
        Transition& When(std::function<bool(const State* current, const State* target)> holds);
    };

    struct State {
        std::string name;
        std::function<void()> onEnter;
        std::function<void()> onExit;
        std::function<void()> onUpdate;
        // In the order in which they are tried; a deque, because TransitionTo hands out references.
        std::deque<Transition> transitions;

        State() = default;
        explicit State(std::string name, std::function<void()> onEnter = {}, std::function<void()> onExit = {}, std::function<void()> onUpdate = {});
        State(const State&) = delete;
        State& operator=(const State&) = delete;

        // Does not fire before it is told When.
        Transition& TransitionTo(State* otherState);
        State& AddTransition(Transition transition);
    };

    FSM() = default;
    FSM(const FSM&) = delete;
    FSM& operator=(const FSM&) = delete;

    void Start(State* startState) { ChangeState(startState); }
    void Update();
    void ProcessEvent(int eventId);

    bool IsCurrent(const State* state) const { return m_currentState == state; }
    std::string_view GetCurrentStateName() const;
    // Never current itself; its transitions apply whatever the current state is.
    State& GetAnyState() { return m_anyState; }

private:
    void ChangeState(State* next);
    bool TakeConditionOf(State& source);
    bool TakeEventOf(State& source, int eventId);

    State m_notStarted{"Null"};
    State m_anyState{"AnyState"};
    State* m_currentState = &m_notStarted;
};

}
