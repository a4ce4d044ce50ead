#pragma once
#include "engine/core/Tween.h"
#include "foundation/IntVec2.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// Something sinks into the portal at the end of a conveyor, comes out of the one at its beginning, and goes on to its cell.
class ConveyorPortalAction : public GridObjectAction {
public:
    ConveyorPortalAction(TileObjectView& view, IntVec2 fromPortal, IntVec2 toPortal, IntVec2 to);

    void Update(float seconds) override;
    void Destroy() override;

private:
    void OnStart() override;
    void OnComplete() override;
    void GoTo(TileObjectView& view, IntVec2 cell, float scale);

    IntVec2 m_fromPortal;
    IntVec2 m_toPortal;
    IntVec2 m_to;
    bool m_isOut = false;
    engine::Tween m_moveTween;
    engine::Tween m_scaleTween;
};

}
