/*
 * Tweens a portal's view to a given scale. A tile that is already disposed of is left alone, and
 * the action completes at once.
 */
#include "gridview/actions/PortalSwitchAction.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"

using namespace engine;

namespace zarn {

PortalSwitchAction::PortalSwitchAction(TileObjectView& view, float scale, float seconds)
    : TweenAction(&view)
    , m_scale(scale)
    , m_seconds(seconds)
{
}

void PortalSwitchAction::OnStart()
{
    TileObjectView* view = GetView();
    if (!view || view->GetTileObject()->IsDisposed())
        return Complete();
    LastAsLongAs(view->ChangeSize({m_scale, m_scale}, {.seconds = m_seconds, .easing = Easing::OutBack}));
}

}
