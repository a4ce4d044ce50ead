/*
 * Adds an explosion to the path for the first few different objects that throw the shot back, and
 * leaves the stretch as it is.
 */
#include "puzzle/shot/resolvers/DealDamageToExtraBounces.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

bool DealDamageToExtraBounces::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment&, ShotPath& path)
{
    const TileObject* t = contact.tileObjectCollidedWith;
    // With a limit of 2, meeting the first object again uses nothing up, and a third one is
    // refused. Bands and beams have no direct object and drop out at !t.
    if (!contact.wasBounce || !t || IsRubberTile(t->GetTileObjectType()) || m_damaged.size() >= m_maxExtraCollisions
        || std::ranges::find(m_damaged, t) != m_damaged.end())
        return false;
    m_damaged.push_back(t);
    path.AddPoint(contact.ToPathPoint(PathEvent::DealSecondaryTirloExplosion));
    return true;
}

}
