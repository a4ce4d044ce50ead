/*
 * Makes all calls of the list that the index chooses, in their order.
 */
#include "ui/scene/EventForwarder.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<EventForwarder> TYPE;

void EventForwarder::InvokeEvent(int index) const
{
    // With two lists, 0 and 1 are valid; 2 or -1 is logged and calls nothing.
    if (index < 0 || index >= static_cast<int>(m_events.size()))
        return engine::LogError("Tried to invoke event at invalid index " + std::to_string(index));
    for (const engine::NamedCall& call : m_events[static_cast<std::size_t>(index)])
        call();
}

}
