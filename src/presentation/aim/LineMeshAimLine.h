#pragma once
#include "engine/core/Name.h"
#include "presentation/aim/AimLineBase.h"

namespace engine {
class Particles;
class Templates;
}

namespace zarn {

class MultiLineRenderer;
class TileObject;
struct PathPoint;

// A row of dots along the shot's path, with marks where it begins, bounces and ends.
class LineMeshAimLine : public AimLineBase {
public:
    void SetPoints(const ShotPath& path) override;
    void SetColor(const engine::Color& value) override;
    void SetWidth(float width) override;
    void Clear() override;

private:
    // How far the drawing of a path has come.
    struct Way {
        int line = 0;
        // The next point of that line.
        int point = 0;
        const TileObject* touched = nullptr;
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnLateUpdate() override;

    void AddPoint(Way& way, engine::Vec2 coord);
    engine::Vec2 GetPoint(const Way& way, int index) const;
    // Behind a portal.
    void BeginLine(Way& way, engine::Vec2 coord);
    void EndLine(Way& way, engine::Vec2 end);
    void AddParticleEffect(const PathPoint& point);
    void AddMidAirParticles(engine::Vec2 point, engine::Vec2 refPoint);
    void ShowStart(engine::Vec2 point, engine::Vec2 refPoint);
    engine::Particles* CreateMark(const engine::TemplateName& name);

    engine::TemplateName m_lineEndParticleTemplate;
    engine::TemplateName m_midAirLineEndParticleTemplate;
    engine::TemplateName m_lineStartParticleTemplate;
    float m_width = 0.25F;
    BOOST_DESCRIBE_CLASS(
        LineMeshAimLine, (AimLineBase), (), (), (m_lineEndParticleTemplate, m_midAirLineEndParticleTemplate, m_lineStartParticleTemplate, m_width))

    engine::Templates* m_templates = nullptr;
    MultiLineRenderer* m_lineRenderer = nullptr;
    // Marks of bounces: those that wait, and those that are shown.
    std::vector<engine::Particles*> m_particlesPool;
    std::vector<engine::Particles*> m_activeParticles;
    engine::Particles* m_midAirLineEndParticles = nullptr;
    engine::Particles* m_lineStartParticles = nullptr;
    // No path came since the last frame.
    bool m_shouldClearSpecialParticlesNextUpdate = false;
};

}
