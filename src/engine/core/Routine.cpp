/*
 * Runs coroutines step by step and ends them when they finish, are stopped or lose their object. A
 * RunningRoutine keeps a chain of promises linked by m_parent: m_top is the innermost, the one
 * that is resumed, and co_await on another routine puts that one on top. Routines steps its list
 * with the frames and logs errors, while a RoutineStepper steps its routine by hand and lets
 * errors out. Stopping from inside only marks the end; Step destroys the coroutine once it has
 * given control back.
 */
#include "engine/core/Routine.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include <algorithm>

namespace engine {

// A routine and those it waits for, the innermost on top.
class RunningRoutine : public Object {
public:
    enum class SteppedBy { Frames, Owner };

    RunningRoutine(const Clock& clock, Ref<const Object> owner, bool isOwned, Routine routine)
        : m_clock(clock)
        , m_owner(owner)
        , m_isOwned(isOwned)
        , m_routine(std::move(routine))
    {
        if (m_routine.m_handle)
            Enter(m_routine.m_handle.promise());
    }

    const Clock& GetClock() const { return m_clock; }
    // Stays false during a step, even after Stop, since Step still uses this object until it
    // returns.
    bool HasEnded() const { return GetLife().IsOver() && !m_inside; }
    bool BelongsTo(const Object& owner) const { return m_isOwned && m_owner.Get() == &owner; }

    void SetSteppedBy(SteppedBy who) { m_steppedBy = who; }
    void StepWithFrame();
    // Goes on until the routine pauses. Errors come out, and end it.
    void Step();
    void Stop();
    void EndDead()
    {
        // During a step, the loop in Step looks for dead ones itself.
        if (!m_inside)
            LeaveDead();
    }

    void Enter(Routine::promise_type& routine)
    {
        routine.m_running = this;
        m_top = &routine;
    }

private:
    void LeaveDead();
    bool Advance();

    const Clock& m_clock;
    Ref<const Object> m_owner;
    bool m_isOwned;
    Routine m_routine;
    Routine::promise_type* m_top = nullptr;
    SteppedBy m_steppedBy = SteppedBy::Frames;
    long m_steppedIn = -1;
    bool m_inside = false;
};

void RunningRoutine::StepWithFrame()
{
    // A routine begun in this frame has had its step already; without the check, Routines::Step
    // could give it a second one in the same frame.
    if (m_steppedBy == SteppedBy::Owner || m_steppedIn == m_clock.GetFrame())
        return;
    m_steppedIn = m_clock.GetFrame();
    try {
        Step();
    } catch (...) {
        const Object* owner = m_owner.Get();
        LogException(owner ? "a routine of " + GetTypeName(typeid(*owner)) : "a routine");
    }
}

void RunningRoutine::Step()
{
    if (GetLife().IsOver() || m_inside)
        return;
    m_inside = true;
    // Goes on while Advance finds something to run at once. Objects may die during any piece, so
    // the dead are left before the next.
    for (LeaveDead(); m_top && !GetLife().IsOver() && Advance(); LeaveDead()) { }
    m_inside = false;
    if (m_top && !GetLife().IsOver())
        return;
    // Taken before Stop destroys the promise. An error is passed on only when m_top is null, that
    // is, when the outermost routine is through; one that was stopped drops it.
    const std::exception_ptr error = m_top || !m_routine.m_handle ? nullptr : m_routine.m_handle.promise().m_error;
    Stop();
    if (error)
        std::rethrow_exception(error);
}

// Runs the innermost routine up to its next pause; false when it waits for a later step.
bool RunningRoutine::Advance()
{
    Routine::promise_type& current = *m_top;
    if (current.m_isOver) {
        try {
            if (!current.m_isOver(current.m_waiter, m_clock))
                return false;
        } catch (...) {
            // The predicate runs outside of the routine that waits for it, so its error goes to the parent.
            current.m_error = std::current_exception();
            m_top = current.m_parent;
            return true;
        }
        current.m_isOver = nullptr;
    }
    const Routine::Handle handle = Routine::Handle::from_promise(current);
    handle.resume();
    // The routine has awaited another one, which Enter has put on top; that one starts in this
    // same step.
    if (m_top != &current)
        return true;
    if (!handle.done())
        return false;
    // Finished, so the parent goes on at once, and its await_resume rethrows the error if there is
    // one.
    m_top = current.m_parent;
    return true;
}

void RunningRoutine::Stop()
{
    // A coroutine must not be destroyed while it runs, so from inside this only ends the life;
    // Step calls Stop again when m_inside is false.
    EndLife();
    if (m_inside)
        return;
    m_top = nullptr;
    // Leaving the routine may run scope guards that ask about this one.
    const Routine ended = std::move(m_routine);
}

// Ends those that belong to objects which are gone.
void RunningRoutine::LeaveDead()
{
    if (GetLife().IsOver())
        return;
    if (m_isOwned && !m_owner)
        return Stop();
    // The search goes on to the outermost, because those further in are kept by it and go with it.
    // If A waits for B, B for C, and B's object is gone, A becomes the top and C ends with B.
    Routine::promise_type* outermost = nullptr;
    for (Routine::promise_type* each = m_top; each; each = each->m_parent)
        if (each->HasLostItsObject())
            outermost = each;
    if (!outermost)
        return;
    if (!outermost->m_parent)
        return Stop();
    m_top = outermost->m_parent;
    // Moving it out empties the parent's Routine, so the parent's await_resume finds no handle and
    // goes on without an error.
    const Routine ended = std::move(*outermost->m_place);
}

Routine& Routine::operator=(Routine&& other) noexcept
{
    // The new handle is in place before the old coroutine is destroyed, and assigning a routine to
    // itself changes nothing.
    const Routine replaced(std::exchange(m_handle, std::exchange(other.m_handle, {})));
    return *this;
}

Routine::~Routine()
{
    if (m_handle)
        m_handle.destroy();
}

void Routine::Awaiter::await_suspend(Handle parent) const
{
    promise_type& awaited = m_routine.m_handle.promise();
    awaited.m_parent = &parent.promise();
    awaited.m_place = &m_routine;
    parent.promise().m_running->Enter(awaited);
}

const Clock& Routine::promise_type::GetClock() const { return m_running->GetClock(); }

RoutineHandle::RoutineHandle(RunningRoutine& running)
    : m_running(&running)
{
}

void RoutineHandle::Stop()
{
    if (m_running)
        m_running->Stop();
}

Routines::Routines(const Clock& clock)
    : m_clock(clock)
{
}

Routines::~Routines() = default;

RunningRoutine& Routines::Add(Ref<const Object> owner, bool isOwned, Routine routine)
{
    return m_running.Add(std::make_unique<RunningRoutine>(m_clock, owner, isOwned, std::move(routine)));
}

RoutineHandle Routines::Begin(const Object& owner, Routine routine)
{
    RunningRoutine& running = Add(&owner, true, std::move(routine));
    // Indexed before the first step, so that an EndAllOf called from within that step can find the
    // routine.
    m_owned.Add(owner, running);
    const RoutineHandle handle(running);
    running.StepWithFrame();
    return handle;
}

RoutineHandle Routines::Begin(Routine routine)
{
    RunningRoutine& running = Add(nullptr, false, std::move(routine));
    const RoutineHandle handle(running);
    running.StepWithFrame();
    return handle;
}

void Routines::EndAllOf(const Object& owner)
{
    for (const Ref<RunningRoutine>& running : m_owned.Take(owner))
        if (running && running->BelongsTo(owner))
            running->Stop();
}

void Routines::EndAll()
{
    m_running.ForEach([](RunningRoutine& running) { running.Stop(); });
}

void Routines::EndDead()
{
    m_running.ForEach([](RunningRoutine& running) { running.EndDead(); });
}

void Routines::Step()
{
    m_running.ForEach([](RunningRoutine& running) { running.StepWithFrame(); });
    m_running.Sweep();
}

RoutineStepper::RoutineStepper(Routines& routines, Routine routine)
{
    RunningRoutine& running = routines.Add(nullptr, false, std::move(routine));
    // Unlike with Begin, nothing runs yet: the first step waits for the stepper, and
    // Routines::Step passes the routine over.
    running.SetSteppedBy(RunningRoutine::SteppedBy::Owner);
    m_handle = RoutineHandle(running);
}

RoutineStepper::RoutineStepper(RoutineStepper&& other) noexcept
    : m_handle(std::exchange(other.m_handle, {}))
{
}

RoutineStepper& RoutineStepper::operator=(RoutineStepper&& other) noexcept
{
    // The routine held before is stopped only after the new one is in place.
    RoutineHandle replaced = std::exchange(m_handle, std::exchange(other.m_handle, {}));
    replaced.Stop();
    return *this;
}

RoutineStepper::~RoutineStepper() { m_handle.Stop(); }

bool RoutineStepper::Step()
{
    if (m_handle.m_running)
        m_handle.m_running->Step();
    return IsRunning();
}

}
