#pragma once
#include <functional>

namespace engine {
class Component;
}

// Delayed calls that belong to what is seen: unlike those of Component::After, they are forgotten when the component stops running.
namespace zarn::ComponentExtensions {

void DoAfterDelay(engine::Component& component, std::function<void()> action, double seconds);
// Does nothing without an action.
void DoNextFrame(engine::Component& component, std::function<void()> action);

}
