/*
 * Moves a view in a straight line from one cell to another in a fixed time, whatever the distance.
 * OnStart opens the relocation on the view and OnComplete ends it.
 */
#include "gridview/actions/RelocatedAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

static constexpr float DURATION = 0.5F;

RelocatedAction::RelocatedAction(TileObjectView* view, IntVec2 from, IntVec2 to)
    : GridObjectAction(view)
    , m_startHex(from)
    , m_endHex(to)
{
}

void RelocatedAction::OnStart()
{
    TileObjectView* view = GetView();
    if (!view)
        return;
    view->OnStartRelocation(m_startHex, m_endHex);
    // One that a wheel carries around does nothing itself.
    if (const TileObject* t = view->GetTileObject(); t && IsEnemyType(t->GetTileObjectType()) && !t->GetHostMover())
        GetGridView().PostAudioEvent("sfx/gameplay/enemy_step");
}

void RelocatedAction::Update(float seconds)
{
    m_elapsed += seconds;
    // The place is worked out anew from both cells in each step, so errors do not add up. The
    // share is capped at 1: after 0.6 seconds it would be 1.2, and the view would overshoot its
    // cell.
    if (TileObjectView* view = GetView())
        view->GetObject().SetPosition(engine::Lerp(TileObjectView::GetTileObjectViewPosition(m_startHex),
            TileObjectView::GetTileObjectViewPosition(m_endHex), std::min(m_elapsed / DURATION, 1.0F)));
    if (m_elapsed >= DURATION)
        Complete();
}

void RelocatedAction::OnComplete()
{
    if (TileObjectView* view = GetView())
        view->OnEndRelocation();
}

}
