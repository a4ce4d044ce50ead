#pragma once
#include "engine/core/Clock.h"
#include "engine/core/Easing.h"
#include "engine/core/RunningIndex.h"
#include "engine/core/RunningList.h"
#include <functional>

namespace engine {

struct TweenOptions {
    float seconds = 0;
    float delay = 0;
    Easing easing = Easing::Linear;
    // Shapes the way when the easing is Easing::Curve.
    Curve curve{};
    // Real time goes on while the game stands still.
    bool realTime = false;
    // Called when the delay has passed, after each new value, and at the end.
    std::function<void()> onStart{};
    std::function<void()> onUpdate{};
    std::function<void()> onDone{};
};

class RunningTween;

// Something begun that the clock carries on: a value on its way, or a call that waits.
// It may be copied, forgotten, and asked after its end; one that never began counts as ended.
class Tween {
public:
    Tween() = default;
    explicit Tween(RunningTween& running);

    bool IsRunning() const { return static_cast<bool>(m_running); }
    // Stops where it is. Allowed everywhere, also in its own callbacks.
    void Cancel();
    // Stops where it is, and reports its end as if it had come there by itself.
    void CancelAsDone();
    // A paused tween neither moves nor counts its delay.
    void Pause();
    void Resume();

private:
    Ref<RunningTween> m_running;
};

// All tweens and delayed calls of a runtime. Components have shorter words for these.
class Tweens {
public:
    explicit Tweens(const Clock& clock);
    ~Tweens();

    // Sets a way from 0 to 1 going. It ends silently with its owner and with its target.
    Tween Begin(const Object& owner, const Object& target, TweenOptions options, std::function<void(float)> apply);
    Tween After(const Object& owner, double seconds, std::function<void()> call);
    Tween AfterReal(const Object& owner, double seconds, std::function<void()> call);

    // Not the delayed calls, which change nothing by themselves.
    void CancelAllOf(const Object& target);
    void CancelAll();

    void Step();

private:
    const Clock& m_clock;
    RunningList<RunningTween> m_running;
    RunningIndex<RunningTween> m_byTarget;
};

}
