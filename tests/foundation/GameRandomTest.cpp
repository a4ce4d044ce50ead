/*
 * Pins the numbers that GameRandom yields, so that a change to its arithmetic or to its number of
 * draws is noticed. Drawn values are compared with fixed lists. GetSeed tells whether a call has
 * drawn, either against a twin that starts from the same seed or against the seed given at the
 * start.
 */
#include "foundation/GameRandom.h"
#include <gtest/gtest.h>
#include <limits>
#include <vector>

namespace zarn {

TEST(GameRandom, RepeatsTheSequenceOfItsSeed)
{
    GameRandom raw(0);
    std::vector<int> drawn;
    for (int i = 0; i < 5; i++)
        drawn.push_back(raw.Next());
    EXPECT_EQ(drawn, (std::vector{38, 7719, 21238, 2437, 8855}));
    EXPECT_EQ(raw.GetSeed(), 580340855);

    struct Case {
        int seed, min, max;
        std::vector<int> expected;
    };
    for (const Case& c : {Case{42, 0, 10, {5, 0, 9, 6, 3}}, Case{7, 1, 7, {2, 5, 6, 3, 6}}}) {
        GameRandom random(c.seed);
        for (const int expected : c.expected)
            EXPECT_EQ(random.Range(c.min, c.max), expected) << "seed " << c.seed;
    }
}

TEST(GameRandom, EverySpanTakesOneDraw)
{
    GameRandom random(-5);
    GameRandom twin(-5);
    // A span of one value still uses a draw, as the single Next of the twin shows.
    EXPECT_EQ(random.Range(3, 3), 3);
    twin.Next();
    EXPECT_EQ(random.GetSeed(), twin.GetSeed());
    EXPECT_GE(random.GetSeed(), 0);
}

TEST(GameRandom, RefusesSpansItCannotCoverWithoutDrawing)
{
    struct Case {
        int min, max;
        const char* message;
    };
    const int lowest = std::numeric_limits<int>::min();
    const int highest = std::numeric_limits<int>::max();
    // Refused are a reversed span, one of 32768, and one whose width of 4294967295 does not fit
    // into an int.
    for (const Case& c : {Case{5, 2, "Random min max error: 5,2"}, Case{0, 32768, "Random min max error: 0,32768"},
             Case{lowest, highest, "Random min max error: -2147483648,2147483647"}}) {
        GameRandom random(1);
        try {
            random.Range(c.min, c.max);
            ADD_FAILURE() << c.message;
        } catch (const std::exception& error) {
            EXPECT_STREQ(error.what(), c.message);
        }
        EXPECT_EQ(random.GetSeed(), 1);
    }
    EXPECT_NO_THROW(GameRandom(1).Range(0, 32767));
}

}
