/*
 * Breaks shapes down into pairs of points and collects them until Clear is called.
 */
#include "puzzle/playfield/DebugVisualization.h"
#include "puzzle/grid/GridUtils.h"

using engine::Vec2;

namespace zarn {

void DebugVisualization::AddDebugCross(Vec2 pos, const engine::Color& color)
{
    constexpr float REACH = GridUtils::HexSize;
    // Two diagonals that cross at the position, each reaching HexSize to every side.
    debugLines.push_back({{pos + Vec2{-REACH, -REACH}, pos + Vec2{REACH, REACH}, pos + Vec2{-REACH, REACH}, pos + Vec2{REACH, -REACH}}, color});
}

void DebugVisualization::AddDebugLine(Vec2 start, Vec2 direction, float length, const engine::Color& color)
{
    // The direction may have any length but zero: (0, 2) with length 3 ends 3 above the start.
    AddDebugLine(start, start + direction.GetNormalized() * length, color);
}

void DebugVisualization::AddDebugRect(const engine::Rect& rect, const engine::Color& color)
{
    const Vec2 lowerRight{rect.max.x, rect.min.y};
    const Vec2 upperLeft{rect.min.x, rect.max.y};
    debugLines.push_back({{rect.min, lowerRight, lowerRight, rect.max, rect.max, upperLeft, upperLeft, rect.min}, color});
}

// The count of aim points stays; ClearAimPoint resets it.
void DebugVisualization::Clear()
{
    debugLines.clear();
    debugCircles.clear();
}

}
