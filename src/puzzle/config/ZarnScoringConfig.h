/*
 * Holds the point values, thresholds and styles of scoring, with methods for the answers that take
 * more than reading a field. The small structs are the entries of its lists and the looks of its
 * scores. They are described member by member, so that code can go through them by name.
 */
#pragma once
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/tiles/TileObjectType.h"
#include <cstdint>
#include <vector>

namespace zarn {

class TileObject;

// Given once for a turn that removed at least so many.
struct BonusThreshold {
    int threshold = 0;
    int bonus = 0;
};
BOOST_DESCRIBE_STRUCT(BonusThreshold, (), (threshold, bonus))

enum class ComboTextEffectTier { None = 0, Tier1 = 1, Tier2 = 2, Tier3 = 3, Tier4 = 4, Tier5 = 5 };
BOOST_DESCRIBE_ENUM(ComboTextEffectTier, None, Tier1, Tier2, Tier3, Tier4, Tier5)

enum class ComboCharacterAnimation { None = 0, GoodCombo = 1, GreatCombo = 2 };
BOOST_DESCRIBE_ENUM(ComboCharacterAnimation, None, GoodCombo, GreatCombo)

// How a turn worth so many points is celebrated.
struct Combo {
    // The defaults celebrate nothing, neither with text nor with an animation.
    ComboTextEffectTier textEffectTier = ComboTextEffectTier::None;
    ComboCharacterAnimation characterAnimation = ComboCharacterAnimation::None;
    int scoreThreshold = 0;
};
BOOST_DESCRIBE_STRUCT(Combo, (), (textEffectTier, characterAnimation, scoreThreshold))

// The player hears that the end is near when no more than this is missing.
struct CloseToLevelEndMessageThreshold {
    LevelObjectiveType objectiveType = LevelObjectiveType::None;
    // 0 gives the same answer as having no entry for the objective.
    int threshold = 0;
};
BOOST_DESCRIBE_STRUCT(CloseToLevelEndMessageThreshold, (), (objectiveType, threshold))

struct ScoreColor {
    // Opaque white unless set.
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;
};
BOOST_DESCRIBE_STRUCT(ScoreColor, (), (r, g, b, a))

// The look of the points that rise from the grid.
struct ScoreSpriteStyle {
    // GetStyleForScore compares with the thresholds of the medium and the large style, but does
    // not look at that of the small one.
    int scoreThreshold = 0;
    ScoreColor color;
    float scale = 1;
};
BOOST_DESCRIBE_STRUCT(ScoreSpriteStyle, (), (scoreThreshold, color, scale))

struct ZarnScoringConfig {
    // The lists start empty: without data there are no bonuses, combos or message thresholds.
    std::vector<BonusThreshold> matchBonuses;
    std::vector<BonusThreshold> dropBonuses;
    std::vector<Combo> combos;
    std::vector<CloseToLevelEndMessageThreshold> closeToLevelEndMessageThresholds;
    int bonusPerRemainingTurn = 500;
    int scorePerPortalActivation = 50;
    int scorePerBounce = 50;
    // Also what a destroyed object brings when no other rule fits it.
    int scorePerPoppedBubble = 50;
    int scorePerDroppedBubble = 50;
    int scorePerExplosion = 100;
    // For each point of maximum health, so 4 health bring 200 by default.
    int scorePerBlockerHealth = 50;
    int scorePerRescueGoal = 100;
    // All three thresholds start at 0, so without data a positive score gets the large style and a
    // score of 0 the medium one.
    ScoreSpriteStyle scoreStyleSmall;
    ScoreSpriteStyle scoreStyleMedium;
    ScoreSpriteStyle scoreStyleLarge;

    int CalculateScoreForDestroyedObject(const TileObject& t) const;
    int CalculateScoreForDestroyedObject(TileObjectType type, int variant, int maxHealth) const;
    // 0 for an objective without a message.
    int GetCloseToLevelEndMessageThreshold(LevelObjectiveType objectiveType) const;
    // The reference points into this configuration and must not outlive it.
    const ScoreSpriteStyle& GetStyleForScore(int score) const;
};
BOOST_DESCRIBE_STRUCT(ZarnScoringConfig, (),
    (matchBonuses, dropBonuses, combos, closeToLevelEndMessageThresholds, bonusPerRemainingTurn, scorePerPortalActivation, scorePerBounce,
        scorePerPoppedBubble, scorePerDroppedBubble, scorePerExplosion, scorePerBlockerHealth, scorePerRescueGoal, scoreStyleSmall, scoreStyleMedium,
        scoreStyleLarge))

}
