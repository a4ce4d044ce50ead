/*
 * Trims a convex shape to a rectangle, one side after another, and finds the span and the overlap
 * of two rectangles. Each cut walks round the corners that the cut before it left, and blends
 * position, texture and tint wherever an edge crosses the side.
 */
#include "engine/draw/Polygon.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

Corner Between(const Corner& a, const Corner& b, float t)
{
    const auto mix = [t](Uint8 from, Uint8 to) { return static_cast<Uint8>(std::lround(Lerp(from, to, t))); };
    return {Lerp(a.position, b.position, t), Lerp(a.texture, b.texture, t),
        {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b), mix(a.color.a, b.color.a)}};
}

}

Rect Span(const Rect& a, const Rect& b)
{
    return {{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)}, {std::max(a.max.x, b.max.x), std::max(a.max.y, b.max.y)}};
}

// Rectangles that do not meet give one whose min lies beyond its max.
Rect Overlap(const Rect& a, const Rect& b)
{
    return {{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)}, {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

Polygon::Polygon(std::span<const Corner> corners)
    : m_count(corners.size())
{
    std::ranges::copy(corners, m_corners.begin());
}

void Polygon::Cut(const Rect& to)
{
    struct Side {
        float Vec2::*axis;
        float limit;
        float inwards;
    };
    for (const Side& side : {Side{&Vec2::x, to.min.x, 1}, {&Vec2::x, to.max.x, -1}, {&Vec2::y, to.min.y, 1}, {&Vec2::y, to.max.y, -1}}) {
        // A copy, because the new corners overwrite the old ones while those are still being read.
        const std::array<Corner, MOST> whole = m_corners;
        const std::size_t count = std::exchange(m_count, 0);
        const auto depth = [&](const Corner& corner) { return (corner.position.*side.axis - side.limit) * side.inwards; };
        for (std::size_t i = 0; i < count; i++) {
            const Corner& from = whole[i];
            const Corner& to = whole[(i + 1) % count];
            const float a = depth(from);
            const float b = depth(to);
            if (a >= 0)
                m_corners[m_count++] = from;
            // Exactly one end is inside, so a - b is never 0. Depths 3 and -1 put the new corner
            // at 3/4 of the edge.
            if ((a < 0) != (b < 0))
                m_corners[m_count++] = Between(from, to, a / (a - b));
        }
    }
}

}
