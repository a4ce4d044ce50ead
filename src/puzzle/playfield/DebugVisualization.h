#pragma once
#include "engine/core/Geometry.h"
#include <vector>

namespace zarn {

// Lines and circles with which developers can show what shots meet and how they are calculated. In play it stays empty.
struct DebugVisualization {
    // Each pair of points is a line of its own.
    struct DebugLine {
        std::vector<engine::Vec2> points;
        engine::Color color;
    };
    struct DebugCircle {
        engine::Vec2 center;
        float distance = 0;
    };

    std::vector<DebugLine> debugLines;
    std::vector<DebugCircle> debugCircles;
    int aimpointCount = 0;

    void AddDebugCross(engine::Vec2 pos, const engine::Color& color);
    void AddDebugLine(engine::Vec2 start, engine::Vec2 end, const engine::Color& color) { debugLines.push_back({{start, end}, color}); }
    void AddDebugLine(engine::Vec2 start, engine::Vec2 direction, float length, const engine::Color& color);
    void AddDebugRect(const engine::Rect& rect, const engine::Color& color);
    // Only counts the places that were aimed at.
    void AddAimLineDebugRect() { aimpointCount++; }
    void ClearAimPoint() { aimpointCount = 0; }
    void Clear();
};

}
