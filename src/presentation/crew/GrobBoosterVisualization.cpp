/*
 * Creates copies of one template below the given roots, no more than the shot count, and from then
 * on only switches them on and off. The first enabling makes them, so Setup has to come before it.
 * Each disabling that finds copies also runs the waiting callbacks and drops them.
 */
#include "presentation/crew/GrobBoosterVisualization.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "puzzle/boosters/ChargingBoosterConfig.h"

using namespace engine;

namespace zarn {

static const ComponentType<GrobBoosterVisualization> TYPE;

void GrobBoosterVisualization::Inject(Container& container) { container.Get(m_templates); }

void GrobBoosterVisualization::Setup(const ChargingBoosterConfig& config) { m_shotCount = config.ShotCount; }

void GrobBoosterVisualization::EnableVisualization()
{
    // With three roots and a shot count of 2, the third root stays empty.
    if (m_visualizations.empty())
        for (const Ref<SceneObject>& root : m_visualizationRoots)
            if (static_cast<int>(m_visualizations.size()) < m_shotCount)
                m_visualizations.push_back(&m_templates->Create(m_visualization, *root));
    for (SceneObject* visualization : m_visualizations)
        visualization->SetActive(true);
}

void GrobBoosterVisualization::DisableVisualization()
{
    if (m_visualizations.empty())
        return;
    for (SceneObject* visualization : m_visualizations)
        visualization->SetActive(false);
    // The list is emptied before the first call, so a callback may add another, which waits for
    // the next time.
    for (const std::function<void()>& call : std::exchange(m_visualizationDisabled, {}))
        call();
}

}
