/*
 * Keeps shot paths, listeners and the rest of the group up to date when a portal opens, closes or
 * leaves.
 */
#include "puzzle/objects/blocks/PortalTileObject.h"
#include "puzzle/playfield/Playfield.h"
#include <algorithm>

namespace zarn {

PortalTileObject::PortalTileObject(Type type, IntVec2 pos, int health, int groupId)
    : TileObject(type, pos, Directions::Right, health)
{
    SetGroupId(groupId);
}

void PortalTileObject::SetActive(Playfield& playfield, bool isActive)
{
    TileObject::SetActive(playfield, isActive);
    // Shots take other ways from now on.
    playfield.GetCollision().OnColliderChanged();
    if (isActive)
        playfield.GetEvents().Activated(*this);
    else
        playfield.GetEvents().DeActivated(*this);
}

void PortalTileObject::OnDisposed(Playfield& playfield)
{
    TileObject::OnDisposed(playfield);
    const TileObjectGroup* portals = playfield.GetGrid().FindTileObjectGroup(GetGroupId());
    // With three portals, losing one leaves two and nothing follows; losing another leaves one,
    // which is disposed of too. Its own call then finds none alive and stops.
    if (portals && std::ranges::count_if(portals->GetObjects(), &TileObject::IsAlive) == 1)
        (*std::ranges::find_if(portals->GetObjects(), &TileObject::IsAlive))->Dispose(playfield, DisposeReasons::Disconnected);
}

}
