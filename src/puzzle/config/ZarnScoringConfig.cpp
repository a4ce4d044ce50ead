/*
 * Turns destroyed tiles into points, and points into a look. The overload for a tile takes type,
 * variant and maximum health from it and passes them on, so both overloads score alike.
 */
#include "puzzle/config/ZarnScoringConfig.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

int ZarnScoringConfig::CalculateScoreForDestroyedObject(const TileObject& t) const
{
    return CalculateScoreForDestroyedObject(t.GetTileObjectType(), t.GetVariant(), t.GetMaxHealth());
}

// The first rule that fits decides, so an explosive with health scores as an explosion.
int ZarnScoringConfig::CalculateScoreForDestroyedObject(TileObjectType type, int variant, int maxHealth) const
{
    const bool isBeltPiece = type == TileObjectType::ConveyorPortal && variant > 0;
    if (IsExplosive(type))
        return scorePerExplosion;
    if (IsBasicBubbleOrRainbowBubble(type))
        return scorePerPoppedBubble;
    if (IsPortalType(type) || isBeltPiece)
        return 0;
    if (type == TileObjectType::Goal)
        return scorePerRescueGoal;
    // Pays by maximum health, not by what was left: 3 health at 50 points give 150. Matchable ice
    // is excepted and scores as a popped bubble.
    if (maxHealth > 0 && !IsMatchableIce(type))
        return maxHealth * scorePerBlockerHealth;
    return scorePerPoppedBubble;
}

int ZarnScoringConfig::GetCloseToLevelEndMessageThreshold(LevelObjectiveType objectiveType) const
{
    // The first entry wins if an objective is listed twice.
    const auto found = std::ranges::find(closeToLevelEndMessageThresholds, objectiveType, &CloseToLevelEndMessageThreshold::objectiveType);
    return found == closeToLevelEndMessageThresholds.end() ? 0 : found->threshold;
}

const ScoreSpriteStyle& ZarnScoringConfig::GetStyleForScore(int score) const
{
    // Large begins above its threshold, medium at its own. With 100 for medium and 500 for large,
    // 99 is small, 100 and 500 are medium, 501 is large.
    if (score > scoreStyleLarge.scoreThreshold)
        return scoreStyleLarge;
    return score < scoreStyleMedium.scoreThreshold ? scoreStyleSmall : scoreStyleMedium;
}

}
