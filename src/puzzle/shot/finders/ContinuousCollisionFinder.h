#pragma once
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/shot/finders/GameCollisionFinder.h"

namespace zarn {

// Finds everything along the way, for shots that fly through things.
class ContinuousCollisionFinder : public GameCollisionFinder {
public:
    struct Style {
        // Rubber, bands and beams are hit like everything else. Only the sides of the play area still throw the shot back.
        bool treatBouncyElementsAsHits = false;
        // Reaches further than the bubble does. For sides and portals it stays as small as any other.
        float extraCollisionWidth = 0;
    };

    ContinuousCollisionFinder(GameCollision& gameCollision, float radius, const Style& style)
        : GameCollisionFinder(gameCollision, radius)
        , m_style(style)
    {
    }

    // Once the shot has hit so many things, it hits collectibles too instead of picking them up.
    void SetHitCountAfterWhichToTreatCollectiblesAsHits(int count) { m_maxHitsBeforeCollecting = count; }

    void BeginShot() override { m_hitCount = 0; }
    void CalculateShotAlongSegment(
        TileObjectType bubbleType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts) override;

private:
    void FindHits(TileObjectType bubbleType, const ShotLineSegment& lineSegment);
    PathEvent DefinePathEvent(const ShotCollisionContact& contact) const;

    Style m_style;
    int m_maxHitsBeforeCollecting = 1;
    int m_hitCount = 0;
    std::vector<CollisionHit> m_hits;
};

}
