/*
 * Declares a timed turn that remembers the angle it started from.
 */
#pragma once
#include "gridview/GridObjectAction.h"

namespace zarn {

// A scoped enum has int beneath it by default, so a member can be held without knowing its values.
enum class MoveType;

// A wheel turns by one cell.
class RotatedAction : public GridObjectAction {
public:
    RotatedAction(TileObjectView& view, MoveType moveType);

    void Update(float seconds) override;

private:
    void OnStart() override;

    MoveType m_moveType;
    float m_elapsed = 0;
    float m_startAngle = 0;
};

}
