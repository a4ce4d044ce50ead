#pragma once
#include "foundation/FSM.h"
#include "presentation/crew/EventTrigger.h"
#include <deque>

namespace engine {
class Figure;
}

namespace zarn {

enum class StartCondition;

// One of the two who play along in a level. Its design data says how it waits, depending on how things stand, and how it answers what
// happens; the rest of the game only tells it of events.
class CharacterView : public engine::Component {
public:
    // What it remembers about the level.
    enum class StateFlag {
        None = 0,
        Stressed = 1,
        Charged = 2,
        GameWon = 4,
        GameLost = 8,
        AbilityActiveIdle = 16,
        Aiming = 32,
    };
    BOOST_DESCRIBE_NESTED_ENUM(StateFlag, None, Stressed, Charged, GameWon, GameLost, AbilityActiveIdle, Aiming)
    friend constexpr bool IsSetOfFlags(StateFlag) { return true; }

    enum class Condition {
        MustBe = 0,
        MustNotBe = 1,
        // At least one of all that say so.
        MustBeThisOrOtherEquivalent = 10,
    };
    BOOST_DESCRIBE_NESTED_ENUM(Condition, MustBe, MustNotBe, MustBeThisOrOtherEquivalent)

    struct StateCondition {
        StateFlag state = StateFlag::None;
        Condition condition = Condition::MustBe;
        BOOST_DESCRIBE_CLASS(StateCondition, (), (state, condition), (), ())
    };

    // A way of waiting.
    struct State {
        engine::ClipName idleAnimation = {};
        std::vector<StateCondition> conditions = {};
        // It answers only these.
        std::vector<CharacterViewEvent> allowedEvents = {};
        std::vector<engine::NamedCall> onEnterEvents = {};
        std::vector<engine::NamedCall> onExitEvents = {};
        BOOST_DESCRIBE_CLASS(State, (), (idleAnimation, conditions, allowedEvents, onEnterEvents, onExitEvents), (), ())
    };

    // 0 is the one on the left, 1 the one on the right.
    int GetCharacterIndex() const { return m_characterIndex; }
    void SetCharacterIndex(int index) { m_characterIndex = std::clamp(index, 0, 1); }
    // Looks to the left.
    void SetFlipped(bool flipped);
    int GetLevelNumber() const { return m_levelNumber; }
    void SetLevelNumber(int level) { m_levelNumber = level; }
    engine::Figure& GetSkeletonAnimation() const { return *m_skeletonAnimation; }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override { m_fsm.Update(); }
    void OnLateUpdate() override;

    void BuildFSM();
    bool CanChangeToState(const State& state) const;
    void OnStateChanged(const State& state);
    const State& GetCurrentState() const;
    bool IsAllowed(CharacterViewEvent event) const;
    void IdleAnimation();

    void HandleTrigger(CharacterViewEvent event);
    void HandleTargetedTrigger(CharacterViewEvent event, int characterIndex);
    void GameWon();
    void GameLost();
    void GameStarted(StartCondition condition);
    void MovesLeftChanged(int movesLeft);
    void OnSkeletonEvent(engine::Name name);

    engine::Ref<engine::Figure> m_skeletonAnimation;
    // With so many turns left, or fewer, it grows nervous.
    int m_stressThreshold = 5;
    // For each event the first one counts, and what one character does in its own way comes before what all do.
    std::vector<EventTrigger> m_ownEvents;
    std::vector<EventTrigger> m_events;
    // The first one whose conditions hold is taken. Always exactly one must.
    std::vector<State> m_states;
    BOOST_DESCRIBE_CLASS(CharacterView, (Component), (), (), (m_skeletonAnimation, m_stressThreshold, m_ownEvents, m_events, m_states))

    IAudioWrapper* m_audio = nullptr;
    int m_characterIndex = 0;
    int m_levelNumber = 0;
    // Late in each frame the next one begins, unless the present one is as important.
    EventTrigger* m_nextEvent = nullptr;
    EventTrigger* m_currentEvent = nullptr;
    FSM m_fsm;
    // One for each way of waiting.
    std::deque<FSM::State> m_fsmStates;
    StateFlag m_state = StateFlag::None;
};

}
