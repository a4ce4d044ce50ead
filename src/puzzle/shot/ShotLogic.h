#pragma once
#include "puzzle/shot/finders/ShotCollisionContact.h"

namespace zarn {

class ICollisionContactResolver;
class IShotCollisionFinder;
struct ShotLineSegment;

// Follows one bubble from the catapult to its end: a finder tells what it meets on each straight stretch, and the resolvers, asked in
// their order, what comes of it.
class ShotLogic {
public:
    // They last as long as the logic, and may serve others too.
    ShotLogic(IShotCollisionFinder& collisionFinder, std::vector<ICollisionContactResolver*> resolvers);
    virtual ~ShotLogic() = default;

    // Appends to the path.
    void CalculateShot(TileObjectType bubbleType, engine::Vec2 shotSource, engine::Vec2 shotDirection, ShotPath& path);

protected:
    // No shot turns more often.
    static constexpr int MAX_BOUNCE_COUNT = 10;

    // Writes down all that happens, and tells where the shot ends.
    virtual engine::Vec2 Fly(TileObjectType bubbleType, ShotLineSegment& lineSegment, ShotPath& path) = 0;

    // The list is used again by the next call.
    const std::vector<ShotCollisionContact>& FindCollisions(TileObjectType bubbleType, const ShotLineSegment& lineSegment);
    const std::vector<ICollisionContactResolver*>& GetResolvers() const { return m_resolvers; }

private:
    IShotCollisionFinder& m_collisionFinder;
    std::vector<ICollisionContactResolver*> m_resolvers;
    std::vector<ShotCollisionContact> m_contacts;
};

// For bubbles that deal with one thing after the other and stop at the first that they hit.
class RegularShotLogic : public ShotLogic {
public:
    using ShotLogic::ShotLogic;

protected:
    engine::Vec2 Fly(TileObjectType bubbleType, ShotLineSegment& lineSegment, ShotPath& path) override;
};

// For shots that fly through things: all contacts of a stretch count, up to the point where the shot turns.
class ContinuousCollisionShotLogic : public ShotLogic {
public:
    using ShotLogic::ShotLogic;

protected:
    engine::Vec2 Fly(TileObjectType bubbleType, ShotLineSegment& lineSegment, ShotPath& path) override;

private:
    // False when nothing came of any contact.
    bool ResolveContacts(const std::vector<ShotCollisionContact>& contacts, ShotLineSegment& lineSegment, ShotPath& path);
};

}
