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
    const View& view = container.Get<View>();
    const Vec2 screen = view.GetPixelSize();
    // Halfway between the screen and one with the proportions for which the level was drawn.
    const float height = std::min(screen.y, (screen.x * View::FRAME.y / View::FRAME.x + screen.y) / 2);
    m_clipRect = {view.ScreenToWorld({0, 0}), view.ScreenToWorld({screen.x, height})};
    LogInfo(FormatText("Screen resolution: native {0}x{1} in game {2}x{3}", screen.x, screen.y, screen.x, height));
}

}
