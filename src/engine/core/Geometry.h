#pragma once
#include "engine/core/Describe.h"
#include <cmath>

namespace engine {

struct Vec2 {
    float x = 0;
    float y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float s) const { return {x * s, y * s}; }
    Vec2 operator/(float s) const { return {x / s, y / s}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    Vec2& operator*=(float s) { return *this = *this * s; }
    bool operator==(const Vec2&) const = default;

    float GetLength() const { return std::sqrt(x * x + y * y); }
    float GetSquaredLength() const { return x * x + y * y; }
    // The same direction with length 1; a vector without length stays as it is.
    Vec2 GetNormalized() const
    {
        const float length = GetLength();
        return length > 0 ? *this / length : *this;
    }
};
BOOST_DESCRIBE_STRUCT(Vec2, (), (x, y))

inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).GetLength(); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

// An upright rectangle; y grows upwards, so min is its lower left corner.
struct Rect {
    Vec2 min;
    Vec2 max;

    static Rect Around(Vec2 center, Vec2 size) { return {center - size / 2, center + size / 2}; }
    Vec2 GetSize() const { return max - min; }
    Vec2 GetCenter() const { return (min + max) / 2; }
    bool Contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
    bool Overlaps(const Rect& o) const { return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y; }
    bool operator==(const Rect&) const = default;
};
BOOST_DESCRIBE_STRUCT(Rect, (), (min, max))

// Maps one plane onto another: where right and up point, and where the origin goes.
struct Transform {
    Vec2 right{1, 0};
    Vec2 up{0, 1};
    Vec2 origin;

    // Scales first, then turns counter-clockwise, then moves.
    static Transform Make(Vec2 position, float degrees, Vec2 scale);
    Vec2 operator*(Vec2 p) const { return TurnAndScale(p) + origin; }
    Transform operator*(const Transform& o) const { return {TurnAndScale(o.right), TurnAndScale(o.up), *this * o.origin}; }
    Vec2 TurnAndScale(Vec2 v) const { return right * v.x + up * v.y; }
    // A plane squeezed flat has no way back: everything then maps to the origin.
    Transform GetInverse() const;
};

struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    bool operator==(const Color&) const = default;
};
BOOST_DESCRIBE_STRUCT(Color, (), (r, g, b, a))

Color Lerp(const Color& a, const Color& b, float t);

}
