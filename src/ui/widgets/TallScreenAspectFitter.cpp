/*
 * Sets an element's height and vertical position from two paddings if the screen is tall, and
 * leaves its horizontal values as they are.
 */
#include "ui/widgets/TallScreenAspectFitter.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"

using namespace engine;

namespace zarn {

static const ComponentType<TallScreenAspectFitter> TYPE;

void TallScreenAspectFitter::Inject(Container& container) { container.Get(m_view); }

bool TallScreenAspectFitter::IsTallScreen(const View& view)
{
    constexpr float TALL = 6.0F / 13;
    // The limit lies near 0.4715, width over height: 1080 by 2400 gives 0.45 and is tall, 1080 by
    // 1920 gives 0.5625 and is not.
    return view.GetPixelSize().x / view.GetPixelSize().y - TALL < 0.01F;
}

void TallScreenAspectFitter::AdjustAspect()
{
    Element* element = GetObject().Get<Element>();
    if (!element)
        return;
    const bool isTall = IsTallScreen(*m_view);
    // On other screens both paddings are 0, which sets the vertical size and position to 0 as
    // well.
    const float top = isTall ? m_topPadding : 0;
    const float bottom = isTall ? m_bottomPadding : 0;
    element->SetSize({element->GetSize().x, top - bottom});
    element->SetAnchoredPosition({element->GetAnchoredPosition().x, bottom + element->GetPivot().y * (top - bottom)});
}

}
