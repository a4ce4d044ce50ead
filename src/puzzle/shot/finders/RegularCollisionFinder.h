#pragma once
#include "puzzle/shot/finders/GameCollisionFinder.h"

namespace zarn {

// Finds only the nearest contact. The first things that would stop the shot may throw it back instead.
class RegularCollisionFinder : public GameCollisionFinder {
public:
    RegularCollisionFinder(GameCollision& gameCollision, float radius, int extraBounces = 0)
        : GameCollisionFinder(gameCollision, radius)
        , m_extraBounces(extraBounces)
    {
    }

    void BeginShot() override { m_bouncesFromAnythingLeft = m_extraBounces; }
    void CalculateShotAlongSegment(
        TileObjectType bubbleType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts) override;

private:
    int m_extraBounces;
    int m_bouncesFromAnythingLeft = 0;
};

}
