#include "engine/ui/Image.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

// A column of single bubbles from the top down to the given row.
std::string DrawColumn(int height, int lowestRow)
{
    std::string picture;
    for (int y = 0; y < height; ++y)
        picture += y <= lowestRow ? (y & 1 ? " r \n" : "r .\n") : (y & 1 ? " . \n" : ". .\n");
    return picture;
}

int FindTopRowWithView(ShownLevel& shown)
{
    int row = 0;
    while (!shown.Find(0, row))
        ++row;
    return row;
}

TEST(GridView, CreatesRowsFromTheBottomAsTheyComeIntoReach)
{
    struct Case {
        int height;
        int lowestRow;
        int topRowWithView;
        int firstEmptyRow;
    };
    for (const Case& c : std::initializer_list<Case>{
             {.height = 12, .lowestRow = 3, .topRowWithView = 0, .firstEmptyRow = 8},
             {.height = 60, .lowestRow = 59, .topRowWithView = 30, .firstEmptyRow = 59},
             // 25 rows are there already, from the lowest bubble upwards.
             {.height = 60, .lowestRow = 55, .topRowWithView = 30, .firstEmptyRow = 55},
             {.height = 60, .lowestRow = 54, .topRowWithView = 20, .firstEmptyRow = 54},
         }) {
        SCOPED_TRACE(c.lowestRow);
        ShownLevel shown(DrawColumn(c.height, c.lowestRow));
        EXPECT_EQ(FindTopRowWithView(shown), c.topRowWithView);
        EXPECT_EQ(shown.gridView->GetFirstEmptyRow(), c.firstEmptyRow);

        shown.gridView->CreateAllLines();
        EXPECT_EQ(FindTopRowWithView(shown), 0);
        EXPECT_EQ(shown.gridView->GetTileObjectViews().size(), shown.level.grid.GetTileObjects().size());
    }
}

TEST(GridView, HoldsTheRowsBelowAClosedLock)
{
    std::string picture = DrawColumn(34, 33);
    picture[20 * 4] = '=';
    ShownLevel shown(picture);
    EXPECT_EQ(shown.gridView->GetFirstEmptyRow(), 29);

    TileObjectView& view = shown.View(0, 29);
    EXPECT_NEAR(view.GetObject().GetWorldPosition().y, shown.gridView->GetGridBottomLineTargetY(), .001);
}

TEST(GridView, ShowsGoalsByTheLevelsObjective)
{
    const auto getPicture = [](LevelObjectiveType objective) {
        Level rules;
        rules.levelObjectiveType = objective;
        ShownLevel shown("! r\n", rules);
        return shown.View(0, 0).GetSpriteRenderer()->GetPicture().GetText();
    };
    EXPECT_EQ(getPicture(LevelObjectiveType::RescueTirlets), "tiles/captive-tirlo");
    EXPECT_EQ(getPicture(LevelObjectiveType::RescueGroblets), "tiles/captive-grob");
    EXPECT_EQ(getPicture(LevelObjectiveType::OpenAllLocks), "tiles/key-bubble");
}

TEST(GridView, ShowsABlockOfTwoCellsOnceAndNeverUpsideDown)
{
    const auto getBlock = [](Directions direction) { return TileObjectSpec{.type = TileObjectType::Wood2x1, .direction = direction, .groupId = 1}; };
    ShownLevel shown(". 1 . .\n"
                     " . r . \n",
        {}, {{'1', getBlock(Directions::DownLeft)}});
    EXPECT_FALSE(shown.Find(0, 1));
    const engine::SceneObject& picture = shown.View(1, 0).GetSpriteRenderer()->GetObject();
    const engine::Vec2 middle = (TileObjectView::GetTileObjectViewPosition({1, 0}) + TileObjectView::GetTileObjectViewPosition({0, 1})) / 2;
    const engine::Vec2 shownAt = picture.GetWorldPosition() - shown.gridView->GetGlobalSpaceOffset();
    EXPECT_NEAR(Distance(shownAt, middle), 0, .001);
    EXPECT_GT(picture.GetWorld().up.y, 0);
}

// Whatever happened to a view, the next bubble that it shows is a new one.
TEST(GridView, GivesViewsOutAsNew)
{
    ShownLevel shown("r R\n"
                     " r \n");
    TileObjectView& view = shown.View(0, 0);
    ASSERT_EQ(view.GetObject().GetChildren().size(), 1U) << "resin of the neighbour";
    view.Wobble({.direction = {1, 0}, .cycles = 1, .strength = .5F, .duration = 2, .startDelay = 0, .scaleFactor = 1});
    view.GetSpriteRenderer()->SetColour({1, 0, 0, .2F});
    shown.Step(.3);
    ASSERT_NE(view.GetObject().GetScale().x, 1);

    const TileObject& bubble = shown.level.At(0, 0);
    view.HandleDisposed();
    EXPECT_FALSE(GridView::GetView(bubble)) << "its former bubble would animate what others show";
    engine::SceneObject& slot = *shown.catapult;
    TileObjectView& next = shown.gridView->CreateDetachedTileObjectView(TileObjectType::BubbleColor1, slot);
    ASSERT_EQ(&next, &view);
    shown.Step(.1);
    EXPECT_EQ(next.GetObject().GetPlacement(), engine::Placement());
    EXPECT_EQ(next.GetSpriteRenderer()->GetColour(), engine::Colour());
    EXPECT_TRUE(next.GetObject().GetChildren().empty());
    EXPECT_TRUE(next.GetNeighbours().empty());
    EXPECT_FALSE(next.GetTileObject());

    // And again: a view comes back as often as it goes.
    next.HandleDisposed();
    EXPECT_EQ(&shown.gridView->CreateDetachedTileObjectView(TileObjectType::BubbleColor1, slot), &view);
}

}
}
