/*
 * Checks the state machine by the order in which it calls its states. Two states append marks to a
 * shared log, and the tests compare that log or ask for the current state. Transitions fire on
 * conditions, on events or on both together, checked from Update and from ProcessEvent.
 */
#include "foundation/FSM.h"
#include "engine/core/Log.h"
#include <gtest/gtest.h>

namespace zarn {

// Two states that write down what runs, as "+" for enter, "-" for exit and "." for update.
class FSMTest : public testing::Test {
protected:
    std::function<void()> Write(const char* text)
    {
        // Only the pointer is kept, so the text must outlive the state, as string literals do.
        return [this, text] { m_log += text; };
    }

    std::string m_log;
    FSM::State m_a{"A", Write("+A "), Write("-A "), Write(".A ")};
    FSM::State m_b{"B", Write("+B "), Write("-B "), Write(".B ")};
    FSM m_fsm;
};

TEST_F(FSMTest, MakesOneStepPerUpdate)
{
    const auto always = [] { return true; };
    m_a.TransitionTo(&m_b).When(always);
    m_b.TransitionTo(&m_a).When(always);
    EXPECT_EQ(m_fsm.GetCurrentStateName(), "Null");
    m_fsm.Start(&m_a);
    m_fsm.Update();
    EXPECT_TRUE(m_fsm.IsCurrent(&m_b));
    m_fsm.Update();
    // Although both conditions hold all the time, each Update runs one state's update and then
    // makes a single change.
    EXPECT_EQ(m_log, "+A .A -A +B .B -B +A ");
}

TEST_F(FSMTest, TakesTheFirstTransitionThatHoldsAnyStateBeforeCurrent)
{
    FSM::State c{"C"};
    bool fromAnywhere = false;
    // Without any When this transition does not fire, although it was added first.
    m_a.TransitionTo(&c);
    // Both events are needed but may come in separate calls: 3 alone does nothing, and the 7
    // completes it. Going from A to A still runs exit and enter.
    m_a.TransitionTo(&m_a).When(3).When(7);
    m_a.TransitionTo(&m_b).When(7).When([] { return true; });
    m_a.TransitionTo(&c).When(7).When([] { return true; });
    m_a.TransitionTo(&m_b).When(9);
    m_fsm.GetAnyState().TransitionTo(&c).When(9).When([&](const FSM::State* current, const FSM::State* target) {
        EXPECT_TRUE(m_fsm.IsCurrent(current));
        EXPECT_EQ(target, &c);
        return fromAnywhere;
    });

    m_fsm.Start(&m_a);
    m_log.clear();
    m_fsm.ProcessEvent(3);
    EXPECT_EQ(m_log, "");
    m_fsm.ProcessEvent(7);
    EXPECT_EQ(m_log, "-A +A ");
    // The way to B has kept the 7 from before, although A was entered again since. It comes before
    // the way to c with the same terms.
    m_fsm.Update();
    EXPECT_TRUE(m_fsm.IsCurrent(&m_b));

    m_fsm.Start(&m_a);
    // This leads to c and not to B: the earlier transition to c still holds its 7 and stands
    // before the one that waits for 9.
    m_fsm.ProcessEvent(9);
    EXPECT_TRUE(m_fsm.IsCurrent(&c));
    m_fsm.Start(&m_a);
    fromAnywhere = true;
    // The any-state transition has kept the 9 and lacked only its condition. It is asked before
    // those of A.
    m_fsm.Update();
    EXPECT_TRUE(m_fsm.IsCurrent(&c));
}

TEST_F(FSMTest, AnyStateMovesAMachineThatWasNeverStarted)
{
    m_fsm.GetAnyState().TransitionTo(&m_a).When([] { return true; });
    m_fsm.Update();
    EXPECT_EQ(m_log, "+A ");
}

TEST_F(FSMTest, EventsSentFromAnUpdateCountAtOnce)
{
    // The event moves the machine to B in the middle of A's update. The same Update then checks
    // the transitions of B and no longer those of A, hence the second entry into B.
    m_a.onUpdate = [this] { m_fsm.ProcessEvent(1); };
    m_a.TransitionTo(&m_b).When(1);
    m_a.TransitionTo(&m_a).When([] { return true; });
    m_b.TransitionTo(&m_b).When([] { return true; });
    m_fsm.Start(&m_a);
    m_fsm.Update();
    EXPECT_EQ(m_log, "+A -A +B -B +B ");
}

TEST_F(FSMTest, StatesAreCurrentFromTheirEntryToTheirExit)
{
    FSM::State c{"C"};
    m_a.onExit = [this] { EXPECT_TRUE(m_fsm.IsCurrent(&m_a)); };
    m_a.TransitionTo(&m_b).When(1);
    // B is already current while it is being entered, so an event sent from here can take its
    // transition to c.
    m_b.onEnter = [this] { m_fsm.ProcessEvent(2); };
    m_b.TransitionTo(&c).When(2);
    m_fsm.Start(&m_a);
    m_fsm.ProcessEvent(1);
    EXPECT_TRUE(m_fsm.IsCurrent(&c));
}

TEST_F(FSMTest, StandsStillWithoutAStateUntilAnyStateSetsOne)
{
    const engine::LogCapture log;
    m_a.TransitionTo(nullptr).When(1);
    m_fsm.GetAnyState().TransitionTo(&m_b).When(2).When([] { return true; });
    m_fsm.Start(&m_a);
    // A is left as usual before the machine stands without a state.
    m_fsm.ProcessEvent(1);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Your are setting null as current state!"));
    EXPECT_TRUE(m_fsm.IsCurrent(nullptr));
    // Empty here, whereas a machine that was not started yet is called "Null".
    EXPECT_EQ(m_fsm.GetCurrentStateName(), "");
    m_fsm.Update();
    // A is no longer current, so its transition on this event has no effect.
    m_fsm.ProcessEvent(1);
    m_fsm.ProcessEvent(2);
    EXPECT_EQ(m_log, "+A -A +B ");
}

}
