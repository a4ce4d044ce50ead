#pragma once
#include "engine/core/Geometry.h"
#include <deque>

namespace zarn {

// Calms a trembling finger that aims the hammer: the middle between its last points.
class HammerInputFilter {
public:
    static constexpr std::size_t NumAimPointsToSample = 5;

    // One more than the sample may stay until the next point comes.
    void AddPoint(engine::Vec2 point);
    void Reset() { m_aimPoints.clear(); }
    // The origin without any point.
    engine::Vec2 GetAverage() const;

private:
    std::deque<engine::Vec2> m_aimPoints;
};

}
