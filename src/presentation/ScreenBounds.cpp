/*
 * Works out how much of the screen's height belongs to the level and turns that area from pixels
 * into world coordinates.
 */
#include "presentation/ScreenBounds.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<ScreenBounds> TYPE;

void ScreenBounds::Inject(Container& container)
{
    container.Get(m_view);
    const Vec2 screen = m_view->GetPixelSize();
    LogInfo(FormatText("Screen resolution: native {0}x{1} in game {2}x{3}", screen.x, screen.y, screen.x, GetPlayedHeight()));
}

Rect ScreenBounds::GetClipRect() const
{
    return {m_view->ScreenToWorld({0, 0}), m_view->ScreenToWorld({m_view->GetPixelSize().x, GetPlayedHeight()})};
}

float ScreenBounds::GetPlayedHeight() const
{
    // Halfway between the screen and one with the proportions for which the level was drawn.
    const Vec2 screen = m_view->GetPixelSize();
    // If the width calls for a height of 800 and the screen has 1000, 900 are played. A screen
    // lower than its width calls for is played in full height.
    return std::min(screen.y, (screen.x * View::FRAME.y / View::FRAME.x + screen.y) / 2);
}

}
