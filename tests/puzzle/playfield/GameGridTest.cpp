/*
 * Checks the bookkeeping of the grid: which cells exist, what lies in them, and how that changes
 * when objects are disposed, moved or swapped. Disposing only marks an object, and Cleanup later
 * takes it out of its cell, so several cases look at the state before and after that call. Others
 * cover colliders that follow their objects, groups that span several cells, wires between posts,
 * and color counts split at a scroll lock. The last case checks the ordered set of tile objects.
 */
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/TileObjectSet.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(GameGrid, KnowsItsCells)
{
    GridPicture level("r r r\n"
                      " g g \n");
    // The row at 1 is an odd one and has two cells, so 2,1 is outside although 2,0 exists. Looking
    // outside gives null, while creating an object there throws.
    for (const IntVec2 outside : {IntVec2{2, 1}, IntVec2{-1, 0}, IntVec2{0, 2}, IntVec2{0, -1}, IntVec2{3, 0}}) {
        EXPECT_FALSE(level.grid.IsValidLocation(outside));
        EXPECT_EQ(level.grid.GetTileObjectAtPosition(outside), nullptr);
    }
    EXPECT_EQ(level.At(1, 1).GetTileObjectType(), TileObjectType::BubbleColor3);
    EXPECT_EQ(level.grid.GetOccupiedRows(), 2);
    EXPECT_THROW(level.playfield.CreateTileObjectAt(TileObjectType::BubbleColor1, {0, 2}), std::out_of_range);
}

TEST(GameGrid, KeepsDisposedObjectsUntilTheCleanupAndRemembersThemAfterwards)
{
    GridPicture level("r g .\n"
                      " b . \n");
    TileObject& red = level.At(0, 0);
    red.Dispose(level.playfield, DisposeReasons::Popped);
    EXPECT_EQ(level.Find(0, 0), &red);
    // The plain query still lists the disposed bubble, the other one leaves it out. Both name the
    // right neighbor first.
    EXPECT_THAT(level.grid.GetAllNeighbours({0, 1}), ElementsAre(&level.At(1, 0), &red));
    EXPECT_THAT(level.grid.GetUndisposedNeighbours({0, 1}), ElementsAre(&level.At(1, 0)));

    // A new object took over the cell of a disposed one and keeps it.
    level.At(1, 0).Dispose(level.playfield, DisposeReasons::Replaced);
    EXPECT_FALSE(level.grid.HasNeighbours({0, 1}));
    // Created before the cleanup, so for a while two objects claim 1,0. The cleanup must remove
    // the old one without emptying the cell.
    TileObject& replacement = level.playfield.CreateTileObjectAt(TileObjectType::TNT, {1, 0});

    level.grid.Cleanup();
    EXPECT_EQ(level.Draw(),
        ". t .\n"
        " b . \n");
    EXPECT_THAT(level.grid.GetTileObjects(), ElementsAre(&level.At(0, 1), &replacement));
    EXPECT_EQ(level.grid.GetStillExistingOrPreviouslyRemovedTileObjectAtPosition({0, 0}), &red);
    EXPECT_EQ(red.GetDisposeReason(), DisposeReasons::Popped);
    // A removed object is remembered for one cleanup only, so the second one forgets it.
    level.grid.Cleanup();
    EXPECT_EQ(level.grid.GetStillExistingOrPreviouslyRemovedTileObjectAtPosition({0, 0}), nullptr);
}

TEST(GameGrid, MovesAndSwapsObjects)
{
    GridPicture level("r g .\n"
                      " b . \n");
    TileObject& red = level.At(0, 0);
    // Both moves are ignored without an error: 1,0 is taken by a living bubble, and 2,1 is not on
    // the board.
    level.grid.MoveTileObject(red, {1, 0});
    level.grid.MoveTileObject(red, {2, 1});
    EXPECT_EQ(level.Draw(),
        "r g .\n"
        " b . \n");

    level.At(1, 0).Dispose(level.playfield, DisposeReasons::Popped);
    level.grid.MoveTileObject(red, {1, 0});
    // Swapping with an empty cell is a plain move. The swap after it names a cell off the board
    // and changes nothing.
    level.grid.SwapTileObjects({0, 1}, {1, 1});
    level.grid.SwapTileObjects({0, 0}, {-1, 0});
    // What was disposed there does not take the cell along.
    level.grid.Cleanup();
    EXPECT_EQ(level.Draw(),
        ". r .\n"
        " . b \n");
    EXPECT_EQ(red.GetTilePos(), (IntVec2{1, 0}));
}

TEST(GameGrid, TakesCollidersAlong)
{
    GridPicture level("r g .\n"
                      " . . \n");
    level.playfield.GetCollision().SetupColliders(level.grid);
    // Compares the middle of the collider with the place of the cell, so a collider left behind
    // after a move is noticed.
    const auto isHitWhereItIs = [](const TileObject& t) {
        return GameMath::AlmostEqual(t.GetColliders()[0]->GetBoundingBox().GetCenter(), GridUtils::HexToCoord(t.GetTilePos()));
    };
    level.grid.SwapTileObjects({0, 0}, {1, 0});
    EXPECT_TRUE(isHitWhereItIs(level.At(0, 0)));
    EXPECT_TRUE(isHitWhereItIs(level.At(1, 0)));
    level.grid.MoveTileObject(level.At(0, 0), {1, 1});
    EXPECT_TRUE(isHitWhereItIs(level.At(1, 1)));
}

TEST(GameGrid, CountsALargeBlockerOnce)
{
    GridPicture level("W W r V V\n"
                      " . . . . \n",
        {{'W', {.type = TileObjectType::Wood2x1, .groupId = 9}}, {'V', {.type = TileObjectType::Wood2x1, .groupId = 10}}});
    const IntVec2 cells[] = {{1, 0}, {0, 0}, {5, 5}, {2, 0}, {2, 0}, {3, 0}};
    // The cell named first stands for the whole blocker, so 1,0 is listed and 0,0 is not. The cell
    // off the board and the second 2,0 are dropped.
    EXPECT_THAT(level.grid.GetTileObjectsAtPositions(cells), ElementsAre(&level.At(1, 0), &level.At(2, 0), &level.At(3, 0)));
    EXPECT_EQ(level.At(1, 0).GetIndexInGroup(), 1);
}

TEST(GameGrid, OffersFreeCellsNextToATouchedBubble)
{
    GridPicture level("r *\n"
                      " . \n");
    // A free cell is its own answer. For a taken one its neighbors are offered, and these may lie
    // off the board, such as -1,0, so a caller has to check them.
    EXPECT_THAT(level.grid.GetClosestTilePositionsUnoccupiedByBlockingTiles({0, 1}), ElementsAre(IntVec2{0, 1}));
    EXPECT_THAT(level.grid.GetClosestTilePositionsUnoccupiedByBlockingTiles({0, 0}),
        ElementsAre(IntVec2{1, 0}, IntVec2{0, -1}, IntVec2{-1, -1}, IntVec2{-1, 0}, IntVec2{-1, 1}, IntVec2{0, 1}));
}

TEST(GameGrid, KnowsTheCellsUnderAWireAsLongAsItsPostsStand)
{
    GridPicture level("L . . L\n"
                      " . . . \n"
                      "q . . q\n",
        {{'L', {.type = TileObjectType::LaserGateColor1, .groupId = 3}}, {'q', {.type = TileObjectType::PortalColor1, .groupId = 4}}});
    EXPECT_TRUE(level.grid.IsOccludedByLine({1, 0}));
    // The posts' own cells count as covered too. The two portals in the last row share a group as
    // well, but no wire runs between them.
    EXPECT_TRUE(level.grid.IsOccludedByLine({3, 0}));
    EXPECT_FALSE(level.grid.IsOccludedByLine({1, 1}));
    EXPECT_FALSE(level.grid.IsOccludedByLine({1, 2}));
    level.At(3, 0).Dispose(level.playfield, DisposeReasons::Damaged);
    EXPECT_FALSE(level.grid.IsOccludedByLine({1, 0}));
}

TEST(GameGrid, CountsColorsAboveAndBelowTheLowestScrollLock)
{
    GridPicture level("r r R\n"
                      " = . \n"
                      "r b #\n"
                      " = . \n");
    TileObject& lowerLock = level.At(0, 3);
    EXPECT_EQ(level.grid.GetBottomMostScrollLock(), &lowerLock);
    lowerLock.Dispose(level.playfield, DisposeReasons::Cleared);
    EXPECT_EQ(level.playfield.GetCurrentScrollLockBorderLineY(), 2);

    level.At(0, 0).Dispose(level.playfield, DisposeReasons::Popped);
    // The argument is the first row that counts as below the lock.
    level.grid.UpdateColorCount(2);
    // The three are the second r, R and the r in row 2, while the popped one is left out. Of these
    // only the last lies below the lock, together with b.
    EXPECT_THAT(level.grid.GetCountsOfColoredBubbles(), ElementsAre(3, 0, 0, 1, 0, 0));
    EXPECT_THAT(level.grid.GetCountsOfColoredBubblesBelowScrollLock(), ElementsAre(1, 0, 0, 1, 0, 0));
    EXPECT_EQ(level.grid.GetCountForBubbleType(TileObjectType::BubbleColor1), 3);
    EXPECT_EQ(level.grid.GetCountForBubbleTypeBelowScrollLock(TileObjectType::BubbleColor1), 1);
}

TEST(TileObjectSet, KeepsTheOrderAndEachObjectOnce)
{
    GridPicture level("r g b\n");
    TileObjectSet set;
    // The second round shows that Clear also forgets which objects were in the set, as otherwise
    // Add would refuse them. The order is that of adding, not that of the cells.
    for (int round = 0; round < 2; round++) {
        EXPECT_TRUE(set.Add(level.At(2, 0)));
        EXPECT_TRUE(set.Add(level.At(0, 0)));
        EXPECT_FALSE(set.Add(level.At(2, 0)));
        EXPECT_THAT(set, ElementsAre(&level.At(2, 0), &level.At(0, 0)));
        EXPECT_FALSE(set.Contains(level.At(1, 0)));
        set.Clear();
        EXPECT_THAT(set, IsEmpty());
    }
}

}
}
