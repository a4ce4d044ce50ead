#pragma once
#include <functional>

namespace zarn {

class DebugControls;

// Paints the tools of development with the engine's DebugGui. Lengths are in units, of which a telephone is about 360 wide.
namespace DebugPainter {

struct Area {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;
};

// Of the whole window; its shorter side comes first, however the device is held.
struct Sizes {
    // Pixels of the window to a unit.
    float scale = 1;
    float Sw = 0;
    float Sh = 0;
    // From top to bottom.
    float height = 0;
};
Sizes GetSizes();

// The first controls stay where they are, the others scroll below them. Returns what was pressed or moved, if anything was.
std::function<void()> PaintWindow(const char* name, const Area& area, const DebugControls& fixed, const DebugControls& scrolling);
// One small button by itself; the area is in pixels.
bool PaintButton(const char* label, const Area& area);

}

}
