#pragma once
#include "gridview/GridObjectAction.h"

namespace zarn {

// Extra turns are shown, and the grid waits until the player has seen them.
class TurnBonusAction : public GridObjectAction {
public:
    explicit TurnBonusAction(int amount);

    void Update(float seconds) override;

private:
    void OnStart() override;

    int m_amount;
    float m_elapsed = 0;
};

}
