#pragma once
#include "engine/core/Geometry.h"
#include <vector>

namespace zarn {

// Lines and circles with which developers can show how a shot is calculated. In play it stays empty.
struct DebugVisualization {
    // Each pair of points is a line of its own.
    struct DebugLine {
        std::vector<engine::Vec2> points;
        engine::Colour colour;
    };
    struct DebugCircle {
        engine::Vec2 centre;
        float distance = 0;
    };

    std::vector<DebugLine> debugLines;
    std::vector<DebugCircle> debugCircles;
    int aimpointCount = 0;

    void AddDebugCross(engine::Vec2 pos, const engine::Colour& colour);
    void AddDebugLine(engine::Vec2 start, engine::Vec2 end, const engine::Colour& colour) { debugLines.push_back({{start, end}, colour}); }
    void AddDebugLine(engine::Vec2 start, engine::Vec2 direction, float length, const engine::Colour& colour);
    void AddDebugRect(const engine::Rect& rect, const engine::Colour& colour);
    // Only counts the places that were aimed at.
    void AddAimLineDebugRect() { aimpointCount++; }
    void ClearAimPoint() { aimpointCount = 0; }
    void Clear();
};

}
