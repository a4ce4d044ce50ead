#pragma once
#include "engine/core/Clock.h"
#include "engine/core/RunningIndex.h"
#include "engine/core/RunningList.h"
#include <coroutine>
#include <exception>
#include <type_traits>
#include <utility>

namespace engine {

class RunningRoutine;

// A function that pauses and goes on in a later frame:
//
//     Routine CoLeave()
//     {
//         co_await Seconds(0.5);
//         Routine fading = CoFadeOut();
//         co_await fading;
//     }
//
// Calling it only prepares it; a component's BeginRoutine, or co_await in another routine, runs it.
// Its parameters are copied, so they are values or Refs; a lambda that captures cannot be a routine.
// A member routine ends with its object, and whoever waits for it goes on.
class [[nodiscard]] Routine {
public:
    class promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept
        : m_handle(std::exchange(other.m_handle, {}))
    {
    }
    Routine& operator=(Routine&& other) noexcept;
    ~Routine();

    // A routine gets a name before somebody waits for it: g++ 12 destroys temporaries of a co_await twice.
    class Awaiter;
    Awaiter operator co_await() &;
    void operator co_await() && = delete;

private:
    friend class RunningRoutine;
    explicit Routine(Handle handle)
        : m_handle(handle)
    {
    }

    Handle m_handle;
};

class Routine::promise_type {
public:
    promise_type() = default;
    // The compiler hands over a member routine's object, and then the parameters. g++ 12 calls its type a reference to a reference,
    // and hands over a lambda before its type is complete.
    template <class T> using Plain = std::remove_cvref_t<std::remove_reference_t<T>>;
    template <class T> static constexpr bool IS_OBJECT = std::is_convertible_v<Plain<T>*, const Object*>;
    template <class Self, class... Parameters>
    requires(IS_OBJECT<Self>) explicit promise_type(Self&& self, Parameters&&...)
        : m_isMember(true)
    {
        const Object& object = self;
        m_self = object.GetLife();
    }

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() { }
    void unhandled_exception() { m_error = std::current_exception(); }

    const Clock& GetClock() const;
    // Asked at each later step, until it says that the wait is over. The waiter lives in the routine.
    using IsOver = bool (*)(const void* waiter, const Clock& clock);
    void WaitFor(IsOver isOver, const void* waiter)
    {
        m_isOver = isOver;
        m_waiter = waiter;
    }

private:
    friend class Routine;
    friend class RunningRoutine;

    bool HasLostItsObject() const { return m_isMember && m_self.IsOver(); }

    RunningRoutine* m_running = nullptr;
    promise_type* m_parent = nullptr;
    // Where the parent keeps this routine while it waits for it.
    Routine* m_place = nullptr;
    IsOver m_isOver = nullptr;
    const void* m_waiter = nullptr;
    std::exception_ptr m_error;
    Life m_self;
    bool m_isMember = false;
};

class Routine::Awaiter {
public:
    explicit Awaiter(Routine& routine)
        : m_routine(routine)
    {
    }

    bool await_ready() const { return !m_routine.m_handle || m_routine.m_handle.done() || m_routine.m_handle.promise().HasLostItsObject(); }
    void await_suspend(Handle parent) const;
    void await_resume() const
    {
        if (m_routine.m_handle && m_routine.m_handle.promise().m_error)
            std::rethrow_exception(m_routine.m_handle.promise().m_error);
    }

private:
    Routine& m_routine;
};

inline Routine::Awaiter Routine::operator co_await() & { return Awaiter(*this); }

// Pauses until the next step, whoever steps.
using NextFrame = std::suspend_always;

// Pauses until so much game time has passed, and at least until the next step.
class Seconds {
public:
    explicit Seconds(double seconds)
        : Seconds(seconds, false)
    {
    }

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting)
    {
        const Clock& clock = waiting.promise().GetClock();
        m_moment += m_realTime ? clock.GetRealTime() : clock.GetTime();
        waiting.promise().WaitFor([](const void* waiter, const Clock& now) { return static_cast<const Seconds*>(waiter)->IsOver(now); }, this);
    }
    void await_resume() const { }

protected:
    Seconds(double seconds, bool realTime)
        : m_moment(seconds)
        , m_realTime(realTime)
    {
    }

private:
    bool IsOver(const Clock& clock) const { return clock.HasReached(m_moment, m_realTime); }

    double m_moment;
    bool m_realTime;
};

// The same in real time, which goes on while the game stands still.
class RealSeconds : public Seconds {
public:
    explicit RealSeconds(double seconds)
        : Seconds(seconds, true)
    {
    }
};

// Pauses until the predicate is true; goes on at once if it is true already.
template <class Predicate> class Until {
public:
    static_assert(std::is_trivially_destructible_v<Predicate>, "g++ 12 destroys this predicate's captures twice: capture this, Refs and numbers");

    explicit Until(Predicate predicate)
        : m_predicate(predicate)
    {
    }

    bool await_ready() const { return m_predicate(); }
    void await_suspend(Routine::Handle waiting) const
    {
        waiting.promise().WaitFor([](const void* waiter, const Clock&) { return static_cast<const Until*>(waiter)->m_predicate(); }, this);
    }
    void await_resume() const { }

private:
    Predicate m_predicate;
};

// Remembers a routine that was begun, to stop it or to ask whether it still runs.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(RunningRoutine& running);

    bool IsRunning() const { return static_cast<bool>(m_running); }
    // It does not run on; from inside, it ends at its next co_await.
    void Stop();

private:
    friend class RoutineStepper;
    Ref<RunningRoutine> m_running;
};

// All running routines of a runtime.
class Routines {
public:
    explicit Routines(const Clock& clock);
    ~Routines();

    // Runs the first step at once, and one more in each later frame.
    RoutineHandle Begin(const Object& owner, Routine routine);
    // Routines that belong to nobody outlive every screen.
    RoutineHandle Begin(Routine routine);

    void EndAllOf(const Object& owner);
    void EndAll();
    // Ends what belongs to objects whose life is over. Called while their memory still stands, because
    // leaving a routine runs its scope guards.
    void EndDead();

    void Step();

private:
    friend class RoutineStepper;
    RunningRoutine& Add(Ref<const Object> owner, bool isOwned, Routine routine);

    const Clock& m_clock;
    RunningList<RunningRoutine> m_running;
    RunningIndex<RunningRoutine> m_owned;
};

// Runs a routine only when its owner says so. A routine that is not stepped rests where it stopped.
class RoutineStepper {
public:
    RoutineStepper() = default;
    RoutineStepper(Routines& routines, Routine routine);
    RoutineStepper(RoutineStepper&& other) noexcept;
    RoutineStepper& operator=(RoutineStepper&& other) noexcept;
    ~RoutineStepper();

    // Goes on until the routine pauses; false once it has finished. Its error comes out here.
    bool Step();
    bool IsRunning() const { return m_handle.IsRunning(); }

private:
    RoutineHandle m_handle;
};

}
