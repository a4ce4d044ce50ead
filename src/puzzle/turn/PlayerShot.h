#pragma once
#include "engine/core/Geometry.h"

namespace zarn {

// What a shot of the player came to.
struct PlayerShot {
    // Counts the shots of the level.
    int shotIndex = 0;
    int matchedItems = 0;
    engine::Vec2 centerOfItems;
};

}
