#pragma once
#include "engine/core/Geometry.h"
#include <vector>

namespace engine {

// A point of a curved line.
struct SplinePoint {
    Vec2 position;
    // What the line carries along, such as the width of a ribbon.
    float size = 1;
    // The line comes in from the one place and leaves towards the other; the farther they are, the wider it swings out.
    Vec2 in{};
    Vec2 out{};
};

// A line that bends smoothly from point to point.
class Spline {
public:
    // Through all points, without corners. These need no more than a position and a size; equal ones in a row are one.
    static Spline Through(const std::vector<SplinePoint>& points);
    explicit Spline(std::vector<SplinePoint> points);

    const std::vector<SplinePoint>& GetPoints() const { return m_points; }
    // From 0, the first point, to 1, the last one. Each piece between two points takes an equal share.
    Vec2 GetPosition(float way) const;
    float GetSize(float way) const;

private:
    struct Place {
        const SplinePoint& from;
        const SplinePoint& to;
        float share = 0;
    };

    Place Find(float way) const;

    std::vector<SplinePoint> m_points;
};

}
