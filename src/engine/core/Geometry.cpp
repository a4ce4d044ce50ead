#include "engine/core/Geometry.h"
#include <numbers>

namespace engine {

Vec2 Vec2::GetNormalized() const
{
    const float length = GetLength();
    return length > 0 ? *this / length : *this;
}

float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
float Distance(Vec2 a, Vec2 b) { return (a - b).GetLength(); }
float Lerp(float a, float b, float t) { return a + (b - a) * t; }
Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

Transform Transform::Make(Vec2 position, float degrees, Vec2 scale)
{
    if (degrees == 0)
        return {{scale.x, 0}, {0, scale.y}, position};
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    const float c = std::cos(radians);
    const float s = std::sin(radians);
    return {{c * scale.x, s * scale.x}, {-s * scale.y, c * scale.y}, position};
}

Transform Transform::GetInverse() const
{
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0)
        return {{0, 0}, {0, 0}, {0, 0}};
    Transform inverse{{up.y / area, -right.y / area}, {-up.x / area, right.x / area}, {}};
    inverse.origin = -inverse.TurnAndScale(origin);
    return inverse;
}

Colour Lerp(const Colour& a, const Colour& b, float t) { return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)}; }

}
