#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What flies from the grid to its counter at the top of the screen.
enum class AnimatedlyGainableType {
    TirloBooster = 0,
    GrobBooster = 1,
    Goal = 2,
    BasicTileGoal = 3,
    Collectible = 4,
    ScrollLockKey = 5,
};
BOOST_DESCRIBE_ENUM(AnimatedlyGainableType, TirloBooster, GrobBooster, Goal, BasicTileGoal, Collectible, ScrollLockKey)

}
