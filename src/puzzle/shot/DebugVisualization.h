#pragma once
#include "engine/core/Geometry.h"
#include <vector>

namespace zarn {

// Lines and circles with which developers can show how a shot is calculated. In play it stays empty.
struct DebugVisualization {
    struct DebugLine {
        std::vector<engine::Vec2> points;
        engine::Colour colour;
    };
    struct DebugCircle {
        engine::Vec2 center;
        float distance = 0;
    };

    std::vector<DebugLine> debugLines;
    std::vector<DebugCircle> debugCircles;
};

}
