/*
 * Adds a third number to IntVec2, with arithmetic by components, conversions both ways and a hash
 * for unordered containers.
 */
#pragma once
#include "foundation/IntVec2.h"

namespace zarn {

// Three whole numbers; the grid counts its steps along the three axes of a hexagon with them.
struct IntVec3 {
    int x = 0;
    int y = 0;
    int z = 0;

    // Defined below the struct, because a constexpr object needs its type complete.
    static const IntVec3 Zero, One;

    IntVec3 operator+(IntVec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    IntVec3 operator-(IntVec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    IntVec3 operator*(int s) const { return {x * s, y * s, z * s}; }
    bool operator==(const IntVec3&) const = default;
    // Both leave z out.
    explicit operator IntVec2() const { return {x, y}; }
    explicit operator engine::Vec2() const { return engine::Vec2(IntVec2{x, y}); }

    bool IsZero() const { return *this == IntVec3(); }
    // The order of the numbers does not count, and different vectors may share a code: (1, 2, 3)
    // gives 0, like Zero. Containers must still compare with ==.
    int GetHashCode() const { return x ^ y ^ z; }
    std::string ToString() const { return std::to_string(x) + "," + std::to_string(y) + "," + std::to_string(z); }
};
BOOST_DESCRIBE_STRUCT(IntVec3, (), (x, y, z))

inline constexpr IntVec3 IntVec3::Zero{0, 0, 0};
inline constexpr IntVec3 IntVec3::One{1, 1, 1};

// Stands here because IntVec2.h only declares IntVec3.
inline IntVec3 IntVec2::ToIntVec3(int z) const { return {x, y, z}; }

}

template <> struct std::hash<zarn::IntVec3> {
    std::size_t operator()(const zarn::IntVec3& v) const { return static_cast<std::size_t>(v.GetHashCode()); }
};
