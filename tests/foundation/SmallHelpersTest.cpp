/*
 * Exercises small helpers of the foundation: random picks, list queries, an object pool, a sample
 * buffer, digits, colors, rectangles and strings. The tests feed literal values, among them edges
 * such as empty lists, surplus digits and reversed corners. Random picks are checked against a
 * twin generator with the same seed, which has to stay in step draw by draw. The pool is a shared
 * instance, so what a test leaves in it outlives that test.
 */
#include "foundation/BasicUtils.h"
#include "foundation/ColorUtils.h"
#include "foundation/EnumExt.h"
#include "foundation/GameRandom.h"
#include "foundation/LazyObjectPool.h"
#include "foundation/ListExtensions.h"
#include "foundation/MathUtils.h"
#include "foundation/RectExtensions.h"
#include "foundation/StringUtils.h"
#include "foundation/VolatileBuffer.h"
#include "foundation/definitions/PowerUp.h"
#include <gmock/gmock.h>
#include <set>

namespace zarn {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

TEST(ListExtensions, PicksAndTakesWithOneDrawEach)
{
    GameRandom random(42);
    GameRandom twin(42);
    std::vector<std::string> list{"a", "b", "c", "d", "e"};
    EXPECT_EQ(PickRandom(list, random), "a");
    twin.Next();
    // The twin needs the same span of 5 that TakeRandomElement sees, and the expected text must be
    // copied before the list shrinks.
    const std::string expected = list[static_cast<std::size_t>(twin.Range(0, 5))];
    EXPECT_EQ(TakeRandomElement(list, random), expected);
    EXPECT_THAT(list, ElementsAre("b", "c", "d", "e"));
    EXPECT_EQ(TakeElementAt(list, 2), "d");
    EXPECT_THAT(list, ElementsAre("b", "c", "e"));

    std::vector<int> single{7};
    EXPECT_EQ(TakeRandomElement(single, random), 7);
    EXPECT_THROW(PickRandom(single, random), std::out_of_range);
    // Two draws to catch up with: one for the single element, and one that the pick from the empty
    // list used although it threw.
    twin.Next();
    twin.Next();
    EXPECT_EQ(random.GetSeed(), twin.GetSeed());
}

TEST(EnumExt, AnswersWithLists)
{
    using namespace EnumExt;
    const std::vector numbers{1, 2, 3};
    const std::vector<int> none;
    const auto isThree = [](int number) { return number == 3; };
    EXPECT_EQ(FindIndex(numbers, isThree), 2);
    EXPECT_EQ(FindIndex(none, isThree), -1);

    // The longer list sets the length, and the gaps of the shorter are filled with zero values.
    EXPECT_THAT(Zip(numbers, std::vector{'a'}), ElementsAre(Pair(1, 'a'), Pair(2, 0), Pair(3, 0)));
    EXPECT_THAT(Zip(none, std::vector{'x', 'y'}), ElementsAre(Pair(0, 'x'), Pair(0, 'y')));
    EXPECT_THAT(Zip(numbers, [](int number) { return number * 0.5; }), ElementsAre(Pair(1, 0.5), Pair(2, 1.0), Pair(3, 1.5)));

    EXPECT_THAT(FirstOrNothing(numbers), ElementsAre(1));
    EXPECT_THAT(FirstOrNothing(none), IsEmpty());
    EXPECT_THAT(DefaultIfEmpty(none, {7, 8}), ElementsAre(7, 8));
    EXPECT_THAT(DefaultIfEmpty(std::vector{1}, {7, 8}), ElementsAre(1));

    const int first = 5;
    const int equal = 5;
    const std::vector<const int*> pointers{&first, nullptr, &equal, &first};
    // Except compares the pointers, not the numbers behind them: equal also points to a 5 but
    // stays, while both entries of first go.
    EXPECT_THAT(Except(pointers, &first), ElementsAre(nullptr, &equal));
    EXPECT_THAT(SkipNull(pointers), ElementsAre(&first, &equal, &first));

    GameRandom random(42);
    // A set has no index operator, so the pick has to get by with iteration.
    EXPECT_EQ(PickRandom(std::set{10, 11, 12, 13, 14}, random), 10);
    EXPECT_THROW(PickRandom(none, random), std::out_of_range);
}

TEST(LazyObjectPool, HandsOutAgainWhatWasReleasedLast)
{
    using Pool = LazyObjectPool<std::string>;
    std::vector<std::unique_ptr<std::string>> used;
    used.push_back(std::make_unique<std::string>("a"));
    used.push_back(std::make_unique<std::string>("b"));
    Pool::Instance().ReleaseAll(used);
    EXPECT_THAT(used, IsEmpty());
    // The last one released comes first and keeps its old text. The third call finds nothing left
    // and gets a new, empty string.
    for (const char* expected : {"b", "a", ""})
        EXPECT_EQ(*Pool::Instance().Create(), expected);
}

TEST(VolatileBuffer, KeepsTheNewestSamplesFirst)
{
    VolatileBuffer<int> buffer(3);
    // With room for three, the fourth sample pushes out the 1.
    for (int sample = 1; sample <= 4; sample++)
        buffer.Push(sample);
    ASSERT_EQ(buffer.GetCount(), 3);
    EXPECT_THAT((std::vector{buffer[0], buffer[1], buffer[2]}), ElementsAre(4, 3, 2));
    // Trim(1) keeps the newest sample, 4, which moves to index 1 when 5 is pushed.
    buffer.Trim(1);
    buffer.Push(5);
    ASSERT_EQ(buffer.GetCount(), 2);
    EXPECT_THAT((std::vector{buffer[0], buffer[1]}), ElementsAre(5, 4));
    // Index 3 lies beyond the capacity of 3 as well as beyond the count of 2.
    EXPECT_THROW(buffer[3], std::out_of_range);
    buffer.Clear();
    EXPECT_EQ(buffer.GetCount(), 0);
}

TEST(MathUtils, TurnsNumbersIntoDigitsAndBack)
{
    using namespace MathUtils;
    EXPECT_THAT(SplitIntoDigits(907), ElementsAre(9, 0, 7));
    EXPECT_THAT(SplitIntoDigits(0), IsEmpty());
    // Zeros fill up the front. If there are too many digits, the leading ones are dropped.
    EXPECT_THAT(ExpandDigitsArray({4, 2}, 4), ElementsAre(0, 0, 4, 2));
    EXPECT_THAT(ExpandDigitsArray({1, 2, 3}, 2), ElementsAre(2, 3));
    EXPECT_EQ(JoinDigitsIntoNumber({0, 4, 2}), 42);
    EXPECT_EQ(JoinDigitsIntoNumber({}), 0);
}

TEST(MathUtils, OrdersNumbers)
{
    for (const auto& [from, to] : {std::pair(7, 3), {3, 7}, {3, 3}}) {
        int low = from;
        int high = to;
        MathUtils::PlaceInOrder(low, high);
        EXPECT_EQ(std::pair(low, high), std::pair(std::min(from, to), std::max(from, to)));
        // By now low holds the smaller number, so the larger of low and to is to itself in all
        // three cases.
        MathUtils::SetMax(low, to);
        EXPECT_EQ(low, to);
    }
}

TEST(SmallHelpers, HandleValuesRectanglesAndColors)
{
    EXPECT_TRUE(BasicUtils::EqualsAny(std::string("b"), {"a", "b"}));
    EXPECT_FALSE(BasicUtils::EqualsAny(3, {1, 2}));

    // From the top byte down these are red, green, blue and alpha: FF, 80, 00, FF, where 0x80 is
    // 128.
    const engine::Color orange = ColorUtils::HexToColor(0xFF8000FF);
    EXPECT_EQ(orange, (engine::Color{1, 128 / 255.0F, 0, 1}));
    EXPECT_EQ(ColorUtils::HexToColor(0x00000080).a, 128 / 255.0F);

    // The corners are reversed in x only, 10 before 6. OrderMinMax swaps just that pair, while
    // WithOffset moves both corners and leaves them reversed.
    const engine::Rect inverted{{10, 0}, {6, 2}};
    EXPECT_EQ(RectExtensions::OrderMinMax(inverted), (engine::Rect{{6, 0}, {10, 2}}));
    EXPECT_EQ(RectExtensions::WithOffset(inverted, {1, -1}), (engine::Rect{{11, -1}, {7, 1}}));
}

TEST(StringUtils, WritesSizesAndNames)
{
    using namespace StringUtils;
    EXPECT_EQ(BytesToMegaBytes(1024 * 1024 * 3 / 2), "1.5");
    EXPECT_EQ(BytesToMegaBytes(0), "0.0");
    EXPECT_EQ(ToLowerSnakeCase("ExtraMoves"), "extra_moves");
    // Each capital but the first gets an underscore, so initials fall apart into single letters.
    EXPECT_EQ(ToLowerSnakeCase("UFO"), "u_f_o");
    EXPECT_EQ(ToLowerSnakeCase(PowerUp::SuperCharge), "super_charge");
}

}
