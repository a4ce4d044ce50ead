/*
 * Follows a straight stretch to the edge of the clip window and turns it there. ClipEnd finds
 * where the stretch leaves the window; ApplyEffect compares that point with the edges, reports an
 * event for each one it lies on and rewrites the segment, reflected at the sides and the top,
 * stopped at the bottom.
 */
#include "puzzle/shot/effects/ReflectFromEdgesLineEffect.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include <algorithm>
#include <optional>

namespace zarn {

using engine::Vec2;

namespace {

// Where the part of a line that lies within the window ends, or none when no part does.
std::optional<Vec2> ClipEnd(const engine::Rect& window, Vec2 start, Vec2 end)
{
    const Vec2 way = end - start;
    float entry = 0;
    float exit = 1;
    const auto clip = [&](float from, float by, float low, float high) {
        // Parallel to these two edges, the line is either between them all along or not at all.
        if (by == 0)
            return from >= low && from <= high;
        // Both are shares of the way. In a window from 0 to 10, a start at 4 and a way of 12 give
        // an exit of 0.5, which is the edge at 10.
        entry = std::max(entry, ((by > 0 ? low : high) - from) / by);
        exit = std::min(exit, ((by > 0 ? high : low) - from) / by);
        return entry <= exit;
    };
    if (!clip(start.x, way.x, window.min.x, window.max.x) || !clip(start.y, way.y, window.min.y, window.max.y))
        return std::nullopt;
    // The end itself is returned when nothing was cut off, free of rounding.
    return exit == 1 ? end : start + way * exit;
}

}

std::vector<PathPoint> ReflectFromEdgesLineEffect::ApplyEffect(ShotLineSegment& lineSegment) const
{
    const std::optional<Vec2> hit = ClipEnd(m_clipWindow, lineSegment.origin, lineSegment.GetShotEnd());
    if (!hit)
        return {};

    std::vector<PathPoint> points;
    const auto reflectAt = [&](float position, float edge, Vec2 normal) {
        if (!GameMath::AlmostEqual(position, edge))
            return;
        points.push_back({.coord = *hit, .pathEvent = PathEvent::SideBounce});
        lineSegment = {.origin = *hit, .direction = GameMath::Reflect(lineSegment.direction, normal).GetNormalized(), .length = ReflectionStrength};
    };
    // In a corner two of these apply: the second reflects what the first has left, so the shot
    // goes back the way it came, with two points at the same place.
    reflectAt(hit->x, m_clipWindow.min.x, {1, 0});
    reflectAt(hit->x, m_clipWindow.max.x, {-1, 0});
    reflectAt(hit->y, m_clipWindow.max.y, {0, -1});
    // Checked last, so that in a lower corner the length of 0 replaces the one the side has just
    // given.
    if (GameMath::AlmostEqual(hit->y, m_clipWindow.min.y)) {
        points.push_back({.coord = *hit, .pathEvent = PathEvent::ShotOutsideBounds});
        lineSegment.origin = *hit;
        lineSegment.length = 0;
    }
    return points;
}

}
