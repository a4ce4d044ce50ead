/*
 * Declares the resolver that remembers what a shot has collected; without BeginShot, the last
 * shot's objects would still count as taken.
 */
#pragma once
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"
#include <vector>

namespace zarn {

class TileObject;

// The shot picks up collectibles and flies on.
class CollectResolver : public ICollisionContactResolver {
public:
    void BeginShot() override { m_collected.clear(); }
    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;

private:
    std::vector<const TileObject*> m_collected;
};

}
