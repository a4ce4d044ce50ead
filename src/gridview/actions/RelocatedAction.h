/*
 * Declares a move between two cells that keeps only its ends and the time passed, from which each
 * step's position follows.
 */
#pragma once
#include "engine/core/Geometry.h"
#include "foundation/IntVec2.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// Something is carried straight to another cell.
class RelocatedAction : public GridObjectAction {
public:
    RelocatedAction(TileObjectView* view, IntVec2 from, IntVec2 to);

    void Update(float seconds) override;

private:
    void OnStart() override;
    void OnComplete() override;

    IntVec2 m_startHex;
    IntVec2 m_endHex;
    float m_elapsed = 0;
};

}
