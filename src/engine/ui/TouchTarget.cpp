/*
 * Decides whether a world position hits a target, by the element's rectangle or, without an
 * element, by the set size.
 */
#include "engine/ui/TouchTarget.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"

namespace engine {

static const ComponentType<TouchTarget> TYPE;

void TouchTarget::SetTouchArea(Vec2 size, float margin)
{
    m_touchSize = size;
    m_touchMargin = margin;
}

bool TouchTarget::Contains(Vec2 world) const
{
    const Element* element = GetObject().Get<Element>();
    const Rect area = element ? element->GetRect() : Rect::Around({}, m_touchSize);
    const Vec2 margin{m_touchMargin, m_touchMargin};
    // The point is brought into the object's own space, so the margin counts in the object's
    // units.
    return Rect{area.min - margin, area.max + margin}.Contains(GetObject().GetWorld().GetInverse() * world);
}

std::string TouchTarget::GetDescription() const { return "'" + GetObject().GetPath() + "'"; }

}
