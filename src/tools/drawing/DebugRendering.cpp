#include "tools/drawing/DebugRendering.h"
#include "engine/draw/Painter.h"
#include <array>
#include <cmath>
#include <numbers>

using namespace engine;

namespace zarn {

namespace {

constexpr float THICKNESS = 2;
constexpr int ON_TOP = 1000;

void DrawLine(Painter& painter, Vec2 from, Vec2 to, const Colour& colour)
{
    const Vec2 way = to - from;
    const float length = way.GetLength();
    if (length == 0)
        return;
    const Vec2 right = way / length;
    const Transform along{.right = right, .up = {-right.y, right.x}, .origin = from};
    const float half = THICKNESS / painter.GetView().GetPixelsPerUnit() / 2;
    painter.DrawPlain(along, {{0, -half}, {length, half}}, {.stacking = {.layer = ON_TOP}, .colour = colour});
}

}

void DebugRendering::DrawLineStrip(Painter& painter, std::span<const Vec2> points, const Colour& colour)
{
    for (std::size_t i = 1; i < points.size(); i++)
        DrawLine(painter, points[i - 1], points[i], colour);
}

void DebugRendering::DrawLines(Painter& painter, std::span<const Vec2> points, const Colour& colour)
{
    for (std::size_t i = 1; i < points.size(); i += 2)
        DrawLine(painter, points[i - 1], points[i], colour);
}

void DebugRendering::DrawLines(Painter& painter, std::span<const DebugVisualization::DebugLine> lines)
{
    for (const DebugVisualization::DebugLine& line : lines)
        DrawLines(painter, line.points, line.colour);
}

void DebugRendering::DrawCircle(Painter& painter, Vec2 centre, float radius, const Colour& colour)
{
    std::array<Vec2, 360> points;
    for (std::size_t degrees = 0; degrees < points.size(); degrees++) {
        const float angle = static_cast<float>(degrees) * std::numbers::pi_v<float> / 180;
        points[degrees] = centre + Vec2{std::cos(angle), std::sin(angle)} * radius;
    }
    DrawLineStrip(painter, points, colour);
}

void DebugRendering::DrawRect(Painter& painter, const Rect& rect, const Colour& colour)
{
    DebugVisualization outline;
    outline.AddDebugRect(rect, colour);
    DrawLines(painter, outline.debugLines);
}

}
