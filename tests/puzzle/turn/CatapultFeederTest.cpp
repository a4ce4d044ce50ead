/*
 * Checks which bubble the feeder hands to the catapult next. The sequence of the level goes first,
 * then a random color that can be matched and is not to be avoided, and last any color in the
 * whole grid. The matchable colors are set beforehand, while the grid counts and the two colors to
 * avoid come with each call.
 */
#include "puzzle/turn/CatapultFeeder.h"
#include "foundation/GameRandom.h"
#include <gmock/gmock.h>
#include <set>

namespace zarn {
namespace {

using enum TileObjectType;
using testing::UnorderedElementsAre;

constexpr CatapultFeeder::ColorCounts ALL{3, 3, 3, 3, 3, 3};

TEST(CatapultFeeder, FeedsTheLevelsSequenceFirst)
{
    GameRandom random(1);
    CatapultFeeder feeder(random);
    feeder.EnqueueBubbles({BubbleColor3, BubbleColor3, BubbleColor5});
    // Neither the matchable colors nor the two to avoid touch the sequence. Only the fourth bubble
    // is drawn, and color 1 is all that is left for it.
    feeder.SetMatchableColors({1, 0, 0, 0, 0, 0});
    for (const TileObjectType expected : {BubbleColor3, BubbleColor3, BubbleColor5, BubbleColor1})
        EXPECT_EQ(feeder.GetNextBubble(ALL, BubbleColor3, BubbleColor5), expected);
}

TEST(CatapultFeeder, AvoidsColorsWhereItHasAChoice)
{
    struct Case {
        const char* what;
        CatapultFeeder::ColorCounts matchable;
        CatapultFeeder::ColorCounts inWholeGrid;
        TileObjectType ignored, ignored2;
        std::set<TileObjectType> fed;
    };
    // In the fourth case both matchable colors are to be avoided. The choice then widens to the
    // grid, where 2 and 4 are allowed again next to 5.
    const Case cases[] = {
        {"two of four", {2, 1, 5, 1, 0, 0}, ALL, BubbleColor2, BubbleColor3, {BubbleColor1, BubbleColor4}},
        {"nothing to avoid", {0, 1, 0, 1, 0, 0}, ALL, Empty, RainbowBubble, {BubbleColor2, BubbleColor4}},
        {"the only color", {0, 1, 0, 0, 0, 0}, ALL, BubbleColor2, Empty, {BubbleColor2}},
        {"both colors, so any on the grid", {0, 1, 0, 1, 0, 0}, {0, 1, 0, 1, 2, 0}, BubbleColor2, BubbleColor4,
            {BubbleColor2, BubbleColor4, BubbleColor5}},
        {"an empty grid", {}, {}, Empty, Empty, {BubbleColor1}},
    };
    for (const Case& c : cases) {
        GameRandom random(7);
        CatapultFeeder feeder(random);
        feeder.SetMatchableColors(c.matchable);
        std::set<TileObjectType> fed;
        // With 100 draws from at most three colors, a missing one is practically ruled out, and
        // the fixed seed repeats the result.
        for (int i = 0; i < 100; i++)
            fed.insert(feeder.GetNextBubble(c.inWholeGrid, c.ignored, c.ignored2));
        EXPECT_EQ(fed, c.fed) << c.what;
    }
}

}
}
