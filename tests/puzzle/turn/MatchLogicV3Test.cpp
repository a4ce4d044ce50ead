/*
 * Checks MatchLogicV3 on small hexagonal grids drawn as text: which bubbles a shot matches, which
 * objects fall for want of a hold, and what an aiming preview would take away. Apart from the test
 * that expects an empty preview, the tests build a GridPicture, let the logic name objects in it,
 * take these out with DrawWithout and compare what is left with a second picture. A wrong find
 * thus shows as a missing or surplus character. DrawWithout changes the level, so a picture serves
 * for one comparison only.
 */
#include "puzzle/turn/MatchLogicV3.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using enum TileObjectType;

// The grid without the objects that were found.
template <class Objects> std::string DrawWithout(GridPicture& level, const Objects& found)
{
    // Needs no more than a loop over pointers, so it takes a set, a vector or the result of a
    // preview. The pointers have to come from this same level.
    for (TileObject* t : found)
        level.grid.RemoveTileObject(*t);
    return level.Draw();
}

TEST(MatchLogicV3, SpreadsByColor)
{
    struct Case {
        const char* what;
        TileObjectType shot;
        // Column and row where the shot ends. Odd rows sit half a cell further right, so {1, 1}
        // touches {0, 1} and {2, 1} beside it, {1, 0} and {2, 0} above it, and {1, 2} and {2, 2}
        // below it.
        IntVec2 cell;
        const char* before;
        const char* after;
    };
    // In the rainbow case the shot touches r, g, b and y, and each of them brings in only its own
    // color. The r at {3, 2} stays, because its neighbors are a y and a t.
    const Case cases[] = {
        {"a color that nobody has", BubbleColor5, {1, 1},
            "r r y\n"
            " r . \n",
            "r r y\n"
            " r . \n"},
        {"glue and fuses match too, corners do not", BubbleColor1, {1, 1},
            "R 1 y\n"
            " r . \n"
            "y y r\n",
            ". . y\n"
            " . . \n"
            "y y .\n"},
        {"a rainbow joins groups that each keep their color", RainbowBubble, {1, 1},
            "r r g g\n"
            " b . y \n"
            "b b t r\n",
            ". . . .\n"
            " . . . \n"
            ". . t r\n"},
    };
    for (const Case& c : cases) {
        GridPicture level(c.before);
        TileObjectSet found;
        MatchLogicV3(level.playfield).FindMatchingBubbles(c.cell, c.shot, found);
        // EXPECT rather than ASSERT, so that the remaining cases still run after a failure. The
        // text in c.what tells which one failed.
        EXPECT_EQ(DrawWithout(level, found), c.after) << c.what;
    }
}

TEST(MatchLogicV3, DropsWhatNothingHolds)
{
    struct Case {
        const char* what;
        // With 2, the g at {1, 2} stays although row 1 is empty, while the b at {0, 4} falls
        // because nothing in row 3 links it to the g. The m at {3, 2} falls even though it also
        // touches the b at {2, 1}.
        int firstRow;
        const char* before;
        const char* after;
    };
    // The big wheel at {3, 2} has no direct neighbor. It is held by the r at {1, 3} or {4, 3}, two
    // steps away, and in turn holds the b at {3, 4}, also two steps away.
    const Case cases[] = {
        {"only what is connected to the top", 0,
            "r . . .\n"
            " g . y \n"
            "b . y .\n",
            "r . . .\n"
            " g . . \n"
            "b . . .\n"},
        {"an enemy is held, but holds nothing", 0,
            "r . .\n"
            " m . \n"
            ". b .\n",
            "r . .\n"
            " m . \n"
            ". . .\n"},
        {"collectibles neither fall nor hold", 0,
            "* . .\n"
            " b . \n"
            ". * .\n",
            "* . .\n"
            " . . \n"
            ". * .\n"},
        {"glue holds itself by its neighbor", 0,
            ". . . .\n"
            " . . . \n"
            "G b . G\n",
            ". . . .\n"
            " . . . \n"
            "G b . .\n"},
        {"a wheel reaches over all the cells around it, from any side", 0,
            "r . . . . . r\n"
            " r . . . . r \n"
            "r . . @ . . r\n"
            " r r . . r r \n"
            ". . . b . . .\n",
            "r . . . . . r\n"
            " r . . . . r \n"
            "r . . @ . . r\n"
            " r r . . r r \n"
            ". . . b . . .\n"},
        {"a wheel at the edge", 0,
            ". . .\n"
            " . . \n"
            "@ . .\n",
            ". . .\n"
            " . . \n"
            ". . .\n"},
        {"a conveyor that is held anywhere holds both its ends", 0,
            "r . . . .\n"
            " r . . . \n"
            ". ( - - (\n"
            " . . . b \n",
            "r . . . .\n"
            " r . . . \n"
            ". ( . . (\n"
            " . . . b \n"},
        {"also across a gap", 0,
            "r . . . . .\n"
            " ( . . - ( \n"
            ". . . . . b\n",
            "r . . . . .\n"
            " ( . . . ( \n"
            ". . . . . b\n"},
        {"a conveyor in the air", 0,
            "r . . . .\n"
            " . . . . \n"
            ". ( - - (\n",
            "r . . . .\n"
            " . . . . \n"
            ". . . . .\n"},
        {"rows above the first one serve as a ceiling", 2,
            ". r .\n"
            " . . \n"
            ". g .\n"
            " . . \n"
            "b . .\n",
            ". r .\n"
            " . . \n"
            ". g .\n"
            " . . \n"
            ". . .\n"},
        {"the ceiling holds no enemies", 2,
            ". . . .\n"
            " b b b \n"
            "g . . m\n",
            ". . . .\n"
            " b b b \n"
            "g . . .\n"},
    };
    constexpr int CONVEYOR = 65556;
    // All pieces share one groupId, which is what ties the two ends together across a gap. The
    // pieces marked '-' are reported as falling even when the ends stay: with the left end held by
    // the r at {0, 1}, the right end at {4, 2} still carries the b at {3, 3}.
    const GridLegend legend{{'(', {.type = ConveyorPortal, .groupId = CONVEYOR}}, {'-', {.type = ConveyorPortal, .variant = 1, .groupId = CONVEYOR}}};
    for (const Case& c : cases) {
        GridPicture level(c.before, legend);
        std::vector<TileObject*> falling;
        MatchLogicV3(level.playfield).FindDisconnectedObjects(falling, c.firstRow);
        EXPECT_EQ(DrawWithout(level, falling), c.after) << c.what;
    }
}

TEST(MatchLogicV3, PreviewsWhatAShotWouldDo)
{
    struct Case {
        const char* what;
        TileObjectType shot;
        IntVec2 cell;
        const char* before;
        const char* after;
    };
    // In the explosive case the shot at {0, 1} takes its neighbors, the t at {1, 1} and two b, and
    // then the t at {2, 1} and {3, 1}. The other b stay, although they touch these explosives, and
    // the t at {5, 2} borders on none of them. In the wood case the r at {4, 0} is reached through
    // the b beside the second bomb, but the r at {2, 2} is not, as only wood and an empty cell lie
    // between.
    const Case cases[] = {
        {"all neighbors but rubber, and the group", BubbleColor1, {1, 1},
            "r y y .\n"
            " u . r \n"
            ". b b r\n",
            "r . . .\n"
            " u . . \n"
            ". . . .\n"},
        {"one explosive sets off the next, but not the one behind a gap", BubbleColor1, {0, 1},
            ". . . . . .\n"
            " . t t t . \n"
            "b b b b b t\n",
            ". . . . . .\n"
            " . . . . . \n"
            ". . b b b t\n"},
        {"a color bomb takes the groups of the shot's color that touch its neighbors", BubbleColor1, {0, 0},
            ". c b r r .\n"
            " y b r . r \n",
            ". . b . . .\n"
            " . b . . . \n"},
        {"one color bomb leads to the next, but not past wood", BubbleColor1, {0, 0},
            ". c c b r .\n"
            " . w . . . \n"
            ". . r . . .\n",
            ". . . b . .\n"
            " . w . . . \n"
            ". . r . . .\n"},
        {"an explosive beetle stands one blow", BubbleColor1, {0, 0},
            ". x t\n"
            " . . \n",
            ". . t\n"
            " . . \n"},
        {"and one explosion", BubbleColor1, {0, 0},
            ". t x t\n"
            " . . . \n",
            ". . x t\n"
            " . . . \n"},
        {"nothing without a cell", BubbleColor1, GridUtils::InvalidPos, "r r\n", "r r\n"},
    };
    for (const Case& c : cases) {
        GridPicture level(c.before);
        // One object answers both previews and only the second is compared, so anything left over
        // from the first would show. In the last case a leftover {0, 0} would wipe out an r that
        // must stay.
        MatchLogicV3 logic(level.playfield);
        // The player has aimed at something else before.
        logic.PreviewObjectsToRemove({0, 0}, TileObjectType::BoosterHammer, 1, std::array{IntVec2{0, 0}, IntVec2{1, 0}, IntVec2{1, 1}});
        EXPECT_EQ(DrawWithout(level, logic.PreviewObjectsToRemove(c.cell, c.shot, 1)), c.after) << c.what;
    }
}

TEST(MatchLogicV3, PreviewsNothingForABubbleThatEndsBelowTheGrid)
{
    GridPicture level("r r r\n"
                      " g g \n");
    MatchLogicV3 logic(level.playfield);
    // The picture has rows 0 and 1, so row 2 is just below it. These cells do touch the g bubbles
    // above them, yet the preview has to stay empty.
    for (int x = 0; x < 3; x++)
        EXPECT_TRUE(logic.PreviewObjectsToRemove({x, 2}, BubbleColor3, 1).empty());
}

TEST(MatchLogicV3, PreviewsWhatActsOnCells)
{
    constexpr const char* PICTURE = "r r t t b\n"
                                    " r g . . \n";
    struct Case {
        const char* what;
        TileObjectType shot;
        // Cells that the shot acts on by itself, apart from the cell where it ends. {9, 9} lies
        // outside the picture and must simply add nothing.
        std::vector<IntVec2> cells;
        const char* after;
    };
    // The third case shows that a bubble ignores the list: the b at {4, 0} stays, and what goes
    // are the neighbors of {2, 1}, namely both t and the g.
    const Case cases[] = {
        {"the hammer hits one cell, and an explosive sets off the next", TileObjectType::BoosterHammer, {{2, 0}}, "r r . . b\n r g . . \n"},
        {"a booster on its way", BoosterShot4, {{0, 0}, {4, 0}, {9, 9}}, ". r t t .\n r g . . \n"},
        {"a bubble goes by its color", BubbleColor1, {{4, 0}}, "r r . . b\n r . . . \n"},
    };
    for (const Case& c : cases) {
        GridPicture level(PICTURE);
        MatchLogicV3 logic(level.playfield);
        EXPECT_EQ(DrawWithout(level, logic.PreviewObjectsToRemove({2, 1}, c.shot, 1, c.cells)), c.after) << c.what;
    }

    GridPicture level(PICTURE);
    // No cells are passed here, so the blast spreads from the cell itself: {0, 0} and its
    // neighbors {1, 0} and {0, 1} go, and the g at {1, 1} stays.
    level.playfield.GetBoosterShotValues().booster1ExplosionStyle = ExplosionStyle::radius_1_0;
    MatchLogicV3 logic(level.playfield);
    EXPECT_EQ(DrawWithout(level, logic.PreviewObjectsToRemove({0, 0}, BoosterShot1, 1)), ". . t t b\n . g . . \n");

    // Kaldo's bubbles match and explode.
    GridPicture kaldo("r . g b y\n");
    kaldo.playfield.GetBoosterShotValues().activeModifier = Modifiers::KaldoBooster;
    // The b at {3, 0} is the telling one: it is two steps from the shot, so a plain bubble would
    // leave it. The y is three steps away and stays.
    kaldo.playfield.GetBoosterShotValues().booster2KaldoGrobExplosionStyle = ExplosionStyle::radius_2_0;
    EXPECT_EQ(DrawWithout(kaldo, MatchLogicV3(kaldo.playfield).PreviewObjectsToRemove({1, 0}, BubbleColor1, 1)), ". . . . y\n");
}

}
}
