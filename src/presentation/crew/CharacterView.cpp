/*
 * Answers level signals with the first matching EventTrigger and chooses the idle clip through a
 * state machine over m_states. Signals raise triggers, if the current state allows the event, and
 * some also change the flags in m_state, which the machine's transitions test. Triggers with a
 * clip wait in m_nextEvent until OnLateUpdate; those without run at once. When a clip ends, the
 * current state's idle clip resumes. The trigger pointers refer into m_events, so that vector must
 * not change after OnCreated.
 */
#include "presentation/crew/CharacterView.h"
#include "audio/IAudioWrapper.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/StartCondition.h"
#include "puzzle/LevelSignals.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<CharacterView> TYPE;

namespace {

// How some events change what a character remembers.
struct Memory {
    CharacterViewEvent event;
    CharacterView::StateFlag flag;
    enum { Set, Clear, Toggle } change;
};
// For example, BoosterFiring with Charged and Aiming set (34) leaves only Aiming (32); a second
// one would set Charged again.
constexpr Memory MEMORIES[] = {
    {CharacterViewEvent::BoosterFiring, CharacterView::StateFlag::Charged, Memory::Toggle},
    {CharacterViewEvent::BoosterCharged, CharacterView::StateFlag::Charged, Memory::Set},
    {CharacterViewEvent::BoosterFiringContinued, CharacterView::StateFlag::AbilityActiveIdle, Memory::Set},
    {CharacterViewEvent::BoosterFiringEnded, CharacterView::StateFlag::AbilityActiveIdle, Memory::Clear},
    {CharacterViewEvent::AimStarted, CharacterView::StateFlag::Aiming, Memory::Set},
    {CharacterViewEvent::AimEnded, CharacterView::StateFlag::Aiming, Memory::Clear},
    {CharacterViewEvent::BubbleShot, CharacterView::StateFlag::Aiming, Memory::Clear},
};

}

void CharacterView::Inject(Container& container) { container.Get(m_audio); }

void CharacterView::OnCreated()
{
    // The lookups take the first match, so its own triggers must stand in front. Inserting moves
    // the elements, so this has to come before a pointer into m_events is kept.
    m_events.insert(m_events.begin(), m_ownEvents.begin(), m_ownEvents.end());
    for (EventTrigger& trigger : m_events)
        trigger.Setup(*m_skeletonAnimation, *m_audio, GetRuntime().GetRandom());
    Listen(m_skeletonAnimation->EventReached, [this](Name name) { OnSkeletonEvent(name); });
    Listen(m_skeletonAnimation->Completed, [this](FigureEntry entry) {
        for (EventTrigger& trigger : m_events)
            trigger.AnimationStateOnComplete(entry);
    });
    // The handlers below ask for the current state through IsAllowed, so the machine is started
    // before they are attached.
    BuildFSM();

    Listen<GameSignals::GameVictoryAnimation>([this] { GameWon(); });
    Listen<GameSignals::GameLostAnimation>([this] { GameLost(); });
    Listen<GameSignals::HammerCharacterEffect>([this] { HandleTrigger(CharacterViewEvent::HammerTime); });
    Listen<GameSignals::GameStarted>([this](StartCondition condition) { GameStarted(condition); });
    Listen<GameSignals::MovesLeftChanged>([this](int movesLeft) { MovesLeftChanged(movesLeft); });
    Listen<GameSignals::TargetedCharacterAction>([this](CharacterViewEvent event, int index) { HandleTargetedTrigger(event, index); });
    Listen<GameSignals::CharacterAction>([this](CharacterViewEvent event) { HandleTrigger(event); });
}

void CharacterView::OnStarted() { IdleAnimation(); }

void CharacterView::SetFlipped(bool flipped) { m_skeletonAnimation->SetFlipped(flipped); }

// Makes one machine state for each entry of m_states, at the same index, and links each to all the
// others: three entries give six transitions. The callbacks hold references into m_states, so it
// must not be resized later. It needs at least one entry; the first is the start.
void CharacterView::BuildFSM()
{
    for (const State& state : m_states) {
        const auto call = [](const std::vector<NamedCall>& events) {
            for (const NamedCall& event : events)
                event();
        };
        m_fsmStates.emplace_back(
            state.idleAnimation.GetText(),
            [this, &state, call] {
                OnStateChanged(state);
                call(state.onEnterEvents);
            },
            [&state, call] { call(state.onExitEvents); });
    }
    for (std::size_t from = 0; from < m_states.size(); from++)
        for (std::size_t to = 0; to < m_states.size(); to++)
            if (from != to)
                m_fsmStates[from].TransitionTo(&m_fsmStates[to]).When([this, to] { return CanChangeToState(m_states[to]); });
    m_fsm.Start(&m_fsmStates.front());
}

// MustBe and MustNotBe conditions each have to hold, whereas one of the equivalents is enough.
// With GameWon and GameLost as equivalents and Charged as MustNotBe, flags of 8 pass, 10 fails
// because of Charged, and 0 fails for lack of either.
bool CharacterView::CanChangeToState(const State& state) const
{
    bool hasEquivalents = false;
    bool hasOneOfThem = false;
    for (const StateCondition& condition : state.conditions) {
        const bool holds = HasAll(m_state, condition.state);
        if (condition.condition == Condition::MustBeThisOrOtherEquivalent) {
            hasEquivalents = true;
            hasOneOfThem = hasOneOfThem || holds;
        } else if (holds != (condition.condition == Condition::MustBe)) {
            return false;
        }
    }
    return !hasEquivalents || hasOneOfThem;
}

void CharacterView::OnStateChanged(const State& state)
{
    if (state.idleAnimation.IsEmpty())
        return;
    if (m_currentEvent)
        m_skeletonAnimation->ThenLoop(state.idleAnimation);
    else
        m_skeletonAnimation->Loop(state.idleAnimation);
}

// Relies on m_fsmStates and m_states having the same order, and on a started machine: without a
// current state the index would lie past the end.
const CharacterView::State& CharacterView::GetCurrentState() const
{
    const auto current = std::ranges::find_if(m_fsmStates, [this](const FSM::State& state) { return m_fsm.IsCurrent(&state); });
    return m_states[static_cast<std::size_t>(current - m_fsmStates.begin())];
}

bool CharacterView::IsAllowed(CharacterViewEvent event) const
{
    const std::vector<CharacterViewEvent>& allowed = GetCurrentState().allowedEvents;
    return std::ranges::find(allowed, event) != allowed.end();
}

void CharacterView::IdleAnimation()
{
    if (const ClipName idle = GetCurrentState().idleAnimation; !idle.IsEmpty())
        m_skeletonAnimation->Loop(idle);
}

// Ties go to the trigger raised first: of priorities 2, 5 and 5 within one frame, the first 5 is
// kept.
void CharacterView::HandleTrigger(CharacterViewEvent event)
{
    const auto trigger = std::ranges::find(m_events, event, &EventTrigger::GetViewEvent);
    if (trigger == m_events.end() || !IsAllowed(event))
        return;
    if (trigger->GetAnimationType() == AnimationType::None)
        trigger->OnEventRaised({});
    else if (!m_nextEvent || trigger->GetPriority() > m_nextEvent->GetPriority())
        m_nextEvent = &*trigger;
}

// The slot is emptied even when the trigger loses, so a weaker event is dropped, not postponed.
// Against a current priority of 3, another 3 is dropped and a 4 takes over.
void CharacterView::OnLateUpdate()
{
    EventTrigger* next = std::exchange(m_nextEvent, nullptr);
    if (!next || (m_currentEvent && next->GetPriority() <= m_currentEvent->GetPriority()))
        return;
    m_currentEvent = next;
    next->OnEventRaised([this](const EventTrigger& finished) {
        // A replaced trigger may still report its end; without this check it would clear its
        // successor and start the idle clip too early.
        if (m_currentEvent != &finished)
            return;
        m_currentEvent = nullptr;
        IdleAnimation();
    });
}

void CharacterView::HandleTargetedTrigger(CharacterViewEvent event, int characterIndex)
{
    if (characterIndex != m_characterIndex)
        return;
    HandleTrigger(event);
    // The flags change even if the trigger was missing or not allowed.
    for (const Memory& memory : MEMORIES) {
        if (memory.event != event)
            continue;
        const bool isSet = memory.change == Memory::Set || (memory.change == Memory::Toggle && !HasAll(m_state, memory.flag));
        m_state = isSet ? m_state | memory.flag : m_state & ~memory.flag;
    }
}

void CharacterView::GameWon()
{
    m_state |= StateFlag::GameWon;
    HandleTrigger(CharacterViewEvent::GameWon);
}

void CharacterView::GameLost()
{
    m_state |= StateFlag::GameLost;
    HandleTrigger(CharacterViewEvent::GameLost);
}

void CharacterView::GameStarted(StartCondition condition)
{
    const bool isSuperCharged = condition == StartCondition::SuperCharge;
    HandleTrigger(isSuperCharged ? CharacterViewEvent::SuperChargeActivated : CharacterViewEvent::GameStarted);
}

void CharacterView::MovesLeftChanged(int movesLeft)
{
    const bool isStressed = movesLeft <= m_stressThreshold;
    // Only crossing the threshold counts. At 5, going from 6 to 5 raises the event, 4 changes
    // nothing, and 7 clears the flag so that a later fall raises it again.
    if (isStressed == HasAll(m_state, StateFlag::Stressed))
        return;
    if (isStressed) {
        m_state |= StateFlag::Stressed;
        HandleTrigger(CharacterViewEvent::StressThreshold);
    } else {
        m_state &= ~StateFlag::Stressed;
    }
}

void CharacterView::OnSkeletonEvent(Name name)
{
    const auto trigger = std::ranges::find_if(m_events,
        [name](const EventTrigger& t) { return t.GetViewEvent() == CharacterViewEvent::SkeletonEvent && t.GetSkeletonEventName() == name; });
    // Starts at once, past the priority contest and without a finish call, so m_currentEvent stays
    // as it is.
    if (trigger != m_events.end() && IsAllowed(CharacterViewEvent::SkeletonEvent))
        trigger->OnEventRaised({});
}

}
