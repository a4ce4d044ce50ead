#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

// Hesk's mortars fly all at one speed against the left wall, and from there into their cells.
class HeskShotAction : public FlyingGridObjectGroupAction {
public:
    explicit HeskShotAction(const Items& items);

    // On the wall, half as high as the cell.
    static engine::Vec2 GetBouncePosition(engine::Vec2 position) { return {-3.5F, position.y / 2}; }

private:
    void OnStart() override;
    void OnThrown() override;
    bool Fly(float secondsSinceThrow) override;
    // True when it stands upright in its cell.
    bool FlyItem(Item& item, float seconds) const;

    // In units a second.
    float m_flySpeed = 1;
};

}
