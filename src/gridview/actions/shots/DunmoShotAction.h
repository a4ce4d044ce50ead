#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

// Dunmo's coals fly straight to their cells and come to rest there, ready to explode.
class DunmoShotAction : public FlyingGridObjectGroupAction {
public:
    explicit DunmoShotAction(const Items& items);

private:
    void OnStart() override;
    bool Fly(float secondsSinceThrow) override;
};

}
