#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

// Kaldo leaves the grid alone: he makes bubbles in the catapult stronger, and nobody has to wait for him. Enemies walk as after any shot.
class KaldoShotAction : public FlyingGridObjectGroupAction {
public:
    KaldoShotAction();

private:
    void OnStart() override;
    bool Fly(float) override { return true; }
};

}
