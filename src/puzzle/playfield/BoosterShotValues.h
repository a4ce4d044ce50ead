#pragma once
#include "foundation/IntVec2.h"
#include "foundation/definitions/ExplosionPatternConfig.h"
#include "puzzle/tiles/Modifiers.h"
#include "puzzle/tiles/TileObjectType.h"
#include <vector>

namespace zarn {

// How strong the boosters of the running level are. The boosters write it, from the levels of their characters; explosions, paths
// and previews read it.
struct BoosterShotValues {
    // What the Tirlo on the left shoots.
    // For whoever shows it; what the shot hits is up to its style.
    int booster1ExplosionRadius = 1;
    int booster1ExplosionDamage = 1;
    // How far, or through how many things, a piercing shot goes.
    int booster1PenetrationDistance = 1;
    ExplosionStyle booster1ExplosionStyle = ExplosionStyle::none;
    ExplosionStyle booster1ExplosionStyleSecondary = ExplosionStyle::none;

    // What the Grob on the right throws.
    int booster2ExplosionRadius = 1;
    int booster2ExplosionDamage = 1;
    ExplosionStyle booster2ExplosionStyle = ExplosionStyle::none;
    // Around a bubble that the Grob has boosted.
    ExplosionStyle booster2KaldoGrobExplosionStyle = ExplosionStyle::none;
    // How much of the Tirlo's charge a thrown bubble brings, in percent.
    int rightCharEffectPercent = 0;

    // Of the bubble that waits on the catapult.
    Modifiers activeModifier = Modifiers::None;

    int GetExplosionDamage(TileObjectType shotType) const;
    ExplosionStyle GetExplosionStyle(TileObjectType shotType) const;
    // The cells around the center that a shot of that type hits.
    std::vector<IntVec2> GetExplosionPattern(IntVec2 center, TileObjectType shotType) const;
    // Those that a bubble hits when it lands: only its own without a modifier that explodes.
    std::vector<IntVec2> GetExplosionPattern(IntVec2 center, Modifiers modifier) const;
};

}
