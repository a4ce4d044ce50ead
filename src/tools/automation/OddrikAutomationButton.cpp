/*
 * Leaves both the test for reachability and the tap to the input service, so that a press takes
 * the same way as the check before it.
 */
#include "tools/automation/OddrikAutomationButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Input.h"

using namespace engine;

namespace zarn {

static const ComponentType<OddrikAutomationButton> TYPE;

void OddrikAutomationButton::Inject(Container& container) { container.Get(m_input); }

void OddrikAutomationButton::OnCreated()
{
    // A missing touch target is only logged; the component stays in place.
    if (!GetObject().Get<TouchTarget>())
        LogError("Missing button or collider from OddrikAutomationButton: " + GetObject().GetName());
}

bool OddrikAutomationButton::IsClickable() const { return m_input->FindObstacle(GetObject()).empty(); }

void OddrikAutomationButton::Click() { m_input->TryToTap(GetObject()); }

}
