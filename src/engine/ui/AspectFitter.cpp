/*
 * Computes a size that keeps to a ratio of width to height, and has the element laid out anew when
 * the ratio changes.
 */
#include "engine/ui/AspectFitter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"

namespace engine {

static const ComponentType<AspectFitter> TYPE;

void AspectFitter::SetRatio(float ratio)
{
    m_ratio = ratio;
    if (Element* element = GetObject().Get<Element>())
        element->MarkChanged();
}

Vec2 AspectFitter::Fit(Vec2 size) const
{
    // A ratio of zero or less leaves the size alone, which also protects the division below.
    if (m_ratio <= 0)
        return size;
    // At ratio 1, 200 x 100 is too wide: Inside makes it 100 x 100, Cover 200 x 200.
    const bool tooWide = size.x > size.y * m_ratio;
    const bool keepWidth = m_mode == AspectMode::KeepWidth || (m_mode == AspectMode::Inside && !tooWide) || (m_mode == AspectMode::Cover && tooWide);
    return keepWidth ? Vec2{size.x, size.x / m_ratio} : Vec2{size.y * m_ratio, size.y};
}

}
