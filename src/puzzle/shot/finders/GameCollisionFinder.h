#pragma once
#include "puzzle/shot/finders/IShotCollisionFinder.h"

namespace zarn {

class GameCollision;
struct CollisionHit;

// A finder that asks the colliders. Walls, bands and beams throw a shot back; portals let it in, it picks up collectibles, and everything
// else it hits.
class GameCollisionFinder : public IShotCollisionFinder {
public:
    // The radius is that of a flying bubble.
    GameCollisionFinder(GameCollision& gameCollision, float radius)
        : m_gameCollision(gameCollision)
        , m_radius(radius)
    {
    }

protected:
    static ShotCollisionContact GetContact(const CollisionHit& hit);

    GameCollision& m_gameCollision;
    float m_radius;
};

}
