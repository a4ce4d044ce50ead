#pragma once
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"

namespace zarn {

// Whatever is hit stops the shot.
class HitResolver : public ICollisionContactResolver {
public:
    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;
};

}
