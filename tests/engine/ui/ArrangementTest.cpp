/*
 * Compares the places and sizes that Arrangement computes for rows, columns and grids with numbers
 * worked out by hand. Place writes a rectangle into each item, while Measure returns the size they
 * need together, padding included.
 */
#include "engine/ui/Arrangement.h"
#include <gtest/gtest.h>
#include <vector>

using namespace engine;

namespace {

// The y axis points up, so the top edge is at 100.
const Rect ROOM{{0, 0}, {300, 100}};

std::vector<Arrangement::Item> Things(std::initializer_list<Vec2> sizes)
{
    std::vector<Arrangement::Item> items;
    for (const Vec2 size : sizes)
        items.push_back({.size = size});
    return items;
}

}

TEST(Arrangement, RowStandsWhereItsAlignmentSays)
{
    const struct {
        Alignment alignment;
        Rect first;
        Rect second;
    } cases[] = {
        {Alignment::TopLeft, {{10, 70}, {50, 90}}, {{55, 50}, {115, 90}}},
        {Alignment::Center, {{97.5F, 35}, {137.5F, 55}}, {{142.5F, 25}, {202.5F, 65}}},
        {Alignment::BottomRight, {{185, 0}, {225, 20}}, {{230, 0}, {290, 40}}},
    };
    for (const auto& [alignment, first, second] : cases) {
        auto items = Things({{40, 20}, {60, 40}});
        // Padding counts left, top, right, bottom, and the 99 has no effect in a row. Centered,
        // the items take 40 + 5 + 60 = 105 of the span from 10 to 290, so the first starts at 150
        // - 52.5 = 97.5.
        const Arrangement row{.padding = {10, 10, 10, 0}, .spacing = {5, 99}, .alignment = alignment};
        row.Place(items, ROOM);
        EXPECT_EQ(items[0].place, first) << static_cast<int>(alignment);
        EXPECT_EQ(items[1].place, second) << static_cast<int>(alignment);
    }
}

TEST(Arrangement, ColumnRunsDownwardsAndSharesWhatIsLeft)
{
    auto items = Things({{40, 20}, {60, 10}, {10, 10}});
    items[1].grow = 1;
    items[2].grow = 3;
    // Heights of 40 and two gaps of 10 leave 40 of 100, shared 1 to 3, so the items grow to 20 and
    // 40.
    const Arrangement column{.direction = LayoutDirection::Column, .spacing = {0, 10}, .stretch = true};
    column.Place(items, ROOM);
    EXPECT_EQ(items[0].place, (Rect{{0, 80}, {300, 100}}));
    EXPECT_EQ(items[1].place, (Rect{{0, 50}, {300, 70}}));
    EXPECT_EQ(items[2].place, (Rect{{0, 0}, {300, 40}}));
    EXPECT_EQ(column.Measure(items, 300), Vec2(60, 60));
}

TEST(Arrangement, GridWrapsAtTheWidthAndCentersItsLastLine)
{
    auto items = Things({{90, 30}, {90, 30}, {90, 30}, {90, 30}});
    const Arrangement grid{.direction = LayoutDirection::Grid, .spacing = {15, 10}, .alignment = Alignment::Top};
    // Three columns need 3 * 90 + 2 * 15 = 300. One unit less leaves two, which need 195.
    EXPECT_EQ(grid.Measure(items, 300), Vec2(300, 70)) << "three fit exactly";
    EXPECT_EQ(grid.Measure(items, 299), Vec2(195, 70));
    grid.Place(items, ROOM);
    EXPECT_EQ(items[2].place, (Rect{{210, 70}, {300, 100}}));
    EXPECT_EQ(items[3].place, (Rect{{105, 30}, {195, 60}}));
    EXPECT_EQ(grid.Measure(items, 10).x, 90) << "even a narrow room takes one column";
}

TEST(Arrangement, NothingNeedsOnlyItsPadding)
{
    const Arrangement row{.padding = {1, 2, 3, 4}};
    EXPECT_EQ(row.Measure({}, 100), Vec2(4, 6));
    // Placing no items has to pass without failing.
    row.Place({}, ROOM);
}
