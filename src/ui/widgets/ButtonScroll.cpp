/*
 * Ignores the plain click and clicks on exit instead, if the movement stayed under the threshold
 * on both axes: (19, -19) clicks, (20, 0) does not.
 */
#include "ui/widgets/ButtonScroll.h"
#include "engine/scene/ComponentType.h"
#include <cmath>

namespace zarn {

static const engine::ComponentType<ButtonScroll> TYPE;

void ButtonScroll::OnPointerExit(const engine::PointerEvent& event)
{
    if (!IsInteractable())
        return;
    Button::OnPointerExit(event);
    if (std::abs(event.delta.x) < m_threshold && std::abs(event.delta.y) < m_threshold)
        Click();
}

}
