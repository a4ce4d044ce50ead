/*
 * Asks the finder for the things along a line that goes straight up, under changing row ranges and
 * filters. The same finder is used throughout, so each setting stays in force for the searches
 * after it.
 */
#include "puzzle/shot/finders/ShotTargetFinder.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using testing::ElementsAre;

TEST(ShotTargetFinder, FindsWhatLiesAlongTheWayInItsRows)
{
    GridPicture level("r . r . .\n"
                      " . . . . \n"
                      "g . * . .\n"
                      " . . . . \n"
                      "b . u . .\n"
                      " . . . . \n");
    ShotTargetFinder finder(level.grid);
    const auto find = [&] {
        std::vector<ShotCollisionContact> contacts;
        // Starts in row 6, just below the six rows of the board.
        finder.CalculateShotAlongSegment(TileObjectType::BubbleColor1, {GridUtils::HexToCoord({2, 6}), {0, 1}}, contacts);
        std::vector<std::pair<TileObject*, PathEvent>> found;
        for (const ShotCollisionContact& contact : contacts)
            found.emplace_back(contact.tileObjectCollidedWith, contact.pathEvent);
        return found;
    };
    // Without a range of rows nothing is found.
    EXPECT_THAT(find(), ElementsAre());
    finder.SetGridSegmentRange(1, 5);
    // Row 0 is out of range, so 2,0 is missing. The contacts come by row and not by distance: 2,2
    // stands before 2,4, though the line meets 2,4 first.
    EXPECT_THAT(find(), ElementsAre(std::pair(&level.At(2, 2), PathEvent::CollectItem), std::pair(&level.At(2, 4), PathEvent::Hit)));
    finder.SetFilter([](const TileObject& t) { return !IsRubberTile(t.GetTileObjectType()); });
    EXPECT_THAT(find(), ElementsAre(std::pair(&level.At(2, 2), PathEvent::CollectItem)));

    EXPECT_THROW(finder.SetGridSegmentRange(3, 2), std::out_of_range);
    EXPECT_THROW(finder.SetGridSegmentRange(0, 6), std::out_of_range);
    // A refused range leaves the old one and the filter in place. With row 0 included, 2,0 would
    // be found as well.
    EXPECT_EQ(find().size(), 1U);
}

}
}
