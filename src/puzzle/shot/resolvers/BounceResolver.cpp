/*
 * Bends the stretch at a contact that throws the shot back, or ends it at the bottom edge, and
 * adds a point to the path either way. The flag wasBounce decides, not the event. A contact at or
 * beyond the end of the stretch is refused and changes nothing.
 */
#include "puzzle/shot/resolvers/BounceResolver.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"

namespace zarn {

bool BounceResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    // Measured before the origin moves: of a length of 10, a contact 4 ahead leaves 6.
    const float remaining = lineSegment.GetLengthFrom(contact.hitPosition);
    if (!contact.wasBounce || remaining <= 0)
        return false;
    lineSegment.origin = contact.hitPosition;
    if (IsAtBottom(contact)) {
        lineSegment.length = 0;
        path.AddPoint({.coord = contact.hitPosition, .normal = contact.normal, .pathEvent = PathEvent::ShotOutsideBounds});
        return true;
    }
    lineSegment.length = remaining;
    // GetShotEnd multiplies the direction by the length, so it has to stay at length 1.
    lineSegment.direction = GameMath::Reflect(lineSegment.direction, contact.normal).GetNormalized();
    path.AddPoint(contact.ToPathPoint(contact.pathEvent));
    return true;
}

bool BounceResolver::IsAtBottom(const ShotCollisionContact& contact) const
{
    // The touched point is compared, because hitPosition is the bubble's center and does not lie
    // on the edge.
    return contact.collider->GetType() == ColliderType::EdgeOfScreen
        && GameMath::AlmostEqual(contact.contactPos.y, m_gameCollision.GetClipRect().min.y);
}

bool BounceOnlyFromScreenEdgesResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    // Refused before the base class touches the stretch, so the shot flies on unbent.
    return !contact.tileObjectCollidedWith && !contact.tileObjectIndirectlyAffected && BounceResolver::ResolveContact(contact, lineSegment, path);
}

}
