#pragma once
#include "engine/core/Describe.h"
#include <array>

namespace zarn {

// The six ways out of a cell, counter-clockwise as seen on the screen; up leads to the row above.
enum class Directions {
    Right = 0,
    UpRight = 1,
    UpLeft = 2,
    Left = 3,
    DownLeft = 4,
    DownRight = 5,
};
BOOST_DESCRIBE_ENUM(Directions, Right, UpRight, UpLeft, Left, DownLeft, DownRight)

// In the order in which all rules look around a cell.
inline constexpr std::array<Directions, 6> DIRECTIONS
    = {Directions::Right, Directions::UpRight, Directions::UpLeft, Directions::Left, Directions::DownLeft, Directions::DownRight};

}
