#pragma once
#include "engine/core/Easing.h"

namespace zarn {

// Lets a screen slide in and out instead of playing sequences. Many screens share one of these, from a file in content/sequences.
struct OpenCloseTweening {
    enum class Direction { None, Left, Right, Up, Down };

    float openDuration = 0.5F;
    float closeDuration = 0.5F;
    engine::Easing moveInEasing = engine::Easing::OutQuart;
    engine::Easing moveOutEasing = engine::Easing::InQuart;
    Direction moveInFrom = Direction::Left;
    Direction moveOutTo = Direction::Left;
};
BOOST_DESCRIBE_ENUM(OpenCloseTweening::Direction, None, Left, Right, Up, Down)
BOOST_DESCRIBE_STRUCT(OpenCloseTweening, (), (openDuration, closeDuration, moveInEasing, moveOutEasing, moveInFrom, moveOutTo))

}
