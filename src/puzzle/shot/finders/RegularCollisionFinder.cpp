/*
 * Keeps the nearest contact of a stretch and, while extra bounces are left, turns a hit into a
 * bounce.
 */
#include "puzzle/shot/finders/RegularCollisionFinder.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/shot/finders/ShotLineSegment.h"

namespace zarn {

void RegularCollisionFinder::CalculateShotAlongSegment(
    TileObjectType bubbleType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts)
{
    const std::optional<CollisionHit> hit = m_gameCollision.FindCollision(bubbleType, lineSegment.origin, lineSegment.GetShotEnd(), m_radius);
    if (!hit)
        return;
    ShotCollisionContact& contact = contacts.emplace_back(GetContact(*hit));
    if (contact.pathEvent != PathEvent::Hit || m_bouncesFromAnythingLeft == 0)
        return;
    // With 2 extra bounces the first two hits throw the shot back and the third stays a Hit.
    // Walls, portals and collectibles use none up.
    m_bouncesFromAnythingLeft--;
    // BounceResolver goes by this flag, not by the event.
    contact.wasBounce = true;
    contact.pathEvent = PathEvent::Bounce;
}

}
