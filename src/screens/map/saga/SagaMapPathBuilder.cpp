/*
 * Turns the marked points into one curve for the ribbon on the same object, joining neighbours
 * with cubic Hermite pieces.
 */
#include "screens/map/saga/SagaMapPathBuilder.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<SagaMapPathBuilder> TYPE;

void SagaMapPathBuilder::BuildPath()
{
    std::vector<Vec2> points;
    for (const auto& point : m_pathPoints->GetChildren())
        points.push_back(point->GetPosition());
    std::vector<Vec2> path;
    // Written without size() - 1, which would wrap around for no points. Fewer than two points
    // give an empty path.
    for (std::size_t i = 0; i + 1 < points.size(); i++) {
        const bool isFirst = i == 0;
        const bool isLast = i + 2 == points.size();
        const Vec2 from = points[i];
        const Vec2 to = points[i + 1];
        // Half the way between a point's two neighbours, so the pieces on both sides of it share a
        // slope and make no kink.
        const Vec2 leaving = isFirst ? to - from : (to - points[i - 1]) * 0.5F;
        const Vec2 arriving = isLast ? to - from : (points[i + 2] - from) * 0.5F;
        // The last piece ends on its point; the others leave theirs to the next one.
        const auto steps = static_cast<float>(isLast ? m_detail - 1 : m_detail);
        for (int step = 0; step < m_detail; step++) {
            // With a detail of 10, inner pieces stop at 0.9 and the last reaches 9 / 9 = 1.
            const float t = static_cast<float>(step) / steps;
            const float t2 = t * t;
            const float t3 = t2 * t;
            path.push_back(from * (2 * t3 - 3 * t2 + 1) + leaving * (t3 - 2 * t2 + t) + to * (-2 * t3 + 3 * t2) + arriving * (t3 - t2));
        }
    }
    GetObject().Get<Ribbon>()->SetPoints(std::move(path));
}

}
