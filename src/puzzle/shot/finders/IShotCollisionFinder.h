#pragma once
#include "puzzle/shot/finders/ShotCollisionContact.h"
#include "puzzle/tiles/TileObjectType.h"

namespace zarn {

struct ShotLineSegment;

// Looks for what a shot meets on a straight stretch.
class IShotCollisionFinder {
public:
    virtual ~IShotCollisionFinder() = default;

    // Forgets the last shot.
    virtual void BeginShot() { }
    // Adds what it finds to the contacts.
    virtual void CalculateShotAlongSegment(TileObjectType bubbleType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts)
        = 0;
};

}
