/*
 * Lets a shot fly through its hits for as long as ProcessPassThroughStep of the subclass grants it
 * length. None refuses the contact and leaves the stretch alone; otherwise the stretch starts anew
 * at the contact, and a collider met for the first time adds a path point. What was passed and
 * counted feeds back into the next step, so BeginShot has to clear it before each shot.
 */
#include "puzzle/shot/resolvers/PassThroughContactResolver.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include <algorithm>

namespace zarn {

void PassThroughContactResolver::BeginShot()
{
    m_passed.clear();
    m_hitCount = 0;
}

bool PassThroughContactResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    if (contact.pathEvent != PathEvent::Hit)
        return false;
    // Asked before the contact is recorded, so HasPassedAnything is still false at the first hit.
    const std::optional<float> remaining = ProcessPassThroughStep(contact, lineSegment);
    if (!remaining)
        return false;
    lineSegment.origin = contact.hitPosition;
    lineSegment.length = *remaining;
    // What a shot meets again when it comes back takes of its force, but suffers nothing more.
    if (std::ranges::find(m_passed, contact.collider) != m_passed.end())
        return false;
    m_passed.push_back(contact.collider);
    if (contact.tileObjectCollidedWith)
        m_hitCount++;

    // With neither object set, the direct event is used and the point carries a null object.
    const bool isIndirect = !contact.tileObjectCollidedWith && contact.tileObjectIndirectlyAffected;
    path.AddPoint({.coord = contact.hitPosition,
        .normal = contact.normal,
        .pathEvent = isIndirect ? m_inDirectHitResultPathEvent : m_hitResultPathEvent,
        .collisionObject = isIndirect ? contact.tileObjectIndirectlyAffected : contact.tileObjectCollidedWith});
    return true;
}

std::optional<float> PassThroughContactsByDistanceResolver::ProcessPassThroughStep(
    const ShotCollisionContact& contact, const ShotLineSegment& lineSegment)
{
    // With a distance of 3, the first hit sets the length to 3, a second one 2 further on leaves
    // 1, and one 1.5 beyond that is refused.
    if (!HasPassedAnything())
        return std::min(m_distanceAfterHit, lineSegment.length);
    const float remaining = lineSegment.GetLengthFrom(contact.hitPosition);
    return remaining > 0 ? std::optional(remaining) : std::nullopt;
}

std::optional<float> PassThroughContactsByHitAmountResolver::ProcessPassThroughStep(
    const ShotCollisionContact& contact, const ShotLineSegment& lineSegment)
{
    if (GetHitCount() >= m_amount)
        return std::nullopt;
    // With an amount of 2, the first object leaves the rest of the length, the second sets it to
    // 0, and after that every contact is refused.
    const bool isLast = contact.tileObjectCollidedWith && GetHitCount() + 1 == m_amount;
    return isLast ? 0 : std::max(lineSegment.GetLengthFrom(contact.hitPosition), 0.0F);
}

}
