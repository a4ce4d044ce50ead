/*
 * Copies the values that depend on a character's level into a booster's configuration.
 */
#include "puzzle/boosters/ChargingBoosterConfig.h"
#include "foundation/definitions/CharacterLevel.h"

namespace zarn {

// The charging style and both replacement lists stay as they are. A booster copies its
// configuration when constructed, so later calls do not reach it.
void ChargingBoosterConfig::SetBoosterStats(const CharacterLevel& level)
{
    InitialCharge = level.InitialCharge;
    ChargeThreshold = level.ChargeThreshold;
    DamagePerShot = level.DamagePerShot;
    ExplosionStyle = level.explosionPattern;
    ExplosionStyleSecondary = level.explosionPatternSecondary;
    PenetrationDistance = level.PenetrationDistance;
    BlastRadius = level.explosionRadius;
    ShotCount = level.ShotCount;
    EffectPercent = level.EffectPercent;
    GrobBoosterPositioning = level.GrobBoosterPositioning;
}

}
