#pragma once

namespace zarn {

// Three whole numbers; the grid counts its steps along the three axes of a hexagon with them.
struct IntVec3 {
    int x = 0;
    int y = 0;
    int z = 0;

    IntVec3 operator+(IntVec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    IntVec3 operator-(IntVec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    IntVec3 operator*(int s) const { return {x * s, y * s, z * s}; }
    bool operator==(const IntVec3&) const = default;
};

}
