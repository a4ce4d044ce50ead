#pragma once
#include "engine/core/Geometry.h"

namespace zarn {

// The straight stretch that a shot flies next. What it meets there bends, shortens or ends it.
struct ShotLineSegment {
    // More than any shot needs.
    static constexpr float MaxShotRange = 500;

    engine::Vec2 origin = {};
    // Of length 1.
    engine::Vec2 direction = {};
    float length = MaxShotRange;

    engine::Vec2 GetShotEnd() const { return origin + direction * length; }
    // How far the shot can still fly from a point ahead.
    float GetLengthFrom(engine::Vec2 position) const { return length - engine::Distance(origin, position); }
};

}
