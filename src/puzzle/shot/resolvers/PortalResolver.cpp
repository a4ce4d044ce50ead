/*
 * Moves a shot that enters a portal to the next portal of its group, with its direction and
 * remaining length kept. ResolveContact adds two path points, for entry and exit, and remembers
 * the portals entered until BeginShot. If there is no exit, or either portal is too high up, the
 * shot flies straight on. The list of reported portals is not cleared between shots.
 */
#include "puzzle/shot/resolvers/PortalResolver.h"
#include "engine/core/Log.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include <algorithm>

namespace zarn {

using engine::Vec2;

bool PortalResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    const float remaining = lineSegment.GetLengthFrom(contact.hitPosition);
    if (contact.pathEvent != PathEvent::EnterPortal || remaining <= 0)
        return false;
    // The length shrinks by as much as the origin moves, so the end stays put and the returns of
    // false below do not alter the flight.
    lineSegment.length = remaining;
    lineSegment.origin = contact.hitPosition;

    TileObject& portal = *contact.tileObjectCollidedWith;
    TileObject* exit = FindExit(portal);
    if (!exit) {
        ReportOnce(portal);
        return false;
    }
    // Only entries count: between A and B a shot may go from A to B and from B to A, and vanishes
    // on entering A again.
    if (std::ranges::find(m_visitedPortals, &portal) != m_visitedPortals.end()) {
        lineSegment.length = 0;
        path.AddPoint(contact.ToPathPoint(PathEvent::Vanish));
        return true;
    }
    if (!IsVisible(portal) || !IsVisible(*exit))
        return false;

    m_visitedPortals.push_back(&portal);
    const Vec2 exitPos = GridUtils::HexToCoord(exit->GetTilePos());
    // The path shows the exit's center, while the flight starts from the point kept off the sides.
    lineSegment.origin = KeepFromEdges(exitPos);
    path.AddPoint({.coord = contact.contactPos, .normal = contact.normal, .pathEvent = PathEvent::EnterPortal, .collisionObject = &portal});
    path.AddPoint({.coord = exitPos, .pathEvent = PathEvent::ExitPortal, .collisionObject = exit});
    return true;
}

void PortalResolver::ReportOnce(const TileObject& portal)
{
    // Compared by address against the shared list, so a portal that another shot's resolver has
    // logged stays quiet here too.
    if (std::ranges::find(m_reportedPortals, &portal) != m_reportedPortals.end())
        return;
    m_reportedPortals.push_back(&portal);
    engine::LogWarning("Invalid portal group: the portal at " + portal.GetTilePos().ToString() + " leads nowhere");
}

TileObject* PortalResolver::FindExit(const TileObject& portal) const
{
    const TileObjectGroup* group = m_grid.FindTileObjectGroup(portal.GetGroupId());
    if (!group || group->GetObjects().size() < 2)
        return nullptr;
    const std::vector<TileObject*>& portals = group->GetObjects();
    // The portal has to be in its group's list, since the iterator is moved on unchecked. After
    // the last portal comes the first.
    const auto next = std::ranges::find(portals, &portal) + 1;
    return next == portals.end() ? portals.front() : *next;
}

bool PortalResolver::IsVisible(const TileObject& portal) const
{
    // With the top at 10 and a cast size of 0.5, a portal centered at 9.5 still counts and one at
    // 9.6 does not.
    return GridUtils::HexToCoord(portal.GetTilePos()).y <= m_gameCollision.GetClipRect().max.y - m_grid.GetHexColliderSphereCastSize();
}

Vec2 PortalResolver::KeepFromEdges(Vec2 position) const
{
    // Exactly along a side, a shot would end between the outermost cells and nowhere.
    constexpr float GAP = 0.001F;
    const float margin = std::max(m_grid.GetHexColliderSize() + GAP, m_grid.GetHexColliderSphereCastSize() + m_minimumDistanceFromEdges);
    const engine::Rect& area = m_gameCollision.GetClipRect();
    // From 0 to 10 with a margin of 0.5, an x of 9.8 becomes 9.5. The left side is applied last
    // and wins where the area is narrower than two margins, a case that std::clamp does not allow.
    return {std::max(std::min(position.x, area.max.x - margin), area.min.x + margin), position.y};
}

}
