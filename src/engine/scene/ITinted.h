#pragma once
#include "engine/core/Geometry.h"

namespace engine {

// A component whose look clips can change: a picture, a text, or a group, which only fades.
class ITinted {
public:
    virtual ~ITinted() = default;

    virtual float GetAlpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    virtual void SetColor(const Color&) { }
};

}
