#pragma once
#include "engine/core/Geometry.h"

namespace engine {

// A component whose look is multiplied with a colour: a picture, a text, or a group, which uses only the alpha. Clips change it.
class ITinted {
public:
    virtual ~ITinted() = default;

    virtual const Colour& GetColour() const = 0;
    virtual void SetColour(const Colour& colour) = 0;
};

}
