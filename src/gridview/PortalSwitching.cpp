/*
 * Keeps the portals of the grid in line with what can be seen: a group whose top row lies below
 * the first visible row is open, another one is closed. Switch changes the object's state at once
 * and queues an action for its view. The queue is started once after a whole pass, and only when
 * something was queued.
 */
#include "gridview/PortalSwitching.h"
#include "gridview/GridView.h"
#include "gridview/actions/PortalSwitchAction.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

std::vector<TileObject*> PortalSwitching::GetPortals() const
{
    std::vector<TileObject*> portals;
    std::ranges::copy_if(m_playfield.GetGrid().GetTileObjects(), std::back_inserter(portals),
        [](const TileObject* t) { return t->IsAlive() && IsPortalType(t->GetTileObjectType()); });
    return portals;
}

void PortalSwitching::Reset()
{
    // Set directly, without an action; only those out of sight get one from the pass that follows.
    for (TileObject* portal : GetPortals())
        portal->SetActive(m_playfield, true);
    ActivateOrDeactivateWhereNeeded();
}

void PortalSwitching::ActivateOrDeactivateWhereNeeded()
{
    bool isAnySwitched = false;
    for (TileObject* portal : GetPortals()) {
        if (!m_playfield.GetGrid().FindTileObjectGroup(portal->GetGroupId()) || !GridView::GetView(*portal))
            continue;
        // The comparison is strict: if the first visible row is 12, a top row of 12 counts as out
        // of sight and 13 as in sight.
        const bool isInSight = m_gridView.GetTopRowOfGroup(*portal) > m_gridView.GetVisibleRows().first;
        if (isInSight != portal->IsActive())
            isAnySwitched |= Switch(*portal, isInSight);
    }
    if (isAnySwitched)
        m_gridView.RunActionsStart();
}

void PortalSwitching::Disable()
{
    bool isAnySwitched = false;
    for (TileObject* portal : GetPortals())
        isAnySwitched |= Switch(*portal, false);
    if (isAnySwitched)
        m_gridView.RunActionsStart();
}

bool PortalSwitching::Switch(TileObject& portal, bool isActive)
{
    portal.SetActive(m_playfield, isActive);
    TileObjectView* view = GridView::GetView(portal);
    if (!view)
        return false;
    if (isActive)
        m_gridView.AddAction(std::make_unique<ActivatedAction>(*view));
    else
        m_gridView.AddAction(std::make_unique<DeActivatedAction>(*view));
    return true;
}

}
