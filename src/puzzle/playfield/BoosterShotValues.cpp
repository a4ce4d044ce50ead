/*
 * Chooses between the values of the two boosters by the type of the shot or the modifier of the
 * bubble, and has ExplosionPattern turn the chosen style into cells.
 */
#include "puzzle/playfield/BoosterShotValues.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

int BoosterShotValues::GetExplosionDamage(TileObjectType shotType) const
{
    // Whatever is not a Tirlo booster gets the second damage.
    return IsTirloBooster(shotType) ? booster1ExplosionDamage : booster2ExplosionDamage;
}

ExplosionStyle BoosterShotValues::GetExplosionStyle(TileObjectType shotType) const
{
    // These two are tested first; all other types use a style of the first booster.
    if (shotType == TileObjectType::BrukkBooster || shotType == TileObjectType::WistroBooster)
        return booster2ExplosionStyle;
    return IsSecondaryType(shotType) ? booster1ExplosionStyleSecondary : booster1ExplosionStyle;
}

std::vector<IntVec2> BoosterShotValues::GetExplosionPattern(IntVec2 center, TileObjectType shotType) const
{
    return ExplosionPattern::GetPattern(center, GetExplosionStyle(shotType));
}

std::vector<IntVec2> BoosterShotValues::GetExplosionPattern(IntVec2 center, Modifiers modifier) const
{
    return ExplosionPattern::GetPattern(center, modifier == Modifiers::KaldoBooster ? booster2KaldoGrobExplosionStyle : ExplosionStyle::oneTile);
}

}
