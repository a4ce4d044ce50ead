#pragma once
#include "engine/core/Describe.h"
#include "foundation/definitions/BoosterPositioning.h"
#include "foundation/definitions/ExplosionPatternConfig.h"
#include <vector>

namespace zarn {

// What a character can do once it has grown to a certain level.
struct CharacterLevel {
    // Tokens that the next level costs.
    int UpgradeCost = 1;
    // How far the booster is charged when a level begins, in percent.
    int InitialCharge = 0;
    // The share of the collectibles gathered in a level that is added on top.
    float CollectibleMultiplier = 0;
    int ChargeThreshold = 25;
    int DamagePerShot = 1;
    int ShotCount = 1;
    ExplosionStyle explosionPattern = ExplosionStyle::radius_1_0;
    // For what flies beside the main shot.
    ExplosionStyle explosionPatternSecondary = ExplosionStyle::radius_1_0;
    int explosionRadius = 0;
    // How many bubbles a piercing shot goes through.
    int PenetrationDistance = 1;
    int EffectPercent = 0;
    // Where each throw of an opponent may land.
    std::vector<BoosterPositioning> GrobBoosterPositioning = {};
};
BOOST_DESCRIBE_STRUCT(CharacterLevel, (),
    (UpgradeCost, InitialCharge, CollectibleMultiplier, ChargeThreshold, DamagePerShot, ShotCount, explosionPattern, explosionPatternSecondary,
        explosionRadius, PenetrationDistance, EffectPercent, GrobBoosterPositioning))

}
