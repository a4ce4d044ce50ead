#pragma once
#include "gridview/GridObjectAction.h"

namespace zarn {

// A tile shows that it has lost health.
class DamagedAction : public GridObjectAction {
public:
    using GridObjectAction::GridObjectAction;

private:
    void OnStart() override;
};

}
