#include "puzzle/shot/resolvers/PassThroughContactResolver.h"
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include <algorithm>

namespace zarn {

bool PassThroughContactResolver::ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path)
{
    if (contact.pathEvent != PathEvent::Hit || std::ranges::find(m_passed, contact.collider) != m_passed.end())
        return false;
    const std::optional<float> remaining = ProcessPassThroughStep(contact, lineSegment);
    if (!remaining)
        return false;
    m_passed.push_back(contact.collider);
    lineSegment.origin = contact.hitPosition;
    lineSegment.length = *remaining;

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
    if (!HasPassedAnything())
        return std::min(m_distanceAfterHit, lineSegment.length);
    const float remaining = lineSegment.GetLengthFrom(contact.hitPosition);
    return remaining > 0 ? std::optional(remaining) : std::nullopt;
}

void PassThroughContactsByHitAmountResolver::BeginShot()
{
    PassThroughContactResolver::BeginShot();
    m_hitCount = 0;
}

std::optional<float> PassThroughContactsByHitAmountResolver::ProcessPassThroughStep(
    const ShotCollisionContact& contact, const ShotLineSegment& lineSegment)
{
    const float remaining = lineSegment.GetLengthFrom(contact.hitPosition);
    if (m_hitCount >= m_amount || remaining <= 0)
        return std::nullopt;
    if (contact.tileObjectCollidedWith)
        m_hitCount++;
    return m_hitCount == m_amount ? 0 : remaining;
}

}
