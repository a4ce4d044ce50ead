/*
 * Draws a cubic Bézier curve for each pair of neighbouring points. Through works out the handles,
 * and GetPosition and GetSize let Find choose the piece and the share of it.
 */
#include "engine/core/Spline.h"
#include <algorithm>
#include <stdexcept>

namespace engine {

Spline Spline::Through(const std::vector<SplinePoint>& points)
{
    std::vector<SplinePoint> way;
    for (const SplinePoint& point : points)
        if (way.empty() || way.back().position != point.position)
            way.push_back(point);
    for (std::size_t i = 0; i < way.size(); i++) {
        SplinePoint& point = way[i];
        const Vec2 before = way[i > 0 ? i - 1 : i].position;
        const Vec2 after = way[std::min(i + 1, way.size() - 1)].position;
        const Vec2 direction = (after - before).GetNormalized();
        // Both handles lie on one direction, from the previous point to the next, which keeps the
        // line free of corners. At an end, the missing neighbour is the point itself, and that
        // handle falls onto it.
        point.in = point.position - direction * (Distance(before, point.position) / 3);
        point.out = point.position + direction * (Distance(point.position, after) / 3);
    }
    return Spline(std::move(way));
}

Spline::Spline(std::vector<SplinePoint> points)
    : m_points(std::move(points))
{
    if (m_points.empty())
        throw std::invalid_argument("a spline needs a point");
}

Spline::Place Spline::Find(float way) const
{
    const float pieces = static_cast<float>(m_points.size() - 1);
    const float at = std::clamp(way, 0.0F, 1.0F) * pieces;
    // For four points, way 1 gives at = 3 but piece 2 with share 1. A single point gives piece 0,
    // from and to being the same.
    const float piece = std::max(std::min(std::floor(at), pieces - 1), 0.0F);
    const auto from = static_cast<std::size_t>(piece);
    return {m_points[from], m_points[std::min(from + 1, m_points.size() - 1)], at - piece};
}

Vec2 Spline::GetPosition(float way) const
{
    const auto& [from, to, t] = Find(way);
    const float left = 1 - t;
    return from.position * (left * left * left) + from.out * (3 * left * left * t) + to.in * (3 * left * t * t) + to.position * (t * t * t);
}

float Spline::GetSize(float way) const
{
    const auto& [from, to, t] = Find(way);
    return Lerp(from.size, to.size, t * t * (3 - 2 * t));
}

}
