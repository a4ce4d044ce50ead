#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Templates;
}

namespace zarn {

struct ChargingBoosterConfig;

// What the opponent is about to throw, shown over its hand until it does: one thing for each shot.
class GrobBoosterVisualization : public engine::Component {
public:
    void Setup(const ChargingBoosterConfig& config);

    // Its clips call these when they load and throw.
    void EnableVisualization();
    void DisableVisualization();

    // None before they were shown for the first time.
    const std::vector<engine::SceneObject*>& GetVisualizations() const { return m_visualizations; }
    // Called once, the next time they are thrown.
    void AddVisualizationDisabled(std::function<void()> call) { m_visualizationDisabled.push_back(std::move(call)); }

private:
    void Inject(engine::Container& container) override;

    std::vector<engine::Ref<engine::SceneObject>> m_visualizationRoots;
    engine::TemplateName m_visualization;
    BOOST_DESCRIBE_CLASS(GrobBoosterVisualization, (Component), (), (),
        (m_visualizationRoots, m_visualization, EnableVisualization, DisableVisualization))

    engine::Templates* m_templates = nullptr;
    int m_shotCount = 1;
    std::vector<engine::SceneObject*> m_visualizations;
    std::vector<std::function<void()>> m_visualizationDisabled;
};

}
