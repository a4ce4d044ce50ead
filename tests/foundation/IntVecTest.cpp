/*
 * Checks hashes, names, directions and sums of the integer cell vectors. The hashes are pinned as
 * numbers, and random directions are compared with a twin generator, so that neither can change
 * unnoticed.
 */
#include "foundation/GameRandom.h"
#include "foundation/IntVec3.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(IntVec2, HashesAndNamesItsCells)
{
    // All three values agree with ((y + 1) << 16) | (x + 1). For -2,7 the right half is -1, which
    // sets all bits.
    EXPECT_EQ(IntVec2::Zero.GetHashCode(), 65537);
    EXPECT_EQ((IntVec2{-1, -1}).GetHashCode(), 0);
    EXPECT_EQ((IntVec2{-2, 7}).GetHashCode(), -1);
    EXPECT_EQ((IntVec2{-2, 7}).ToString(), "-2,7");
    EXPECT_EQ((IntVec2{1, 5}).ManhattanDistance({-2, 7}), 5);
}

TEST(IntVec2, KnowsTheFourWays)
{
    struct Case {
        IntVec2 way;
        int index;
    };
    // Length does not matter, but zero and diagonals have no index.
    for (const Case& c : {Case{{5, 0}, 0}, Case{IntVec2::Up, 1}, Case{IntVec2::Left, 2}, Case{{0, -7}, 3}, Case{{0, 0}, -1}, Case{{1, 1}, -1}})
        EXPECT_EQ(c.way.ToDir4Index(), c.index) << c.way.ToString();

    GameRandom random(7);
    GameRandom twin(7);
    // This order belongs to the random choice and differs from ToDir4Index, where right is 0 and
    // up is 1.
    const IntVec2 ways[] = {IntVec2::Left, IntVec2::Right, IntVec2::Up, IntVec2::Down};
    for (int i = 0; i < 10; i++)
        EXPECT_EQ(IntVec2::GetRandomDir(random), ways[twin.Range(0, 4)]);
}

TEST(IntVec3, DiffersWhereHashesAgree)
{
    const IntVec3 a{1, -1, 0};
    const IntVec3 b{-1, 1, 0};
    EXPECT_EQ(a.GetHashCode(), b.GetHashCode());
    EXPECT_NE(a, b);
    EXPECT_TRUE((a + b).IsZero());
    EXPECT_EQ(IntVec2(IntVec3{2, 3, -5}), (IntVec2{2, 3}));
    EXPECT_EQ((IntVec3{2, 3, -5}).ToString(), "2,3,-5");
}

}
