#pragma once
#include "engine/core/Tween.h"
#include "foundation/IntVec2.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// An enemy flies to another cell. When it changes its mind within a turn, only the last flight counts.
class EnemyFlyAction : public GridObjectAction {
public:
    // The enemy spreads its wings at once, before its flight is due.
    EnemyFlyAction(TileObjectView& view, IntVec2 from, IntVec2 to);

    bool OverridesExisting() const override { return true; }
    void Update(float seconds) override;
    void Destroy() override;

private:
    void OnStart() override;
    void OnComplete() override;

    IntVec2 m_from;
    IntVec2 m_to;
    engine::Tween m_activeTween;
};

}
