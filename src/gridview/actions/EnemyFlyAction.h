#pragma once
#include "foundation/IntVec2.h"
#include "gridview/actions/TweenAction.h"

namespace zarn {

// An enemy flies to another cell. When it changes its mind within a turn, only the last flight counts.
class EnemyFlyAction : public TweenAction {
public:
    // The enemy spreads its wings at once, before its flight is due.
    EnemyFlyAction(TileObjectView& view, IntVec2 from, IntVec2 to);

    bool OverridesExisting() const override { return true; }
    void Destroy() override;

private:
    void OnStart() override;
    void OnComplete() override;

    IntVec2 m_to;
};

}
