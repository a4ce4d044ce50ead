#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

// Everything flies from the Grob to its cell.
class BasicFlyingGrobItemGroupShotAction : public FlyingGridObjectGroupAction {
public:
    explicit BasicFlyingGrobItemGroupShotAction(const Items& items);

private:
    bool Fly(float secondsSinceThrow) override;
};

}
