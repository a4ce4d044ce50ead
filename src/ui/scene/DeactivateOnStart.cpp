/*
 * Hides its object at its start, and destroys it too if m_destroy is set.
 */
#include "ui/scene/DeactivateOnStart.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<DeactivateOnStart> TYPE;

void DeactivateOnStart::OnStarted()
{
    // Destroying waits for the frame's destroy step, so hiding comes first.
    GetObject().SetActive(false);
    if (m_destroy)
        GetObject().Destroy();
}

}
