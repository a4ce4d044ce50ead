/*
 * Holds the tunable numbers of the puzzle rules as plain structs with defaults. The
 * BOOST_DESCRIBE_STRUCT lists make the members known by name to code that goes through them. A new
 * member has to be added to its list too, as the compiler does not complain about one that is left
 * out.
 */
#pragma once
#include "engine/core/Describe.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/ExplosionPatternConfig.h"
#include "puzzle/tiles/DisposeReasons.h"
#include "puzzle/tiles/TileObjectType.h"
#include <vector>

namespace zarn {

// What a firework rocket prefers to fly to.
struct TargetWeight {
    TileObjectClass type = TileObjectClass::None;
    int weight = 0;
};
BOOST_DESCRIBE_STRUCT(TargetWeight, (), (type, weight))

struct FireworkRocketConfig {
    int explosionDamage = 1;
    ExplosionStyle explosionPattern = ExplosionStyle::none;
    int health = 1;
    // Empty by default, so every preference has to come from the data.
    std::vector<TargetWeight> weights = {};
};
BOOST_DESCRIBE_STRUCT(FireworkRocketConfig, (), (explosionDamage, explosionPattern, health, weights))

// The numbers behind the rules: how tough the tiles are, how explosives go off, how far one can aim.
struct EngineConfig {
    int GlassHealth = 2;
    int WoodHealth = 3;
    int StoneHealth = 4;
    // 0 by default, unlike the other healths here.
    int PortalHealth = 0;
    int LaserGateHealth = 2;
    int RubberWireHealth = 1;
    int RotatingWheelHealth = 2;
    int MovingEnemyHealth = 2;
    int ConveyorPortalHealth = 2;
    int MatchExplodingBubbleHealth = 1;

    // Damage and reach are set for each explosive on its own. The two blasts have a damage but no
    // radius here.
    int TntDamage = 1;
    int TntRadius = 1;
    int HorizontalBlastDamage = 1;
    int VerticalBlastDamage = 1;
    int ColorBombRadius = 1;
    int ColorBombDamage = 1;
    // Takes an enumerator of ExplosionStyle, unlike TntRadius and ColorBombRadius, which are plain
    // numbers.
    ExplosionStyle MatchExplodingBubbleRadius = ExplosionStyle::radius_1_5;
    int MatchExplodingBubbleDamage = 1;

    // What sets the explosives off.
    DisposeReasons tntExplosionIgnitionCondition = DisposeReasons::None;
    DisposeReasons horizontalExplosionIgnitionCondition = DisposeReasons::None;
    DisposeReasons verticalExplosionIgnitionCondition = DisposeReasons::None;
    DisposeReasons explodingMatchableIgnitionCondition = DisposeReasons::None;
    DisposeReasons explodingEnemyIgnitionCondition = DisposeReasons::None;
    DisposeReasons fireworkIgnitionCondition = DisposeReasons::None;
    DisposeReasons grobExplosiveIgnitionCondition = DisposeReasons::None;
    // How a bonus bubble has to go to pay out.
    DisposeReasons turnBonusCondition = DisposeReasons::None;
    // Kept apart from turnBonusCondition, so that the two kinds of bonus can ask for different
    // ways to go.
    DisposeReasons boosterChargeBonusCondition = DisposeReasons::None;
    // Turns that a bonus bubble brings.
    int TurnBonusBubble = 5;
    // Shots collect things from further away than they hit them.
    float FloatingCollectibleCollectRadiusMultiplier = 1.5F;

    // In degrees from straight up.
    float maxShotAngle = 75;
    // A triple shot has a limit of its own, by default the wider one: 80 degrees against 75.
    float maxTripleShotAngle = 80;
    float tripleShotSpreadAngle = 20;
    float borumShotExtraWidth = 0.5F;
    // Whose shots Navra can borrow.
    std::vector<CharacterType> navraBoosterShotTypes;

    int InfiniteLevelBaseTurns = 25;
    int EasySegmentsCount = 30;
    int MediumSegmentsCount = 30;
    int HardSegmentsCount = 30;

    // As factors, 1 leaves a size as it is and 0.5 halves it.
    float HexColliderSizeMultiplier = 1;
    float SphereCastWidthMultiplier = 0.5F;
    // The member has the same name as its type. The type needs the zarn:: in front, since an
    // unqualified name would change its meaning within the struct, which compilers may reject.
    zarn::FireworkRocketConfig FireworkRocketConfig;
};
// Spelled exactly like the members, which mix two styles: TntDamage, but
// tntExplosionIgnitionCondition. Renaming a member also changes the name under which the
// description knows it.
BOOST_DESCRIBE_STRUCT(EngineConfig, (),
    (GlassHealth, WoodHealth, StoneHealth, PortalHealth, LaserGateHealth, RubberWireHealth, RotatingWheelHealth, MovingEnemyHealth,
        ConveyorPortalHealth, MatchExplodingBubbleHealth, TntDamage, TntRadius, HorizontalBlastDamage, VerticalBlastDamage, ColorBombRadius,
        ColorBombDamage, MatchExplodingBubbleRadius, MatchExplodingBubbleDamage, tntExplosionIgnitionCondition, horizontalExplosionIgnitionCondition,
        verticalExplosionIgnitionCondition, explodingMatchableIgnitionCondition, explodingEnemyIgnitionCondition, fireworkIgnitionCondition,
        grobExplosiveIgnitionCondition, turnBonusCondition, boosterChargeBonusCondition, TurnBonusBubble, FloatingCollectibleCollectRadiusMultiplier,
        maxShotAngle, maxTripleShotAngle, tripleShotSpreadAngle, borumShotExtraWidth, navraBoosterShotTypes, InfiniteLevelBaseTurns,
        EasySegmentsCount, MediumSegmentsCount, HardSegmentsCount, HexColliderSizeMultiplier, SphereCastWidthMultiplier, FireworkRocketConfig))

}
