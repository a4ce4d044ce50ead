/*
 * Turns a row of places into a belt: a spline for the ribbon, and one light for each place.
 * SetPositions must come first, as it sets the picture length and creates the lights that OnUpdate
 * then moves. The ribbon's shift comes from the clock's total time, while each light adds up its
 * own phase.
 */
#include "gridview/views/ConveyorBeltVisualization.h"
#include "engine/core/Spline.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include <algorithm>
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<ConveyorBeltVisualization> TYPE;

namespace {

constexpr int SPLINE_POINTS_PER_STEP = 4;
constexpr float BIG_STEP = 1.3F;

// In degrees; without a direction there is no turn.
float GetTurn(Vec2 in, Vec2 out)
{
    const float lengths = in.GetLength() * out.GetLength();
    // Rounding can push the cosine just past 1 or -1, where acos has no result; hence the clamp.
    return lengths > 0 ? std::acos(std::clamp(Dot(in, out) / lengths, -1.0F, 1.0F)) * 180 / std::numbers::pi_v<float> : 0;
}

}

void ConveyorBeltVisualization::Inject(Container& container) { container.Get(m_templates); }

void ConveyorBeltVisualization::SetPositions(std::vector<Vec2> points)
{
    m_points = std::move(points);
    m_splineRibbon->SetPoints(MakeSpline(m_points));
    // The ribbon's length is shared out evenly, so a whole number of pictures fits: a length of 4
    // with 5 points gives 0.8 each.
    m_pictureLength = m_splineRibbon->GetLength() / static_cast<float>(m_points.size());
    m_splineRibbon->SetRepeat(m_pictureLength);
    AddParticles();
}

Spline ConveyorBeltVisualization::MakeSpline(const std::vector<Vec2>& points) const
{
    std::vector<SplinePoint> way;
    const std::size_t last = points.size() - 1;
    for (std::size_t k = 0; k < points.size(); k++) {
        const Vec2 point = points[k];
        const Vec2 previous = points[k - std::min<std::size_t>(k, 1)];
        // At both ends the indices stay on the first or last point. The missing step then has no
        // length, and GetTurn counts it as no turn.
        const Vec2 beforePrevious = points[k - std::min<std::size_t>(k, 2)];
        const Vec2 next = points[std::min(k + 1, last)];
        // Only whole multiples of the threshold count. With the default values, a turn of 100
        // degrees gives 2, so the width is 0.6 - 2 * 0.15 = 0.3; a turn of 40 degrees changes
        // nothing.
        const float tightnessIn = std::floor(GetTurn(previous - beforePrevious, point - previous) / m_tightAngleThreshold);
        const float tightnessOut = std::floor(GetTurn(point - previous, next - point) / m_tightAngleThreshold);
        const float widest = Distance(point, previous) > BIG_STEP ? m_bigStepWidth : m_baseWidth;
        for (int i = 1; i <= SPLINE_POINTS_PER_STEP; i++) {
            // The first half belongs to the turn behind it, the second half to the one ahead.
            const bool isFirstHalf = 2 * i <= SPLINE_POINTS_PER_STEP;
            const float tightness = isFirstHalf ? tightnessIn : tightnessOut;
            Vec2 place = Lerp(previous, point, static_cast<float>(i) / SPLINE_POINTS_PER_STEP);
            const Vec2 outwards = place - (isFirstHalf ? beforePrevious : next);
            // The divisor is at least 1, so a short or zero offset is not stretched and nothing is
            // divided by zero. The last step is not pushed out, so the belt ends exactly on its
            // last point.
            if (k < last)
                place += outwards / std::max(outwards.GetLength(), 1.0F) * (m_tightTurnExtraDistFromPreviousFactor * tightness);
            const float width = m_baseWidth - m_tightTurnWidthDecreaseFactor * tightness;
            // The fourth point lies at the cell itself and escapes the limit for long steps, so
            // the belt widens again there.
            way.push_back({.position = place, .size = i < SPLINE_POINTS_PER_STEP ? std::min(width, widest) : width});
        }
    }
    return Spline::Through(way);
}

void ConveyorBeltVisualization::AddParticles()
{
    for (const ParticleElement& element : m_particleElements)
        element.container->Destroy();
    m_particleElements.clear();
    for (const Vec2 point : m_points) {
        SceneObject& container = m_templates->Create(m_particleTemplate, GetObject());
        container.SetPosition(point);
        // The phases start one apart and grow equally, which keeps the lights one step from each
        // other.
        m_particleElements.push_back({.container = &container, .phase = static_cast<float>(m_particleElements.size())});
    }
}

void ConveyorBeltVisualization::OnUpdate()
{
    // The game's own time keeps all belts in step.
    const double moved = GetClock().GetTime() * m_movementSpeed;
    // Only the fraction counts: after 25 seconds at 0.1, 2.5 pictures have passed and the shift is
    // half a picture. The jump back to 0 does not show, since the picture repeats.
    m_splineRibbon->SetShift(static_cast<float>(moved - std::floor(moved)) * m_pictureLength);

    // With fewer than two points there is no step to cross, and the subtraction in GetPlace would
    // wrap round.
    if (m_points.size() < 2)
        return;
    const auto count = static_cast<float>(m_particleElements.size());
    for (ParticleElement& element : m_particleElements) {
        element.phase += GetClock().GetDelta();
        if (element.phase > count)
            element.phase -= count;
        element.container->SetPosition(GetPlace(element.phase));
    }
}

// After the last point it crosses the last step once more, together with the one behind it.
Vec2 ConveyorBeltVisualization::GetPlace(float phase) const
{
    const float step = std::floor(phase);
    // With 5 points, phase 4.3 is held at the step from point 3 to point 4 and lies 0.3 along it,
    // just where phase 3.3 lies.
    const std::size_t from = std::min(static_cast<std::size_t>(step), m_points.size() - 2);
    return Lerp(m_points[from], m_points[from + 1], phase - step);
}

}
