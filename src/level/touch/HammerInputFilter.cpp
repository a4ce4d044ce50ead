/*
 * Keeps a short queue of aim points that loses its oldest as new ones come, and gives their plain
 * mean.
 */
#include "level/touch/HammerInputFilter.h"

using namespace engine;

namespace zarn {

void HammerInputFilter::AddPoint(Vec2 point)
{
    while (m_aimPoints.size() > NumAimPointsToSample)
        m_aimPoints.pop_front();
    m_aimPoints.push_back(point);
}

Vec2 HammerInputFilter::GetAverage() const
{
    Vec2 sum{};
    for (const Vec2 point : m_aimPoints)
        sum += point;
    return m_aimPoints.empty() ? sum : sum / static_cast<float>(m_aimPoints.size());
}

}
