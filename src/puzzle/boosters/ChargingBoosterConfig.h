#pragma once
#include "engine/core/Describe.h"
#include "foundation/definitions/BoosterPositioning.h"
#include "foundation/definitions/ExplosionPatternConfig.h"
#include "puzzle/tiles/TileObjectType.h"
#include <vector>

namespace zarn {

struct CharacterLevel;

// What charges a booster.
enum class ChargingStyle {
    ChargingLogicOriginal = 0,
    ChargingLogicSpecialBubbles = 1,
    ChargingLogicColored = 2,
    ChargingLogicAmmunition = 3,
};
BOOST_DESCRIBE_ENUM(ChargingStyle, ChargingLogicOriginal, ChargingLogicSpecialBubbles, ChargingLogicColored, ChargingLogicAmmunition)

// A character's booster, as strong as the character has grown.
struct ChargingBoosterConfig {
    ChargingStyle chargingStyle = ChargingStyle::ChargingLogicOriginal;
    // In percent of the threshold.
    int InitialCharge = 0;
    int ChargeThreshold = 25;
    int BlastRadius = 0;
    int DamagePerShot = 1;
    int ShotCount = 1;
    zarn::ExplosionStyle ExplosionStyle = zarn::ExplosionStyle::none;
    zarn::ExplosionStyle ExplosionStyleSecondary = zarn::ExplosionStyle::none;
    int PenetrationDistance = 1;
    int EffectPercent = 0;
    std::vector<BoosterPositioning> GrobBoosterPositioning = {};
    // The types that a throw replaces, and those it takes when there are none.
    std::vector<TileObjectType> replacesPriority = {};
    std::vector<TileObjectType> replacesFallback = {};

    // Takes over what grows with the character.
    void SetBoosterStats(const CharacterLevel& level);
};
BOOST_DESCRIBE_STRUCT(ChargingBoosterConfig, (),
    (chargingStyle, InitialCharge, ChargeThreshold, BlastRadius, DamagePerShot, ShotCount, ExplosionStyle, ExplosionStyleSecondary,
        PenetrationDistance, EffectPercent, GrobBoosterPositioning, replacesPriority, replacesFallback))

}
