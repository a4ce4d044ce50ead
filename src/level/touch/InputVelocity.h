#pragma once
#include "level/touch/InputProcessor.h"

namespace zarn {

// How fast a finger moves.
class InputVelocity : public InputProcessor {
public:
    using InputProcessor::InputProcessor;

    // World units in a second, along its way of so many last seconds.
    float GetVelocity(float timeWindow);
};

}
