/*
 * Calls the whole response, in its order, whenever the named signal is raised while the component
 * is enabled.
 */
#include "ui/scene/DataEvent.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<DataEventListener> TYPE;

// The pointer stays good when other names are added, because a std::map does not move its
// elements.
void DataEventListener::Inject(engine::Container& container) { m_raised = &container.Get<DataEvents>().Get(m_event); }

void DataEventListener::OnEnabled()
{
    m_listening = m_raised->Listen([this] {
        for (const engine::NamedCall& call : m_response)
            call();
    });
}

}
