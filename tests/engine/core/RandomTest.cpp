/*
 * Pins down the random generator's sequence and bounds, and the rule by which PickByWeight turns a
 * number into an item. The picking test replaces chance with a die that shows each number in turn.
 */
#include "engine/core/Random.h"
#include "engine/core/WeightedPick.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <limits>
#include <vector>

using namespace engine;

TEST(Random, RepeatsItselfForTheSameSeed)
{
    Random random(42);
    std::vector<int> first;
    for (int i = 0; i < 8; i++)
        first.push_back(random.Range(0, 1000));
    // Recorded once: a saved seed must mean the same in every build and version.
    EXPECT_EQ(first, (std::vector<int>{413, 969, 3, 539, 650, 594, 684, 522}));
    EXPECT_NE(Random(43).Range(0, 1000000), Random(42).Range(0, 1000000));
}

TEST(Random, StaysInsideItsBoundsAndReachesThem)
{
    Random random(1);
    std::vector<int> seen(6);
    for (int i = 0; i < 6000; i++) {
        // The upper bound is excluded: -2 to 3 become slots 0 to 5, and at throws for anything
        // else.
        ++seen.at(static_cast<std::size_t>(random.Range(-2, 4) + 2));
        const float fraction = random.Fraction();
        ASSERT_TRUE(fraction >= 0 && fraction < 1);
    }
    // 6000 draws over six slots average 1000 each, so 800 leaves room for chance.
    EXPECT_GT(*std::ranges::min_element(seen), 800);
    EXPECT_EQ(random.Range(5, 5), 5);
    // The width of this range does not fit into an int.
    random.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());

    std::vector<int> cards{1, 2, 3, 4, 5};
    random.Shuffle(cards);
    EXPECT_TRUE(std::ranges::is_permutation(cards, std::vector{1, 2, 3, 4, 5}));
}

TEST(Random, PicksByWeightFromTheEnd)
{
    struct Die {
        int shown = 0;
        int Range(int, int) const { return shown; }
    };
    struct Gift {
        char name;
        int weight;
    };
    const auto pickAll = [](const std::vector<Gift>& gifts, int sum) {
        std::string picked;
        for (Die die; die.shown < sum; die.shown++)
            picked += PickByWeight(die, gifts, &Gift::weight)->name;
        return picked;
    };
    // Counted from the end: 0 to 2 give c, 3 and 4 give b, and 5 gives a. Weight 0 is never
    // picked.
    EXPECT_EQ(pickAll({{'a', 1}, {'b', 2}, {'-', 0}, {'c', 3}}, 6), "cccbba");
    // With no weight at all, the first item is taken.
    EXPECT_EQ(pickAll({{'a', 0}, {'b', 0}}, 1), "a");
    const std::vector<Gift> none;
    Random random;
    EXPECT_EQ(PickByWeight(random, none, &Gift::weight), none.end());
}
