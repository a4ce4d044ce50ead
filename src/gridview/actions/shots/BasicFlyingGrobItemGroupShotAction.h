#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

class GrobBoosterVisualization;

// Everything flies from the Grob to its cell, out of what he holds up if he shows that.
class BasicFlyingGrobItemGroupShotAction : public FlyingGridObjectGroupAction {
public:
    // There may be none.
    BasicFlyingGrobItemGroupShotAction(const Items& items, GrobBoosterVisualization* visualization);

private:
    void OnStart() override;
    void OnThrown() override;
    bool Fly(float secondsSinceThrow) override;

    engine::Ref<GrobBoosterVisualization> m_visualization;
    // One place for each item, in the world.
    std::vector<engine::Vec2> m_from;
};

}
