/*
 * Throws a group of items from a hand, or from the objects that a visualization holds up, to their
 * cells. The visualization calls Throw when it is disabled; if that never comes, the base class
 * throws after its longest windup. OnThrown then fixes one start for each item, and Fly moves them
 * all along one easing curve.
 */
#include "gridview/actions/shots/BasicFlyingGrobItemGroupShotAction.h"
#include "engine/core/Easing.h"
#include "gridview/TileObjectView.h"
#include "presentation/crew/GrobBoosterVisualization.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// Where the Grob's hand is, in the world.
constexpr Vec2 SHOT_SOURCE_LOCATION{2.5F, -3};
constexpr float FLY_TIME = 1.4F;
// The end of the way is so slow that the eye takes them for landed long before.
constexpr float LANDING_TIME = 0.8F;

}

BasicFlyingGrobItemGroupShotAction::BasicFlyingGrobItemGroupShotAction(const Items& items, GrobBoosterVisualization* visualization)
    : FlyingGridObjectGroupAction(items, LANDING_TIME)
    , m_visualization(visualization)
{
}

void BasicFlyingGrobItemGroupShotAction::OnStart()
{
    if (m_visualization)
        m_visualization->AddVisualizationDisabled([self = Ref<BasicFlyingGrobItemGroupShotAction>(this)] {
            if (self)
                self->Throw();
        });
    // Throw would report this later. Here it comes at the start, and the report in Throw then does
    // nothing.
    ReportFired();
    FlyingGridObjectGroupAction::OnStart();
}

void BasicFlyingGrobItemGroupShotAction::OnThrown()
{
    m_from.assign(GetItems().size(), SHOT_SOURCE_LOCATION);
    if (!m_visualization || m_visualization->GetVisualizations().empty())
        return;
    const std::vector<SceneObject*>& held = m_visualization->GetVisualizations();
    // With 2 held objects, 5 items start from 0, 1, 0, 1 and 0.
    for (std::size_t i = 0; i < m_from.size(); i++)
        m_from[i] = held[i % held.size()]->GetWorldPosition();
}

bool BasicFlyingGrobItemGroupShotAction::Fly(float secondsSinceThrow)
{
    const float way = Ease(Easing::OutExpo, std::min(secondsSinceThrow / FLY_TIME, 1.0F));
    for (std::size_t i = 0; i < m_from.size(); i++) {
        ShowAt(GetItems()[i], Lerp(m_from[i], GetItems()[i].target, way));
        // By then an exponential ease-out has covered about 98% of the way.
        if (secondsSinceThrow >= LANDING_TIME)
            Settle(GetItems()[i]);
    }
    return secondsSinceThrow >= FLY_TIME;
}

}
