#pragma once
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"
#include <vector>

namespace zarn {

class TileObject;

// The first things that a shot bounces off, rubber aside, explode. The bounce itself is left to others.
class DealDamageToExtraBounces : public ICollisionContactResolver {
public:
    explicit DealDamageToExtraBounces(std::size_t maxExtraCollisions)
        : m_maxExtraCollisions(maxExtraCollisions)
    {
    }

    void BeginShot() override { m_damaged.clear(); }
    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;

private:
    std::size_t m_maxExtraCollisions;
    std::vector<const TileObject*> m_damaged;
};

}
