/*
 * Builds 2D transforms from place, angle and scale, inverts them, and blends colours channel by
 * channel.
 */
#include "engine/core/Geometry.h"
#include <numbers>

namespace engine {

Transform Transform::Make(Vec2 position, float degrees, Vec2 scale)
{
    if (degrees == 0)
        return {{scale.x, 0}, {0, scale.y}, position};
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    const float c = std::cos(radians);
    const float s = std::sin(radians);
    // At 90 degrees with scale (2, 1), right becomes about (0, 2) and up about (-1, 0).
    return {{c * scale.x, s * scale.x}, {-s * scale.y, c * scale.y}, position};
}

Transform Transform::GetInverse() const
{
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0)
        return {{0, 0}, {0, 0}, {0, 0}};
    Transform inverse{{up.y / area, -right.y / area}, {-up.x / area, right.x / area}, {}};
    // The way back subtracts the old origin first, so that goes negated through the inverted axes.
    inverse.origin = -inverse.TurnAndScale(origin);
    return inverse;
}

Color Lerp(const Color& a, const Color& b, float t) { return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)}; }

}
