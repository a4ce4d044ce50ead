#pragma once
#include "engine/core/Geometry.h"
#include <cstddef>
#include <cstdlib>
#include <functional>
#include <string>
#include <vector>

namespace zarn {

class IGameRandom;
struct IntVec3;

// A cell of the grid, column and row, or the way from one cell to another.
struct IntVec2 {
    int x = 0;
    int y = 0;

    // Ways in the plain sense, with y growing upwards. The grid's rows grow downwards, and it has Directions of its own.
    static const IntVec2 Zero, Left, Right, Up, Down;
    // One of the four ways, with one draw.
    static IntVec2 GetRandomDir(IGameRandom& random);

    IntVec2 operator+(IntVec2 o) const { return {x + o.x, y + o.y}; }
    IntVec2 operator-(IntVec2 o) const { return {x - o.x, y - o.y}; }
    IntVec2 operator*(int s) const { return {x * s, y * s}; }
    bool operator==(const IntVec2&) const = default;
    // The same two numbers. Where a cell lies in the world, GridUtils knows.
    explicit operator engine::Vec2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    IntVec3 ToIntVec3(int z) const;

    bool IsZero() const { return x == 0 && y == 0; }
    int ManhattanDistance(IntVec2 other) const { return std::abs(x - other.x) + std::abs(y - other.y); }
    // Right 0, up 1, left 2, down 3, however long it is; -1 for what leads none of these ways.
    int ToDir4Index() const;

    // Differs for all cells of a grid, and also serves as the id of what begins in a cell.
    int GetHashCode() const { return (y + 1) << 16 | (x + 1); }
    std::string ToString() const { return std::to_string(x) + "," + std::to_string(y); }
};
BOOST_DESCRIBE_STRUCT(IntVec2, (), (x, y))

// Cells as one value of a record.
struct IntVec2Array {
    std::vector<IntVec2> array = {};
};
BOOST_DESCRIBE_STRUCT(IntVec2Array, (), (array))

inline constexpr IntVec2 IntVec2::Zero{0, 0};
inline constexpr IntVec2 IntVec2::Left{-1, 0};
inline constexpr IntVec2 IntVec2::Right{1, 0};
inline constexpr IntVec2 IntVec2::Up{0, 1};
inline constexpr IntVec2 IntVec2::Down{0, -1};

}

template <> struct std::hash<zarn::IntVec2> {
    std::size_t operator()(zarn::IntVec2 v) const { return static_cast<std::size_t>(v.GetHashCode()); }
};
