/*
 * Keeps how far a level is scrolled and shows the clip at that share of its length, so that 0.5
 * shows its middle.
 */
#include "presentation/BackgroundScroller.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<BackgroundScroller> TYPE;

void BackgroundScroller::SetNormalizedLevelScroll(float scroll)
{
    static const ClipName SCROLL("SCROLL");
    m_normalizedLevelScroll = scroll;
    m_animation->Show(SCROLL, scroll * m_animation->GetLength(SCROLL));
}

}
