/*
 * Checks the balance data in the content folder and the scoring rules separately. The first test
 * loads the real data and asks just that key settings are filled in, so retuning the scores does
 * not break it. The other two build a ZarnScoringConfig by hand, so that the expected results
 * follow from a few small numbers.
 */
#include "puzzle/config/GameData.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

TEST(GameData, ReadsTheGamesOwnNumbers)
{
    const GameData data = GameData::Load(CONTENT_FOLDER + "/balance");
    EXPECT_TRUE(HasAll(data.engineConfig.explodingMatchableIgnitionCondition, DisposeReasons::Matched | DisposeReasons::Damaged));
    EXPECT_FALSE(data.engineConfig.FireworkRocketConfig.weights.empty());
    EXPECT_FALSE(data.scoringConfig.combos.empty());
    EXPECT_FALSE(data.bonusConfig.GoalSpawnHeights.empty());
}

TEST(ZarnScoringConfig, PaysByWhatWasDestroyed)
{
    using enum TileObjectType;
    ZarnScoringConfig config;
    config.scorePerPoppedBubble = 1;
    config.scorePerExplosion = 2;
    config.scorePerBlockerHealth = 10;
    config.scorePerRescueGoal = 3;

    struct Case {
        TileObjectType type;
        int variant;
        int maxHealth;
        int score;
    };
    // Stone pays for its health, 4 * 10 = 40, but IceBubble2 pays 1 like a popped bubble despite
    // its health of 2. ConveyorPortal pays 2 * 10 as variant 0 and nothing as variant 1.
    const Case CASES[] = {{TNT, 0, 1, 2}, {RainbowBubble, 0, 0, 1}, {PortalColor2, 0, 5, 0}, {Goal, 0, 1, 3}, {ConveyorPortal, 1, 2, 0},
        {ConveyorPortal, 0, 2, 20}, {Stone, 0, 4, 40}, {IceBubble2, 0, 2, 1}, {FloatingCollectible, 0, 0, 1}};
    for (const Case& c : CASES)
        EXPECT_EQ(config.CalculateScoreForDestroyedObject(c.type, c.variant, c.maxHealth), c.score) << static_cast<int>(c.type);
}

TEST(ZarnScoringConfig, ShowsMorePointsLarger)
{
    ZarnScoringConfig config;
    config.scoreStyleMedium.scoreThreshold = 100;
    config.scoreStyleLarge.scoreThreshold = 500;
    EXPECT_EQ(&config.GetStyleForScore(99), &config.scoreStyleSmall);
    EXPECT_EQ(&config.GetStyleForScore(100), &config.scoreStyleMedium);
    // The limits differ: 100 already gets the medium style, while 500 has to be exceeded for the
    // large one.
    EXPECT_EQ(&config.GetStyleForScore(500), &config.scoreStyleMedium);
    EXPECT_EQ(&config.GetStyleForScore(501), &config.scoreStyleLarge);
}

}
}
