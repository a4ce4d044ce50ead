/*
 * Checks which hex cells an explosion reaches from a given center and style. The first test fixes
 * the exact order of the cells, while the later ones compare them as sets, against a radius search
 * and against the circle turned around its own center. The tests share no state, since each asks
 * GetPattern directly.
 */
#include "puzzle/tiles/ExplosionPattern.h"
#include "engine/core/Log.h"
#include "puzzle/grid/GridUtils.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>
#include <unordered_set>

namespace zarn {
namespace {

using testing::ElementsAre;

TEST(ExplosionPattern, ReachesItsCellsInAFixedOrder)
{
    using V = IntVec2;
    // An odd row is shifted to the right, so the cells above and below {5, 11} have x 5 and 6.
    // From the even row 10, as in the next pattern, they have x 4 and 5.
    EXPECT_THAT(ExplosionPattern::GetPattern({5, 11}, ExplosionStyle::radius_1_0),
        ElementsAre(V{5, 11}, V{5, 10}, V{6, 10}, V{6, 12}, V{5, 12}, V{4, 11}, V{6, 11}));
    EXPECT_THAT(ExplosionPattern::GetPattern({5, 10}, ExplosionStyle::vertical_1),
        ElementsAre(V{5, 10}, V{5, 9}, V{4, 9}, V{5, 8}, V{4, 7}, V{5, 7}, V{5, 6}, V{4, 5}, V{5, 5}));
    // A pattern may name a cell twice, here {4, 10} and {6, 10}.
    EXPECT_THAT(ExplosionPattern::GetPattern({5, 10}, ExplosionStyle::horizontal_5),
        ElementsAre(V{3, 10}, V{4, 10}, V{5, 10}, V{6, 10}, V{7, 10}, V{4, 9}, V{5, 9}, V{5, 11}, V{4, 11}, V{4, 10}, V{6, 10}));
    EXPECT_THAT(ExplosionPattern::GetPattern({5, 10}, ExplosionStyle::none), ElementsAre());
}

TEST(ExplosionPattern, ReachesNothingWithoutAValidStyle)
{
    const engine::LogCapture log;
    EXPECT_THAT(ExplosionPattern::GetPattern({5, 10}, ExplosionStyle{}), ElementsAre());
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "ExplosionStyle"));
}

TEST(ExplosionPattern, DrawsFullCircles)
{
    for (const auto& [style, radius] : {std::pair(ExplosionStyle::radius_2_0, 2), std::pair(ExplosionStyle::radius_3_0, 3)})
        EXPECT_THAT(ExplosionPattern::GetPattern({4, 7}, style), testing::UnorderedElementsAreArray(GridUtils::GetHexesInRadius({4, 7}, radius)));
}

TEST(ExplosionPattern, GrowsEvenlyOnAllSides)
{
    const IntVec2 center{4, 7};
    // Turns a cell by 60 degrees around the center: the cube offset {1, -1, 0} becomes {1, 0, -1}.
    // As every cell is tested, one such step covers all six sides.
    const auto turn = [center](IntVec2 cell) {
        const IntVec3 way = GridUtils::OddRToCube(cell) - GridUtils::OddRToCube(center);
        return GridUtils::CubeToOddr(GridUtils::OddRToCube(center) - IntVec3{way.y, way.z, way.x});
    };
    std::unordered_set<IntVec2> smaller;
    for (const ExplosionStyle style : {ExplosionStyle::radius_1_0, ExplosionStyle::radius_1_5, ExplosionStyle::radius_2_0, ExplosionStyle::radius_2_5,
             ExplosionStyle::radius_3_0, ExplosionStyle::radius_3_5}) {
        const std::vector<IntVec2> cells = ExplosionPattern::GetPattern(center, style);
        const std::unordered_set<IntVec2> circle(cells.begin(), cells.end());
        EXPECT_EQ(circle.size(), cells.size()) << "a cell occurs twice";
        // A symmetric circle can only grow by whole groups of six cells, so each style must add at
        // least one group.
        EXPECT_GE(circle.size(), smaller.size() + 6) << engine::GetEnumeratorName(style);
        for (const IntVec2 cell : cells)
            EXPECT_TRUE(circle.contains(turn(cell))) << engine::GetEnumeratorName(style) << ' ' << cell.ToString();
        for (const IntVec2 cell : smaller)
            EXPECT_TRUE(circle.contains(cell));
        smaller = circle;
    }
}

}
}
