#pragma once
#include "engine/core/Geometry.h"
#include "puzzle/playfield/DebugVisualization.h"
#include <span>

namespace engine {
class Painter;
}

namespace zarn {

// Draws thin lines over the level, for developers. Places are in the world; call it from a component's OnDraw.
namespace DebugRendering {

// One line from point to point.
void DrawLineStrip(engine::Painter& painter, std::span<const engine::Vec2> points, const engine::Color& color);
// A line for each pair of points; one that is left over draws nothing.
void DrawLines(engine::Painter& painter, std::span<const engine::Vec2> points, const engine::Color& color);
void DrawLines(engine::Painter& painter, std::span<const DebugVisualization::DebugLine> lines);
void DrawCircle(engine::Painter& painter, engine::Vec2 center, float radius, const engine::Color& color);
void DrawRect(engine::Painter& painter, const engine::Rect& rect, const engine::Color& color);

}

}
