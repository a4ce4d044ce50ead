/*
 * Draws outlines by reducing them to single straight lines, each painted as a thin filled box that
 * is turned along its way. Strips and pairs differ only in how they walk through the points, and
 * circles and rectangles are first turned into points or debug lines.
 */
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

void DrawLine(Painter& painter, Vec2 from, Vec2 to, const Color& color)
{
    const Vec2 way = to - from;
    const float length = way.GetLength();
    // Two equal points give no direction, and the division below would be by zero.
    if (length == 0)
        return;
    const Vec2 right = way / length;
    // The box is laid out along its own x axis and turned by this transform. From (0, 0) to (3, 4)
    // the length is 5, right is (0.6, 0.8) and up is (-0.8, 0.6).
    const Transform along{.right = right, .up = {-right.y, right.x}, .origin = from};
    // Dividing by the pixels per unit keeps the line equally thick on the screen at any zoom: at
    // 100 pixels per unit, half is 0.01.
    const float half = THICKNESS / painter.GetView().GetPixelsPerUnit() / 2;
    painter.DrawPlain(along, {{0, -half}, {length, half}}, {.stacking = {.layer = ON_TOP}, .color = color});
}

}

void DebugRendering::DrawLineStrip(Painter& painter, std::span<const Vec2> points, const Color& color)
{
    for (std::size_t i = 1; i < points.size(); i++)
        DrawLine(painter, points[i - 1], points[i], color);
}

void DebugRendering::DrawLines(Painter& painter, std::span<const Vec2> points, const Color& color)
{
    for (std::size_t i = 1; i < points.size(); i += 2)
        DrawLine(painter, points[i - 1], points[i], color);
}

void DebugRendering::DrawLines(Painter& painter, std::span<const DebugVisualization::DebugLine> lines)
{
    for (const DebugVisualization::DebugLine& line : lines)
        DrawLines(painter, line.points, line.color);
}

void DebugRendering::DrawCircle(Painter& painter, Vec2 center, float radius, const Color& color)
{
    std::array<Vec2, 360> points;
    for (std::size_t degrees = 0; degrees < points.size(); degrees++) {
        const float angle = static_cast<float>(degrees) * std::numbers::pi_v<float> / 180;
        points[degrees] = center + Vec2{std::cos(angle), std::sin(angle)} * radius;
    }
    DrawLineStrip(painter, points, color);
}

void DebugRendering::DrawRect(Painter& painter, const Rect& rect, const Color& color)
{
    DebugVisualization outline;
    outline.AddDebugRect(rect, color);
    DrawLines(painter, outline.debugLines);
}

}
