#pragma once
#include "puzzle/shot/effects/IShotLineEffect.h"

namespace zarn {

// Reflects a stretch off the sides and the top of a window, and ends it at the bottom, without any colliders.
class ReflectFromEdgesLineEffect : public IShotLineEffect {
public:
    // The length of a stretch that was thrown back.
    static constexpr float ReflectionStrength = 500;

    explicit ReflectFromEdgesLineEffect(const engine::Rect& clipWindow)
        : m_clipWindow(clipWindow)
    {
    }

    // Two points in a corner. None when the stretch ends within the window, or never comes near it.
    std::vector<PathPoint> ApplyEffect(ShotLineSegment& lineSegment) const override;

private:
    engine::Rect m_clipWindow;
};

}
