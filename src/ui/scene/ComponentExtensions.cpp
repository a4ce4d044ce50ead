/*
 * Turns a delayed call into a routine that the component runs.
 */
#include "ui/scene/ComponentExtensions.h"
#include "engine/scene/Component.h"

namespace zarn::ComponentExtensions {

namespace {

// Takes the action by value, so that the coroutine's own frame holds it during the wait, when the
// caller's copy may be gone.
engine::Routine CoCallAfter(double seconds, std::function<void()> action)
{
    co_await engine::Seconds(seconds);
    action();
}

}

void DoAfterDelay(engine::Component& component, std::function<void()> action, double seconds)
{
    component.BeginRoutine(CoCallAfter(seconds, std::move(action)));
}

void DoNextFrame(engine::Component& component, std::function<void()> action)
{
    if (action)
        DoAfterDelay(component, std::move(action), 0);
}

}
