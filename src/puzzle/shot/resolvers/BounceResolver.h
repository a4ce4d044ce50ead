#pragma once
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"

namespace zarn {

class GameCollision;

// Throws the shot back, or lets it go when it reaches the bottom of the play area.
class BounceResolver : public ICollisionContactResolver {
public:
    explicit BounceResolver(const GameCollision& gameCollision)
        : m_gameCollision(gameCollision)
    {
    }

    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;

private:
    bool IsAtBottom(const ShotCollisionContact& contact) const;

    const GameCollision& m_gameCollision;
};

// For shots that fly through rubber, bands and beams.
class BounceOnlyFromScreenEdgesResolver : public BounceResolver {
public:
    using BounceResolver::BounceResolver;

    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;
};

}
