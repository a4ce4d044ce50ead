/*
 * Turns a view by 60 degrees, a sixth of a full circle, in a fixed time.
 */
#include "gridview/actions/RotatedAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include <algorithm>

namespace zarn {

static constexpr float DURATION = 0.5F;

RotatedAction::RotatedAction(TileObjectView& view, MoveType moveType)
    : GridObjectAction(&view)
    , m_moveType(moveType)
{
}

void RotatedAction::OnStart()
{
    if (const TileObjectView* view = GetView())
        m_startAngle = view->GetObject().GetRotation();
    GetGridView().PostAudioEvent("sfx/gameplay/rotatingwheel_turn");
}

void RotatedAction::Update(float seconds)
{
    m_elapsed += seconds;
    const float turn = m_moveType == MoveType::RotateCW ? -60.0F : 60.0F;
    // Counted from the stored start angle, so the turn ends exact: from 30 degrees clockwise it is
    // at 0 after 0.25 seconds and at -30 from 0.5 on.
    if (TileObjectView* view = GetView())
        view->GetObject().SetRotation(m_startAngle + turn * std::min(m_elapsed / DURATION, 1.0F));
    if (m_elapsed >= DURATION)
        Complete();
}

}
