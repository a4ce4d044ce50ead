#pragma once
#include "gridview/GridObjectAction.h"

namespace zarn {

// A booster's tile appears on the grid, and the player can go on at once.
class BoosterPlacedAction : public GridObjectAction {
public:
    explicit BoosterPlacedAction(TileObjectView& view);

    void Update(float seconds) override;

private:
    void OnStart() override;
    void OnComplete() override;

    float m_elapsed = 0;
};

}
