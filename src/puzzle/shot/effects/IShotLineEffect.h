#pragma once
#include "puzzle/playfield/ShotPath.h"

namespace zarn {

struct ShotLineSegment;

// Turns a straight stretch of a shot into points of its path, and the stretch into the one that follows.
class IShotLineEffect {
public:
    virtual ~IShotLineEffect() = default;

    virtual std::vector<PathPoint> ApplyEffect(ShotLineSegment& lineSegment) const = 0;
};

}
