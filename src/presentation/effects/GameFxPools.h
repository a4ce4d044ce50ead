#pragma once
#include "engine/ui/Image.h"
#include "presentation/effects/ScoreSprite.h"
#include "ui/scene/SceneObjectPool.h"

namespace zarn {

enum class AnimatedlyGainableType;

// The small things that a turn needs in great number: lights that fly to the counters, and points that rise from the grid.
class GameFxPools {
public:
    // What waits, and what was never given another parent, stands below the parent.
    GameFxPools(engine::Container& services, engine::SceneObject& parent);

    // A light in the color of what is gained.
    engine::SceneObject& SpawnCollectEffect(AnimatedlyGainableType type);
    void DespawnCollectEffect(engine::SceneObject& effect, AnimatedlyGainableType type);

    // At a place in the world. None when there are no points. It goes back by itself.
    ScoreSprite* SpawnScoreSprite(int score, engine::Vec2 position);
    void DespawnScoreSprite(ScoreSprite& sprite) { m_scoreSpritePool.Despawn(sprite); }

private:
    using CollectEffectPool = SceneObjectPool<engine::Image>;

    CollectEffectPool& GetCollectEffectPool(AnimatedlyGainableType type);

    CollectEffectPool m_chargeCollectRedPool;
    CollectEffectPool m_chargeCollectGreenPool;
    CollectEffectPool m_chargeCollectWhitePool;
    ScoreSpritePool m_scoreSpritePool;
    const ZarnScoringConfig& m_scoringConfig;
};

}
