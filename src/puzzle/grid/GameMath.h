#pragma once
#include "engine/core/Geometry.h"
#include <span>

// What aiming needs beyond plain vectors.
namespace zarn::GameMath {

// Within 0.0001, for points on both axes.
bool AlmostEqual(float a, float b);
bool AlmostEqual(engine::Vec2 a, engine::Vec2 b);
// Halves go to the even neighbor.
int RoundToInt(float number);

engine::Vec2 Reflect(engine::Vec2 direction, engine::Vec2 normal);
// Counter-clockwise.
engine::Vec2 Rotate(engine::Vec2 v, float degrees);
// The same direction with that length; nothing stays nothing.
engine::Vec2 Scale(engine::Vec2 v, float length);
// To the left of the way from a to b, and as long as it.
engine::Vec2 Perpendicular(engine::Vec2 a, engine::Vec2 b);
// The direction has length 1.
engine::Vec2 ProjectPointOnLine(engine::Vec2 linePoint, engine::Vec2 lineDirection, engine::Vec2 point);

// Three ways to make one point of many. All give the origin when there are none.
engine::Vec2 CenterOfGravity(std::span<const engine::Vec2> points);
// The point that occurs most often, the last of them when several do.
engine::Vec2 Mode(std::span<const engine::Vec2> points);
// The point with the shortest ways to all others, found to that precision.
engine::Vec2 GeometricMedian(std::span<const engine::Vec2> points, float precision);

}
