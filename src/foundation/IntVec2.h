#pragma once
#include "engine/core/Describe.h"
#include <cstddef>
#include <functional>
#include <string>

namespace zarn {

// A cell of the grid, column and row, or the way from one cell to another.
struct IntVec2 {
    int x = 0;
    int y = 0;

    IntVec2 operator+(IntVec2 o) const { return {x + o.x, y + o.y}; }
    IntVec2 operator-(IntVec2 o) const { return {x - o.x, y - o.y}; }
    IntVec2 operator*(int s) const { return {x * s, y * s}; }
    bool operator==(const IntVec2&) const = default;

    // Differs for all cells of a grid, and also serves as the id of what begins in a cell.
    int GetHashCode() const { return (y + 1) << 16 | (x + 1); }
    std::string ToString() const { return std::to_string(x) + "," + std::to_string(y); }
};
BOOST_DESCRIBE_STRUCT(IntVec2, (), (x, y))

}

template <> struct std::hash<zarn::IntVec2> {
    std::size_t operator()(zarn::IntVec2 v) const { return static_cast<std::size_t>(v.GetHashCode()); }
};
