/*
 * Ends the shot at a hit: the path gets its point, and a length of 0 puts the end of the stretch
 * on its origin.
 */
#include "puzzle/shot/resolvers/HitResolver.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"

namespace zarn {

bool HitResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    if (contact.pathEvent != PathEvent::Hit)
        return false;
    path.AddPoint(contact.ToPathPoint(PathEvent::Hit));
    lineSegment.origin = contact.hitPosition;
    lineSegment.length = 0;
    return true;
}

}
