/*
 * Calculates where a flying bubble first touches circles, walls and the sides of the play area.
 * The bubble is treated as a point, and the shape is moved or grown by its radius instead, so a
 * hit position is where the bubble's center stops. The contact point is then found by going back
 * to the real surface. Colliders that change their shape tell their collision layer through
 * OnChanged.
 */
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/DebugVisualization.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/playfield/TileObject.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

namespace zarn {

using engine::Dot;
using engine::Rect;
using engine::Vec2;

namespace {

// Where a bubble flying from start in a direction of length 1 first touches a circle.
std::optional<Vec2> EnterCircle(Vec2 start, Vec2 direction, Vec2 center, float radius)
{
    // Finds the point of the line nearest to the center, then steps back by half the chord. From
    // (0, 0) along (1, 0), with center (5, 3) and radius 5, the nearest point is (5, 0) and the
    // entry (1, 0).
    const Vec2 nearest = GameMath::ProjectPointOnLine(start, direction, center);
    const double squaredGap = (center - nearest).GetSquaredLength();
    const double squaredRadius = static_cast<double>(radius) * radius;
    if (squaredGap > squaredRadius)
        return std::nullopt;
    const Vec2 entry = nearest - direction * static_cast<float>(std::sqrt(squaredRadius - squaredGap));
    // The entry lies behind or at the start when the bubble flies away, is already inside or just
    // touches. None of these is a hit.
    if (Dot(direction, entry - start) <= 0)
        return std::nullopt;
    return entry;
}

// Works only for points on the line through a and b: there, being closer to both ends than they
// are to each other means lying between them. The ends themselves do not count.
bool IsStrictlyBetween(Vec2 point, Vec2 a, Vec2 b)
{
    const float squaredLength = (b - a).GetSquaredLength();
    return (point - a).GetSquaredLength() < squaredLength && (point - b).GetSquaredLength() < squaredLength;
}

std::optional<Vec2> Intersect(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    const Vec2 ab = b - a;
    const Vec2 cd = d - c;
    const float determinant = ab.x * cd.y - ab.y * cd.x;
    // Parallel lines have no single crossing, and dividing by zero must be avoided.
    if (determinant == 0)
        return std::nullopt;
    // The share of the way from a to b. From (0, 0) to (4, 0), a wall from (1, -1) to (1, 1) gives
    // 2 / 8 = 0.25, so the point is (1, 0).
    const float t = ((c.x - a.x) * cd.y - (c.y - a.y) * cd.x) / determinant;
    const Vec2 point = a + ab * t;
    if (!IsStrictlyBetween(point, a, b) || !IsStrictlyBetween(point, c, d))
        return std::nullopt;
    return point;
}

// How far it is to a side. Who has reached it or is past it, and still flies that way, is there.
float MeasureWay(float position, float direction, float side)
{
    if (direction == 0)
        return std::numeric_limits<float>::infinity();
    // At position 9, flying by 1 towards a side at 8, the quotient is -1 and the result 0.
    return std::max((side - position) / direction, 0.0F);
}

// How the bubble touches one wall.
struct Touch {
    Vec2 hitPos;
    Vec2 contactPos;
    Vec2 normal;
};

std::optional<Touch> TouchEnds(const SegmentCollider::Segment& segment, Vec2 start, Vec2 direction, float radius)
{
    const std::optional<Vec2> first = EnterCircle(start, direction, segment.start, radius);
    const std::optional<Vec2> second = EnterCircle(start, direction, segment.end, radius);
    if (!first && !second)
        return std::nullopt;
    // The end that is touched earlier counts; at equal distance it is the second.
    const bool isFirst = first && (!second || (*first - start).GetSquaredLength() < (*second - start).GetSquaredLength());
    const Vec2 hitPos = isFirst ? *first : *second;
    const Vec2 corner = isFirst ? segment.start : segment.end;
    return Touch{hitPos, corner, (hitPos - corner).GetNormalized()};
}

}

bool GameCollider::IsAlive() const { return !m_host || m_host->IsAlive(); }

void GameCollider::OnChanged()
{
    // A collider that is in no layer has nobody to tell.
    if (m_collision)
        m_collision->OnColliderChanged();
}

void CircleCollider::SetPosition(Vec2 position)
{
    m_position = position;
    OnChanged();
}

bool CircleCollider::Collide(Vec2 start, Vec2 end, float radius, CollisionHit& hit) const
{
    // Adding both radii lets the bubble's center be handled as a point.
    const std::optional<Vec2> entry = EnterCircle(start, (end - start).GetNormalized(), m_position, m_radius + radius);
    if (!entry)
        return false;
    hit.normal = (*entry - m_position).GetNormalized();
    hit.hitPos = *entry;
    hit.contactPos = m_position + hit.normal * m_radius;
    hit.distance = engine::Distance(start, *entry);
    hit.tileObjectHit = GetHost();
    hit.collidee = this;
    return true;
}

Rect CircleCollider::GetBoundingBox() const { return engine::Rect::Around(m_position, Vec2{m_radius, m_radius} * 2); }

void CircleCollider::DebugDraw(DebugVisualization& drawing, Vec2 offset, const engine::Color& color, float width) const
{
    constexpr int CHORDS = 25;
    const auto getPoint = [&](int i) {
        // 25 chords of 14.4 degrees each; the last point falls on the first and closes the circle.
        return m_position + offset + GameMath::Rotate({m_radius + width, 0}, 360.0F / CHORDS * static_cast<float>(i));
    };
    for (int i = 0; i < CHORDS; i++)
        drawing.AddDebugLine(getPoint(i), getPoint(i + 1), color);
}

bool CircleCollider::IsEnteredBy(Vec2 start, Vec2 end) const
{
    const Vec2 way = end - start;
    const Vec2 toStart = start - m_position;
    const float a = Dot(way, way);
    const float b = 2 * Dot(toStart, way);
    const float discriminant = b * b - 4 * a * (Dot(toStart, toStart) - m_radius * m_radius);
    // A line without length would divide by zero, and a negative discriminant means that the line
    // misses the circle.
    if (a == 0 || discriminant < 0)
        return false;
    // The smaller root is the entry, the larger one the exit. From (0, 0) to (4, 0), with radius 1
    // around (3, 0), it is (24 - 8) / 32 = 0.5, the point (2, 0). From inside the circle it is
    // negative.
    const float t = (-b - std::sqrt(discriminant)) / (2 * a);
    return t >= 0 && t <= 1;
}

void SegmentCollider::AddSegment(Vec2 start, Vec2 end)
{
    // The direction runs backwards, from end to start, before it is turned by a quarter. A wall
    // from (0, 0) to (1, 0) gets the normal (0, -1).
    const Vec2 direction = (start - end).GetNormalized();
    m_segments.push_back({start, end, {-direction.y, direction.x}});
    OnChanged();
}

void SegmentCollider::AddBand(Vec2 start, Vec2 end)
{
    AddSegment(start, end);
    AddSegment(end, start);
}

void SegmentCollider::Clear()
{
    m_segments.clear();
    OnChanged();
}

bool SegmentCollider::Collide(Vec2 start, Vec2 end, float radius, CollisionHit& hit) const
{
    const float width = GetGap(radius);
    const Vec2 direction = (end - start).GetNormalized();
    float nearest = std::numeric_limits<float>::max();
    float bestAlignment = std::numeric_limits<float>::lowest();

    for (const Segment& segment : m_segments) {
        // Flying along the normal means coming from behind. A flight parallel to the wall goes on,
        // since it can still touch an end.
        if (Dot(end - start, segment.normal) > 0)
            continue;

        std::optional<Touch> touch;
        // The wall is moved towards the bubble by the gap at which its center stops; taking the
        // shift off again gives the contact point.
        const Vec2 shift = segment.normal * width;
        if (const std::optional<Vec2> point = Intersect(start, end, segment.start + shift, segment.end + shift))
            touch = {*point, *point - shift, segment.normal};
        else if (m_style.hasCircularEnds)
            touch = TouchEnds(segment, start, direction, width);
        if (!touch)
            continue;

        // At the same distance a wall that is hit straight on counts more than the end of another.
        const float distance = engine::Distance(start, touch->hitPos);
        const float alignment = Dot(touch->normal, segment.normal);
        const bool isBetter = distance < nearest || (GameMath::AlmostEqual(distance, nearest) && alignment > bestAlignment);
        // A touch right at the start is ignored, so that a bubble setting off from a wall is not
        // stopped there again.
        if (!isBetter || GameMath::AlmostEqual(touch->hitPos, start))
            continue;
        nearest = distance;
        bestAlignment = alignment;
        // The hit gets the normal of the wall even when an end was touched; the touch's own normal
        // serves only for the comparison. The order goes back to 0.
        hit = {segment.normal, touch->hitPos, touch->contactPos, distance, GetHost(), this};
    }
    return nearest < std::numeric_limits<float>::max();
}

Rect SegmentCollider::GetBoundingBox() const
{
    if (m_segments.empty())
        return {};
    // Starts from a real point, as an empty box would draw the origin into the result.
    Rect box{m_segments.front().start, m_segments.front().start};
    for (const Segment& segment : m_segments)
        for (const Vec2 point : {segment.start, segment.end}) {
            box.min = {std::min(box.min.x, point.x), std::min(box.min.y, point.y)};
            box.max = {std::max(box.max.x, point.x), std::max(box.max.y, point.y)};
        }
    return box;
}

void SegmentCollider::DebugDraw(DebugVisualization& drawing, Vec2 offset, const engine::Color& color, float width) const
{
    for (const Segment& segment : m_segments) {
        // With a width of 0 the gap is 0 too, and the wall itself is drawn.
        const Vec2 shift = offset + segment.normal * GetGap(width);
        drawing.AddDebugLine(segment.start + shift, segment.end + shift, color);
    }
}

bool EdgeOfScreenCollider::Collide(Vec2 start, Vec2 end, float radius, CollisionHit& hit) const
{
    const float length = engine::Distance(start, end);
    const Vec2 direction = (end - start).GetNormalized();
    // Shrunk by the radius, so that the center can be handled as a point.
    const Rect inside{m_area.min + Vec2{radius, radius}, m_area.max - Vec2{radius, radius}};
    // Only the two sides that lie ahead can be reached.
    const Vec2 sides{direction.x < 0 ? inside.min.x : inside.max.x, direction.y < 0 ? inside.min.y : inside.max.y};
    const float toSide = MeasureWay(start.x, direction.x, sides.x);
    const float toEnd = MeasureWay(start.y, direction.y, sides.y);
    const float distance = std::min(toSide, toEnd);
    // Also true while the area is still infinite, so nothing is hit before SetArea.
    if (distance >= length)
        return false;

    // The coordinate of the side that was reached is then set exactly, which removes rounding
    // errors. In an area from 0 to 10, with radius 1, a bubble flying right from (5, 5) stops at
    // (9, 5) and touches (10, 5).
    Vec2 hitPos = start + direction * distance;
    (toSide < toEnd ? hitPos.x : hitPos.y) = toSide < toEnd ? sides.x : sides.y;
    // Without the test of the direction, a bubble gliding along a side would count as hitting it.
    const bool isAtSide = direction.x != 0 && GameMath::AlmostEqual(hitPos.x, sides.x);
    const bool isAtEnd = direction.y != 0 && GameMath::AlmostEqual(hitPos.y, sides.y);
    const Vec2 outwards{isAtSide ? std::copysign(1.0F, direction.x) : 0, isAtEnd ? std::copysign(1.0F, direction.y) : 0};
    // In a corner both parts of outwards are set, so the contact point is the corner itself.
    const Vec2 normal = isAtSide && isAtEnd ? -direction : -outwards;
    hit = {normal, hitPos, hitPos + outwards * radius, distance, GetHost(), this};
    return true;
}

void EdgeOfScreenCollider::DebugDraw(DebugVisualization& drawing, Vec2 offset, const engine::Color& color, float width) const
{
    // Moves all four sides inwards, to where a bubble with that radius is stopped.
    const Vec2 inwards{width, width};
    drawing.AddDebugRect({m_area.min + inwards + offset, m_area.max - inwards + offset}, color);
}

}
