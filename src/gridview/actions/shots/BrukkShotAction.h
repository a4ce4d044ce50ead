#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

// Brukk throws nothing: he strikes the ground, and everything shakes.
class BrukkShotAction : public FlyingGridObjectGroupAction {
public:
    BrukkShotAction();

private:
    void OnStart() override;
    bool Fly(float) override { return true; }
    void OnComplete() override;
};

}
