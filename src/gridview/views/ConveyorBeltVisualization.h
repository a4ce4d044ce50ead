#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <vector>

namespace engine {
class Ribbon;
class SceneObject;
class Spline;
class Templates;
}

namespace zarn {

// A conveyor's belt: a ribbon that moves, and lights that run along it from cell to cell. Where it bends sharply it is narrower and
// swings out a little, so that its inner edge stays smooth. All belts move in step.
class ConveyorBeltVisualization : public engine::Component {
public:
    // Lays it through these places, seen from where it stands. The belt moves from the first one to the last.
    void SetPositions(std::vector<engine::Vec2> points);
    // Its middle line, and how wide it is.
    engine::Spline MakeSpline(const std::vector<engine::Vec2>& points) const;

private:
    struct ParticleElement {
        engine::Ref<engine::SceneObject> container;
        // Counts the points that it has passed.
        float phase = 0;
    };

    void Inject(engine::Container& container) override;
    void OnUpdate() override;
    void AddParticles();
    engine::Vec2 GetPlace(float phase) const;

    float m_baseWidth = 0.6F;
    // A long way to the next point is kept narrow at its beginning.
    float m_bigStepWidth = 0.3F;
    // For each so many degrees of a turn the belt is narrower by the one and farther out by the other.
    float m_tightAngleThreshold = 45;
    float m_tightTurnWidthDecreaseFactor = 0.15F;
    float m_tightTurnExtraDistFromPreviousFactor = 0.05F;
    engine::Ref<engine::Ribbon> m_splineRibbon;
    // In pictures a second. There is one picture for each point.
    float m_movementSpeed = 0.1F;
    engine::TemplateName m_particleTemplate;
    BOOST_DESCRIBE_CLASS(ConveyorBeltVisualization, (Component), (), (),
        (m_baseWidth, m_bigStepWidth, m_tightAngleThreshold, m_tightTurnWidthDecreaseFactor, m_tightTurnExtraDistFromPreviousFactor, m_splineRibbon,
            m_movementSpeed, m_particleTemplate))

    engine::Templates* m_templates = nullptr;
    std::vector<engine::Vec2> m_points;
    float m_pictureLength = 0;
    std::vector<ParticleElement> m_particleElements;
};

}
