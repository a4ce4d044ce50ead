#pragma once
#include "gridview/GridObjectAction.h"
#include "puzzle/config/ZarnScoringConfig.h"

namespace zarn {

// A turn that was worth many points is celebrated.
class ComboAction : public GridObjectAction {
public:
    explicit ComboAction(const Combo& combo);

private:
    void OnStart() override;

    Combo m_combo;
};

}
