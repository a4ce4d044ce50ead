/*
 * Walks a shot from stretch to stretch: the finder lists the contacts on the present
 * ShotLineSegment, the resolvers write points to the path and change the segment, and the changed
 * segment is what the next search uses. The flight ends when the segment has no length, when
 * nothing comes of its contacts, or at a limit taken from MAX_BOUNCE_COUNT. The two forms of Fly
 * differ in how much of a contact list they use: the regular one takes its front, the continuous
 * one works through it in order.
 */
#include "puzzle/shot/ShotLogic.h"
#include "puzzle/shot/finders/IShotCollisionFinder.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"

namespace zarn {

using engine::Vec2;

ShotLogic::ShotLogic(IShotCollisionFinder& collisionFinder, std::vector<ICollisionContactResolver*> resolvers)
    : m_collisionFinder(collisionFinder)
    , m_resolvers(std::move(resolvers))
{
}

void ShotLogic::CalculateShot(TileObjectType bubbleType, Vec2 shotSource, Vec2 shotDirection, ShotPath& path)
{
    // The same finder and resolvers serve shot after shot, so each is told of the new one before
    // the first search.
    m_collisionFinder.BeginShot();
    for (ICollisionContactResolver* resolver : m_resolvers)
        resolver->BeginShot();
    ShotLineSegment lineSegment{.origin = shotSource, .direction = shotDirection.GetNormalized()};
    // ResolveContacts reads the last point of the path, so there has to be one before Fly runs.
    path.AddPoint({.coord = shotSource, .pathEvent = PathEvent::Start});
    const Vec2 end = Fly(bubbleType, lineSegment, path);
    path.AddPoint({.coord = end, .pathEvent = PathEvent::End});
}

const std::vector<ShotCollisionContact>& ShotLogic::FindCollisions(TileObjectType bubbleType, const ShotLineSegment& lineSegment)
{
    m_contacts.clear();
    m_collisionFinder.CalculateShotAlongSegment(bubbleType, lineSegment, m_contacts);
    return m_contacts;
}

Vec2 RegularShotLogic::Fly(TileObjectType bubbleType, ShotLineSegment& lineSegment, ShotPath& path)
{
    int reflections = 0;
    while (reflections <= MAX_BOUNCE_COUNT && lineSegment.length > 0) {
        const std::vector<ShotCollisionContact>& contacts = FindCollisions(bubbleType, lineSegment);
        if (contacts.empty())
            break;
        const ShotCollisionContact& nearest = contacts.front();
        const Vec2 origin = lineSegment.origin;
        bool wasHandled = false;
        // Each resolver is asked, even after another has handled the contact: |= still makes the
        // call where || would skip it.
        for (ICollisionContactResolver* resolver : GetResolvers())
            wasHandled |= resolver->ResolveContact(nearest, lineSegment, path);
        // Out of reach, and so is everything behind it.
        if (!wasHandled && lineSegment.origin == origin)
            break;
        if (nearest.wasBounce)
            reflections++;
    }
    return lineSegment.origin;
}

Vec2 ContinuousCollisionShotLogic::Fly(TileObjectType bubbleType, ShotLineSegment& lineSegment, ShotPath& path)
{
    for (int cycle = 0; lineSegment.length > 0; cycle++) {
        // Ten rounds are used up while the shot still has force, so it ends where the last round
        // left it. A shot that meets nothing more ends at the far end of its stretch instead.
        if (cycle == MAX_BOUNCE_COUNT)
            return lineSegment.origin;
        if (!ResolveContacts(FindCollisions(bubbleType, lineSegment), lineSegment, path))
            break;
    }
    return lineSegment.GetShotEnd();
}

bool ContinuousCollisionShotLogic::ResolveContacts(const std::vector<ShotCollisionContact>& contacts, ShotLineSegment& lineSegment, ShotPath& path)
{
    bool wasAnyHandled = false;
    for (const ShotCollisionContact& contact : contacts) {
        for (ICollisionContactResolver* resolver : GetResolvers()) {
            if (!resolver->ResolveContact(contact, lineSegment, path))
                continue;
            wasAnyHandled = true;
            // What lies further ahead on the old way no longer matters.
            const PathEvent event = path.GetPathPoints().back().pathEvent;
            // True makes Fly look at the segment again: with length left it searches the new
            // stretch, without any it stops.
            if (lineSegment.length <= 0 || event == PathEvent::Bounce || event == PathEvent::ExitPortal)
                return true;
        }
        // Without force a shot no longer turns, nor does it fly past what would turn it.
        if (lineSegment.length <= 0 && (contact.pathEvent == PathEvent::Bounce || contact.pathEvent == PathEvent::EnterPortal))
            return true;
    }
    return wasAnyHandled;
}

}
