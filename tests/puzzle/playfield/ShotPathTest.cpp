/*
 * Builds shot paths point by point and checks what follows from the order and kind of these
 * points: the cell where a bubble settles, the things it touched and the points worth drawing. The
 * fixture looks up the object of a point in a small drawn board, while the later tests add bare
 * coordinates or events.
 */
#include "puzzle/playfield/ShotPath.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using testing::ElementsAre;

class ShotPathTest : public testing::Test {
protected:
    ShotPath MakePath(std::initializer_list<std::pair<PathEvent, IntVec2>> events)
    {
        ShotPath path;
        for (const auto& [event, cell] : events)
            path.AddPoint({.coord = GridUtils::HexToCoord(cell), .pathEvent = event, .collisionObject = level.Find(cell.x, cell.y)});
        return path;
    }

    GridPicture level{"r g b . .\n"
                      " u . . . \n"
                      ". . . . .\n"};
};

TEST_F(ShotPathTest, EndsWhereTheBubbleSettles)
{
    using enum PathEvent;
    struct Case {
        ShotPath path;
        IntVec2 hitHex;
        bool isValid;
    };
    // Nothing between start and end makes a path that is not valid. A bounce makes it valid but
    // gives no cell to settle in; a hit does, and the end then names that cell.
    const Case CASES[] = {
        {MakePath({{Start, {2, 2}}, {End, {2, 0}}}), GridUtils::InvalidPos, false},
        {MakePath({{Start, {2, 2}}, {Bounce, {4, 1}}, {End, {2, 0}}}), GridUtils::InvalidPos, true},
        {MakePath({{Start, {2, 2}}, {CollectItem, {2, 1}}, {Hit, {3, 1}}, {End, {3, 1}}}), {3, 1}, true},
        // What passes through things goes on to the end, even if something stops it there.
        {MakePath({{Start, {2, 2}}, {DealDamagePassing, {2, 1}}, {Hit, {3, 1}}, {End, {4, 0}}}), {4, 0}, true},
    };
    for (const Case& c : CASES) {
        EXPECT_EQ(c.path.GetHitHex(), c.hitHex);
        EXPECT_EQ(c.path.IsValid(), c.isValid);
    }
}

TEST_F(ShotPathTest, RemembersWhatItTouched)
{
    using enum PathEvent;
    const ShotPath path = MakePath({{Start, {2, 2}}, {Bounce, {0, 1}}, {SnapRubberWire, {1, 0}}, {Hit, {2, 0}}, {End, {3, 0}}});
    // The bounce off 0,1 comes before the hit at 2,0, so it is the thing collided with. The band
    // event at 1,0 stays out of the tiles below.
    EXPECT_EQ(path.GetTileObjectCollidedWith(), &level.At(0, 1));
    EXPECT_THAT(path.GetTilesFromShotPath(), ElementsAre(&level.At(0, 1), &level.At(2, 0)));
}

TEST(ShotPath, LeavesOutPassedThingsThatLieTooCloseToBeDrawn)
{
    using enum PathEvent;
    ShotPath path;
    for (const auto& [event, y] : std::initializer_list<std::pair<PathEvent, float>>{{Start, 0}, {Hit, 0.9F}, {DealDamagePassing, 1},
             {DealDamagePassing, 1.3F}, {DealDamagePassing, 1.5F}, {DealDamagePassing, 1.8F}, {End, 1.9F}})
        path.AddPoint({.coord = {0, y}, .pathEvent = event});
    std::vector<float> drawn;
    for (const PathPoint& point : path.GetAimLineSegmentPoints())
        drawn.push_back(point.coord.y);
    // The gap counts from the last point drawn: 1.3 is 0.3 past 1 and drops out, 1.5 is 0.5 past
    // it and stays.
    EXPECT_THAT(drawn, ElementsAre(0, 0.9F, 1, 1.5F, 1.9F));
}

TEST(ShotPathResultCollection, IsEmptyAgainAfterAReset)
{
    ShotPathResultCollection results;
    EXPECT_FALSE(results.IsValid());
    results.AttachNext(TileObjectType::BubbleColor1, LineStyle::Normal).path.AddPoint({.pathEvent = PathEvent::ShotOutsideBounds});
    results.AttachNext(TileObjectType::BubbleColor2, LineStyle::Rainbow);
    EXPECT_TRUE(results.IsValid());
    EXPECT_EQ(results.GetResults().size(), 2U);

    results.Reset();
    EXPECT_FALSE(results.IsValid());
    // Reset has to clear the old points, or this path would begin with the one added above.
    const ShotPathResult& next = results.AttachNext(TileObjectType::BubbleColor3, LineStyle::Normal);
    EXPECT_TRUE(next.path.GetPathPoints().empty());
}

}
}
