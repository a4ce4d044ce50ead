/*
 * Keeps four pools built from the config's templates: three for the collect effects, chosen by
 * type, and one for the score sprites. The constructor prepares them all in advance. Whoever
 * spawns a collect effect gives it back with the type it was spawned for, while a score sprite
 * learns its pool and returns there by itself.
 */
#include "presentation/effects/GameFxPools.h"
#include "engine/scene/Container.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "presentation/effects/GameFxConfig.h"
#include "puzzle/config/GameData.h"

using namespace engine;

namespace zarn {

// The scoring config is kept by reference, so the game data has to outlive the pools.
GameFxPools::GameFxPools(Container& services, SceneObject& parent)
    : m_chargeCollectRedPool(services.Get<Templates>(), services.Get<GameFxConfig>().chargeCollectEffect, parent, "Pool_ChargeRed")
    , m_chargeCollectGreenPool(services.Get<Templates>(), services.Get<GameFxConfig>().chargeCollectEffectGreen, parent, "Pool_ChargeGreen")
    , m_chargeCollectWhitePool(services.Get<Templates>(), services.Get<GameFxConfig>().chargeCollectEffectWhite, parent, "Pool_ChargeWhite")
    , m_scoreSpritePool(services.Get<Templates>(), services.Get<GameFxConfig>().inLevelScoreSprite, parent, "Pool_ScoreSprite")
    , m_scoringConfig(services.Get<GameData>().scoringConfig)
{
    for (CollectEffectPool* pool : {&m_chargeCollectRedPool, &m_chargeCollectGreenPool, &m_chargeCollectWhitePool})
        pool->Prepare(4);
    m_scoreSpritePool.Prepare(10);
}

GameFxPools::CollectEffectPool& GameFxPools::GetCollectEffectPool(AnimatedlyGainableType type)
{
    if (type == AnimatedlyGainableType::TirloBooster)
        return m_chargeCollectRedPool;
    // Whatever is neither of the two boosters shares the white pool.
    return type == AnimatedlyGainableType::GrobBooster ? m_chargeCollectGreenPool : m_chargeCollectWhitePool;
}

SceneObject& GameFxPools::SpawnCollectEffect(AnimatedlyGainableType type) { return GetCollectEffectPool(type).Spawn().GetObject(); }

void GameFxPools::DespawnCollectEffect(SceneObject& effect, AnimatedlyGainableType type)
{
    // The pool takes images, so one is fetched from the object. Another type than at the spawn
    // would put it into the wrong color's pool.
    GetCollectEffectPool(type).Despawn(effect.Get<Image>(""));
}

ScoreSprite* GameFxPools::SpawnScoreSprite(int score, Vec2 position)
{
    // Callers have to expect null for a score of 0 or less.
    if (score <= 0)
        return nullptr;
    ScoreSprite& sprite = m_scoreSpritePool.Spawn();
    // Without its pool the sprite would start over after its time instead of going back.
    sprite.SetPool(&m_scoreSpritePool);
    sprite.SetScore(score, m_scoringConfig.GetStyleForScore(score));
    sprite.GetObject().SetWorldPosition(position);
    return &sprite;
}

}
