/*
 * Checks the hexagon geometry of the board and the point math used with it. Cells are addressed by
 * column and row, with odd rows shifted half a cell to the right, so the neighbors of a cell
 * depend on whether its row is even or odd. The tests convert cells to coordinates and back, walk
 * to neighbors, and compare lines, discs and rings with cells worked out by hand.
 */
#include "puzzle/grid/GridUtils.h"
#include "puzzle/grid/GameMath.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

// Even, odd and negative rows are mixed here, because the half-cell shift has to hold for negative
// rows too.
const IntVec2 CELLS[] = {{0, 0}, {0, 1}, {5, 10}, {4, 11}, {-1, -1}, {10, 200}, {-3, 7}};

TEST(GridUtils, FindsTheCellOfEveryPointInsideIt)
{
    for (const IntVec2 cell : CELLS) {
        const engine::Vec2 center = GridUtils::HexToCoord(cell);
        EXPECT_EQ(GridUtils::CoordToHex(center), cell);
        // Just inside of every corner.
        for (int corner = 0; corner < 6; corner++)
            EXPECT_EQ(GridUtils::CoordToHex(GridUtils::HexCorner(center, GridUtils::HexSize * 0.99F, corner)), cell);
    }
}

TEST(GridUtils, LeadsToNeighborsWhereTheyAreSeen)
{
    for (const IntVec2 cell : CELLS)
        for (const Directions direction : DIRECTIONS) {
            const IntVec2 neighbor = GridUtils::HexNeighbor(cell, direction);
            const engine::Vec2 way = GridUtils::HexToCoord(neighbor) - GridUtils::HexToCoord(cell);
            // The step is compared as a direction in the plane, so a neighbor table that disagrees
            // with the drawn layout fails here.
            EXPECT_TRUE(GameMath::AlmostEqual(way.GetNormalized(), GameMath::Rotate({1, 0}, GridUtils::DirToAngle(direction))));
            EXPECT_EQ(GridUtils::NeighbourToDirection(cell, neighbor), direction);
            EXPECT_EQ(GridUtils::Distance(cell, neighbor), 1);
        }
    EXPECT_FALSE(GridUtils::PositionsAreNeighbours({0, 0}, {0, 0}));
    // Row 0 is even, so its neighbors in row 1 are at x - 1 and x. That makes 1,1 two steps away.
    EXPECT_FALSE(GridUtils::PositionsAreNeighbours({0, 0}, {1, 1}));
    EXPECT_EQ(GridUtils::Distance({0, 0}, {1, 1}), 2);
}

TEST(GridUtils, DrawsLinesDiscsAndRings)
{
    EXPECT_THAT(GridUtils::GetHexesInLine({2, 2}, {2, 2}), ElementsAre(IntVec2{2, 2}));
    EXPECT_THAT(GridUtils::GetHexesInLine({0, 0}, {3, 0}), ElementsAre(IntVec2{0, 0}, IntVec2{1, 0}, IntVec2{2, 0}, IntVec2{3, 0}));
    // Along the edges of cells it always bends to the same side.
    for (int x = 0; x < 4; x++)
        EXPECT_THAT(GridUtils::GetHexesInLine({x, 0}, {x, 2}), ElementsAre(IntVec2{x, 0}, IntVec2{x, 1}, IntVec2{x, 2}));
    for (const IntVec2 end : CELLS) {
        const std::vector<IntVec2> line = GridUtils::GetHexesInLine({4, 5}, end);
        EXPECT_EQ(line.back(), end);
        for (std::size_t i = 1; i < line.size(); i++)
            EXPECT_TRUE(GridUtils::PositionsAreNeighbours(line[i - 1], line[i]));
    }

    // The center, 6 cells around it and 12 around those make 19.
    EXPECT_THAT(GridUtils::GetHexesInRadius({5, 5}, 2), SizeIs(19));
    EXPECT_THAT(GridUtils::GetHexesInRadius({5, 5}, -1), SizeIs(0));
    // From the lower left to the right, then up.
    EXPECT_THAT(
        GridUtils::GetHexesInRing({5, 4}, 1), ElementsAre(IntVec2{4, 5}, IntVec2{5, 5}, IntVec2{6, 4}, IntVec2{5, 3}, IntVec2{4, 3}, IntVec2{4, 4}));
    // A ring of radius 0 is empty and does not contain its center.
    EXPECT_THAT(GridUtils::GetHexesInRing({5, 4}, 0), SizeIs(0));
}

TEST(GameMath, FindsTheMiddleOfManyPoints)
{
    const engine::Vec2 points[] = {{0, 0}, {0, 0}, {10, 0}, {0, 2}};
    EXPECT_EQ(GameMath::CenterOfGravity(points), (engine::Vec2{2.5F, 0.5F}));
    EXPECT_EQ(GameMath::Mode(points), (engine::Vec2{0, 0}));

    const engine::Vec2 corners[] = {{1, 1}, {3, 1}, {1, 3}, {3, 3}};
    const engine::Vec2 median = GameMath::GeometricMedian(corners, 0.001F);
    EXPECT_NEAR(median.x, 2, 0.01);
    EXPECT_NEAR(median.y, 2, 0.01);
    // Where no point repeats, the last one is returned.
    EXPECT_EQ(GameMath::Mode(corners), (engine::Vec2{3, 3}));
    EXPECT_EQ(GameMath::GeometricMedian({}, 0.001F), engine::Vec2());

    // Halves go to the even neighbor, so 2.5 and 1.5 both become 2.
    EXPECT_EQ(GameMath::RoundToInt(2.5F), 2);
    EXPECT_EQ(GameMath::RoundToInt(-0.5F), 0);
    EXPECT_EQ(GameMath::RoundToInt(1.5F), 2);
}

}
}
