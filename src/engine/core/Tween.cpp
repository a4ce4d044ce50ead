/*
 * Carries values from 0 to 1 over time and counts down delayed calls. Begin puts a RunningTween in
 * a list and hands back a Tween, a handle that holds only a Ref to it. Tweens::Step walks the list
 * with the clock's delta, applies the eased values and makes the callbacks. Ending only marks a
 * tween; the sweep after the walk takes it off the list, so a callback may cancel its own tween.
 */
#include "engine/core/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include <algorithm>

namespace engine {

namespace {

// Sums of frames miss round numbers by so much.
constexpr double HAIR = 1e-6;

}

class RunningTween : public Object {
public:
    RunningTween(const Object& owner, const Object& target, TweenOptions options, std::function<void(float)> apply, long frame)
        : m_owner(&owner)
        , m_target(&target)
        , m_options(std::move(options))
        , m_apply(std::move(apply))
        , m_begunIn(frame)
    {
    }

    // An ended tween reads as none at once, though it leaves the list later.
    void End() { EndLife(); }
    bool HasEnded() const { return GetLife().IsOver(); }
    // A tween without an apply function, such as After makes, counts as changing nothing, so
    // CancelAllOf passes it over.
    bool Changes(const Object& target) const { return m_apply && m_target.Get() == &target; }
    std::string DescribeOwner() const
    {
        const Object* owner = m_owner.Get();
        return owner ? GetTypeName(typeid(*owner)) : "nobody";
    }
    void SetPaused(bool paused) { m_paused = paused; }

    void Step(const Clock& clock);
    void Finish();

private:
    // Ends the tween when its owner or target has gone. It is asked anew before each callback,
    // because the one before may have destroyed either or canceled the tween.
    bool MayRun()
    {
        if (!m_owner || !m_target)
            End();
        return !HasEnded();
    }
    void Call(const std::function<void()>& call)
    {
        if (call && MayRun())
            call();
    }

    Ref<const Object> m_owner;
    Ref<const Object> m_target;
    TweenOptions m_options;
    std::function<void(float)> m_apply;
    double m_passed = 0;
    long m_begunIn = 0;
    bool m_started = false;
    bool m_paused = false;
};

void RunningTween::Step(const Clock& clock)
{
    // The delta of the frame in which it began is not counted, for it passed before the beginning.
    if (!MayRun() || m_paused || m_begunIn == clock.GetFrame())
        return;
    m_passed += m_options.realTime ? clock.GetRealDelta() : clock.GetDelta();
    const double onTheWay = m_passed - m_options.delay;
    if (onTheWay < -HAIR)
        return;
    if (!m_started) {
        m_started = true;
        Call(m_options.onStart);
    }
    // With a delay of 0.5, a length of 2 and 1.5 passed, 1 is on the way and time is 0.5. A length
    // of 0 is done at once, so the division below is not reached.
    const bool done = onTheWay >= m_options.seconds - HAIR;
    const float time = done ? 1 : static_cast<float>(std::max(0.0, onTheWay) / m_options.seconds);
    if (m_apply && MayRun())
        m_apply(m_options.easing == Easing::Curve ? m_options.curve.At(time) : Ease(m_options.easing, time));
    Call(m_options.onUpdate);
    if (done)
        Finish();
}

void RunningTween::Finish()
{
    if (!MayRun())
        return;
    // Ends before the callback, so a Finish or Cancel from within onDone does nothing. Call would
    // refuse an ended tween, so onDone is called directly.
    End();
    if (m_options.onDone)
        m_options.onDone();
}

Tween::Tween(RunningTween& running)
    : m_running(&running)
{
}

void Tween::Cancel()
{
    if (m_running)
        m_running->End();
}

void Tween::CancelAsDone()
{
    if (!m_running)
        return;
    try {
        m_running->Finish();
    } catch (...) {
        LogException("the end of a canceled tween");
    }
}

void Tween::Pause()
{
    if (m_running)
        m_running->SetPaused(true);
}

void Tween::Resume()
{
    if (m_running)
        m_running->SetPaused(false);
}

Tweens::Tweens(const Clock& clock)
    : m_clock(clock)
{
}

Tweens::~Tweens() = default;

Tween Tweens::Begin(const Object& owner, const Object& target, TweenOptions options, std::function<void(float)> apply)
{
    RunningTween& running = m_running.Add(std::make_unique<RunningTween>(owner, target, std::move(options), std::move(apply), m_clock.GetFrame()));
    if (running.Changes(target))
        m_byTarget.Add(target, running);
    return Tween(running);
}

Tween Tweens::After(const Object& owner, double seconds, std::function<void()> call)
{
    // The call is the end of a tween with a length of 0, reached once the delay has passed.
    return Begin(owner, owner, {.delay = static_cast<float>(seconds), .onDone = std::move(call)}, nullptr);
}

Tween Tweens::AfterReal(const Object& owner, double seconds, std::function<void()> call)
{
    return Begin(owner, owner, {.delay = static_cast<float>(seconds), .realTime = true, .onDone = std::move(call)}, nullptr);
}

void Tweens::CancelAllOf(const Object& target)
{
    for (const Ref<RunningTween>& tween : m_byTarget.Take(target))
        if (tween && tween->Changes(target))
            tween->End();
}

void Tweens::CancelAll()
{
    m_running.ForEach([](RunningTween& tween) { tween.End(); });
}

void Tweens::Step()
{
    m_running.ForEach([&](RunningTween& tween) {
        // A callback that throws ends its own tween only; the others still get their step.
        try {
            tween.Step(m_clock);
        } catch (...) {
            LogException("a tween of " + tween.DescribeOwner());
            tween.End();
        }
    });
    m_running.Sweep();
}

}
