/*
 * Adds one path point for each collectible that a shot meets, however often it comes by; a repeat
 * returns false.
 */
#include "puzzle/shot/resolvers/CollectResolver.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include <algorithm>

namespace zarn {

bool CollectResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    if (contact.pathEvent != PathEvent::CollectItem)
        return false;
    lineSegment.origin = contact.hitPosition;
    // Objects are compared by address, so two collectibles of the same type both count.
    if (std::ranges::find(m_collected, contact.tileObjectCollidedWith) != m_collected.end())
        return false;
    m_collected.push_back(contact.tileObjectCollidedWith);
    path.AddPoint(contact.ToPathPoint(PathEvent::CollectItem));
    return true;
}

}
