#include "foundation/GameRandom.h"
#include "foundation/ListExtensions.h"
#include "foundation/MathUtils.h"
#include "foundation/StringUtils.h"
#include "foundation/VolatileBuffer.h"
#include <gmock/gmock.h>

namespace zarn {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ListExtensions, PicksAndTakesWithOneDrawEach)
{
    GameRandom random(42);
    GameRandom twin(42);
    std::vector<std::string> list{"a", "b", "c", "d", "e"};
    EXPECT_EQ(PickRandom(list, random), "a");
    twin.Next();
    const std::string expected = list[static_cast<std::size_t>(twin.Range(0, 5))];
    EXPECT_EQ(TakeRandomElement(list, random), expected);
    EXPECT_THAT(list, testing::Not(testing::Contains(expected)));

    std::vector<int> single{7};
    EXPECT_EQ(TakeRandomElement(single, random), 7);
    EXPECT_THROW(PickRandom(single, random), std::out_of_range);
    twin.Next();
    twin.Next();
    EXPECT_EQ(random.GetSeed(), twin.GetSeed());
}

TEST(VolatileBuffer, KeepsTheNewestSamplesFirst)
{
    VolatileBuffer<int> buffer(3);
    for (int sample = 1; sample <= 4; ++sample)
        buffer.Push(sample);
    ASSERT_EQ(buffer.GetCount(), 3);
    EXPECT_THAT((std::vector{buffer[0], buffer[1], buffer[2]}), ElementsAre(4, 3, 2));
    buffer.Trim(1);
    buffer.Push(5);
    ASSERT_EQ(buffer.GetCount(), 2);
    EXPECT_THAT((std::vector{buffer[0], buffer[1]}), ElementsAre(5, 4));
    EXPECT_THROW(buffer[3], std::out_of_range);
}

TEST(MathUtils, TurnsNumbersIntoDigitsAndBack)
{
    using namespace MathUtils;
    EXPECT_THAT(SplitIntoDigits(907), ElementsAre(9, 0, 7));
    EXPECT_THAT(SplitIntoDigits(0), IsEmpty());
    EXPECT_THAT(ExpandDigitsArray({4, 2}, 4), ElementsAre(0, 0, 4, 2));
    EXPECT_THAT(ExpandDigitsArray({1, 2, 3}, 2), ElementsAre(2, 3));
    EXPECT_EQ(JoinDigitsIntoNumber({0, 4, 2}), 42);
    EXPECT_EQ(JoinDigitsIntoNumber({}), 0);
}

TEST(StringUtils, WritesSizesAndNames)
{
    using namespace StringUtils;
    EXPECT_EQ(BytesToMegaBytes(1024 * 1024 * 3 / 2), "1.5");
    EXPECT_EQ(BytesToMegaBytes(0), "0.0");
    EXPECT_EQ(ToLowerSnakeCase("ExtraMoves"), "extra_moves");
    EXPECT_EQ(ToLowerSnakeCase("UFO"), "u_f_o");
}

}
