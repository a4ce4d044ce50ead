/*
 * Casts a stretch against the colliders and turns what it meets into contacts, nearest first.
 * FindHits fills m_hits in order of distance; DefinePathEvent then settles each event by the hits
 * counted so far, so that order matters. The count runs on from stretch to stretch until BeginShot
 * clears it.
 */
#include "puzzle/shot/finders/ContinuousCollisionFinder.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

bool IsMetByTheBubbleItself(const CollisionHit& hit)
{
    return hit.collidee->GetType() == ColliderType::EdgeOfScreen || (hit.tileObjectHit && IsPortalType(hit.tileObjectHit->GetTileObjectType()));
}

}

void ContinuousCollisionFinder::CalculateShotAlongSegment(
    TileObjectType bubbleType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts)
{
    FindHits(bubbleType, lineSegment);
    for (const CollisionHit& hit : m_hits) {
        ShotCollisionContact& contact = contacts.emplace_back(GetContact(hit));
        // With a limit of 1, a collectible ahead of the first hit is picked up, while one behind
        // it becomes a Hit and is counted too.
        contact.pathEvent = DefinePathEvent(contact);
        if (contact.pathEvent == PathEvent::Hit)
            m_hitCount++;
    }
}

void ContinuousCollisionFinder::FindHits(TileObjectType bubbleType, const ShotLineSegment& lineSegment)
{
    // A wide shot begins further back, so that it also finds what it touches already.
    const float extraWidth = m_style.extraCollisionWidth;
    const float runUp = 2 * extraWidth;
    const engine::Vec2 castStart = lineSegment.origin - lineSegment.direction * runUp;
    const engine::Vec2 end = lineSegment.GetShotEnd();
    m_hits.clear();
    for (CollisionHit hit : m_gameCollision.FindCollisions(bubbleType, castStart, end, m_radius + extraWidth)) {
        hit.distance -= runUp;
        // Sides and portals that the wide cast found must also be met with the bubble's own radius
        // from the true origin, or they are dropped.
        if (extraWidth > 0 && IsMetByTheBubbleItself(hit) && !hit.collidee->Collide(lineSegment.origin, end, m_radius, hit))
            continue;
        // With an extra width of 0.5 the cast starts 1 further back: a hit at 0.6 comes to -0.4
        // and is moved onto the origin.
        if (hit.distance < 0) {
            hit.distance = 0;
            hit.hitPos = lineSegment.origin;
        }
        m_hits.insert(std::ranges::upper_bound(m_hits, hit.distance, {}, &CollisionHit::distance), hit);
    }
}

PathEvent ContinuousCollisionFinder::DefinePathEvent(const ShotCollisionContact& contact) const
{
    // Only the event changes. The contact's wasBounce stays true, and BounceResolver goes by that.
    if (contact.wasBounce && m_style.treatBouncyElementsAsHits && contact.collider->GetType() == ColliderType::Segment)
        return PathEvent::Hit;
    if (contact.pathEvent == PathEvent::CollectItem && m_hitCount >= m_maxHitsBeforeCollecting)
        return PathEvent::Hit;
    return contact.pathEvent;
}

}
