/*
 * Takes a view through two portals in two halves of equal length: it shrinks on its way into the
 * first, jumps to the second, and grows back on its way to its cell. GoTo starts the tweens of a
 * half, and Update waits for the move to end before it begins the second half or completes.
 */
#include "gridview/actions/ConveyorPortalAction.h"
#include "gridview/TileObjectView.h"
#include "puzzle/objects/movers/OneTileMovingEnemyTileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

using namespace engine;

namespace zarn {

namespace {

constexpr float SECONDS_PER_HALF = 0.25F;
constexpr float SCALE_IN_PORTAL = 0.6F;

// A portal that is switched off is not to be seen, and stays so.
bool MayScale(const TileObject* t) { return !t || !IsPortalType(t->GetTileObjectType()) || t->IsActive(); }

}

ConveyorPortalAction::ConveyorPortalAction(TileObjectView& view, IntVec2 fromPortal, IntVec2 toPortal, IntVec2 to)
    : GridObjectAction(&view)
    , m_fromPortal(fromPortal)
    , m_toPortal(toPortal)
    , m_to(to)
{
}

void ConveyorPortalAction::OnStart()
{
    TileObjectView* view = GetView();
    if (!view)
        return Complete();
    // It may have walked on since the conveyor moved it.
    if (const auto* enemy = dynamic_cast<const OneTileMovingEnemyTileObject*>(view->GetTileObject()))
        m_to = enemy->GetTilePos();
    GoTo(*view, m_fromPortal, SCALE_IN_PORTAL);
}

void ConveyorPortalAction::Update(float)
{
    if (m_moveTween.IsRunning())
        return;
    TileObjectView* view = GetView();
    // m_isOut tells which move has just ended: false after the way in, true after the way out.
    if (m_isOut || !view)
        return Complete();
    m_isOut = true;
    // Set without a tween, so that the view is not seen crossing the distance between the portals.
    view->GetObject().SetPosition(TileObjectView::GetTileObjectViewPosition(m_toPortal));
    GoTo(*view, m_to, 1);
}

void ConveyorPortalAction::GoTo(TileObjectView& view, IntVec2 cell, float scale)
{
    if (MayScale(view.GetTileObject()))
        m_scaleTween = view.ChangeSize(view.GetNormalScale() * scale, {.seconds = SECONDS_PER_HALF});
    m_moveTween = view.MoveTo(view.GetObject(), TileObjectView::GetTileObjectViewPosition(cell), {.seconds = SECONDS_PER_HALF});
}

void ConveyorPortalAction::OnComplete()
{
    if (TileObjectView* view = GetView())
        view->OnEndRelocation();
}

// Both tweens act on the view, so when the action is cut short both must stop, or they would go on
// moving and scaling it.
void ConveyorPortalAction::Destroy()
{
    m_moveTween.Cancel();
    m_scaleTween.Cancel();
}

}
