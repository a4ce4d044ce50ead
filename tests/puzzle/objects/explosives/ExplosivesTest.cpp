/*
 * Sets off explosives on drawn levels and checks what they take, in which order and how late. An
 * explosive is struck through ApplyDamage or Dispose, works out its cells and hits the tiles
 * there, which may set off further explosives before it is done. The outcome is read from the
 * event log, the redrawn grid, or the health and damage distance of single tiles. Color bombs also
 * need the shot registered with SetLastLaunchedBubble, and booster shots wait for
 * UpdatePostCascade before they act.
 */
#include "puzzle/tiles/IExplodingTileObject.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum TileObjectType;

// No colliders are set up here, since nothing is shot through the air: tiles are placed, struck
// and disposed of directly.
class Explosives : public testing::Test {
protected:
    GridPicture& Draw(std::string_view picture, GridLegend legend = {})
    {
        level = std::make_unique<GridPicture>(picture, std::move(legend));
        log.Clear();
        level->playfield.GetEvents().AddHandler(log);
        return *level;
    }

    // Even rows have 11 cells; odd rows have 10 and start with a blank, as they are shifted by
    // half a cell. A count of zero gives an empty picture.
    static std::string EmptyRows(int count)
    {
        std::string picture;
        for (int y = 0; y < count; y++)
            picture += y % 2 == 0 ? ". . . . . . . . . . .\n" : " . . . . . . . . . . \n";
        return picture;
    }

    // Puts a new explosive at the cell and asks which cells it would hit, without setting it off.
    // The order of the result matters, as the tests compare it too.
    std::vector<IntVec2> GetBlast(TileObjectType type, IntVec2 pos)
    {
        return level->playfield.CreateTileObjectAt(type, pos).AsExploding()->GetAffectedTiles(level->playfield);
    }

    EventLog log;
    std::unique_ptr<GridPicture> level;
};

TEST_F(Explosives, GoOffOneInsideTheOther)
{
    // The whole chain runs inside this one ApplyDamage call, so the log is complete when it
    // returns. The TNT at 1,1 is third in the round, after 0,1 and 0,0.
    Draw("r t g\n"
         " b t \n")
        .At(1, 0)
        .ApplyDamage(nullptr, level->playfield, 1);
    // The second TNT takes the green bubble before the first one's round comes to it.
    EXPECT_EQ(log.GetText(),
        "Disposed TNT 1,0 Damaged\n"
        "Disposed BubbleColor4 0,1 Popped\n"
        "Disposed BubbleColor1 0,0 Popped\n"
        "Disposed TNT 1,1 Damaged\n"
        "Disposed BubbleColor3 2,0 Popped\n");
}

TEST_F(Explosives, StayQuietUnlessTheRightThingSetsThemOff)
{
    struct Case {
        char explosive;
        DisposeReasons reason;
        bool explodes;
    };
    // Losing its hold sets off none of the kinds it is tried on. A match is enough for "2" but not
    // for "t", while damage sets off the three kinds listed with it.
    const Case CASES[] = {
        {'t', DisposeReasons::Disconnected, false},
        {'t', DisposeReasons::Matched, false},
        {'t', DisposeReasons::Damaged, true},
        {'h', DisposeReasons::Disconnected, false},
        {'c', DisposeReasons::Damaged, true},
        {'2', DisposeReasons::Matched, true},
        {'2', DisposeReasons::Damaged, true},
        {'2', DisposeReasons::Disconnected, false},
    };
    for (const Case& c : CASES) {
        SCOPED_TRACE(std::string(1, c.explosive) + ' ' + std::string(engine::GetEnumeratorName(c.reason)));
        Draw(std::string("r ") + c.explosive + '\n');
        level->At(1, 0).Dispose(level->playfield, c.reason);
        // The red neighbor tells whether there was an explosion, because the cell of the explosive
        // is empty in either case.
        EXPECT_EQ(level->Draw(), c.explodes ? ". .\n" : "r .\n");
        // Once gone, nothing sets it off any more.
        level->At(1, 0).ApplyDamage(nullptr, level->playfield, 1);
        // The disposed tile is still found at its cell, so both calls do reach it. In the quiet
        // cases a late explosion would show by the missing red bubble.
        level->At(1, 0).Dispose(level->playfield, DisposeReasons::Damaged);
        EXPECT_EQ(level->Draw(), c.explodes ? ". .\n" : "r .\n");
    }
}

TEST_F(Explosives, HitALargeBlockerOnceAndToughOnesOnlyALittle)
{
    // Both halves touch the TNT at 0,1, yet the wood goes from 3 to 2 and not to 1: the explosion
    // strikes a large blocker once and reports it once, under its left cell. The stone at 2,0 is
    // out of reach.
    Draw("W W s\n"
         " t . \n")
        .At(0, 1)
        .ApplyDamage(nullptr, level->playfield, 1);
    EXPECT_EQ(log.GetText(),
        "Disposed TNT 0,1 Damaged\n"
        "Damaged Wood2x1 0,0 2\n");
}

TEST_F(Explosives, BlastAlongRowsAndColumnsAsFarAsThePlayerSees)
{
    using V = IntVec2;
    // Rows 4 to 16 are on the screen.
    Draw(EmptyRows(17));
    // The row is taken from right to left, and the cell of the explosive itself, 5,10, is left
    // out.
    EXPECT_THAT(GetBlast(HorizontalBlast, {5, 10}),
        ElementsAre(V{10, 10}, V{9, 10}, V{8, 10}, V{7, 10}, V{6, 10}, V{4, 10}, V{3, 10}, V{2, 10}, V{1, 10}, V{0, 10}));
    // Odd rows are shifted by half a cell, so the column through x = 5 meets two cells there, 4
    // and 5, and one cell in even rows. From row 9 up to row 4 that makes 2 + 1 + 2 + 1 + 2 + 1 =
    // 9 cells.
    const std::vector<IntVec2> up = {{5, 9}, {4, 9}, {5, 8}, {4, 7}, {5, 7}, {5, 6}, {4, 5}, {5, 5}, {5, 4}};
    const std::vector<IntVec2> down = {{4, 11}, {5, 11}, {5, 12}, {5, 13}, {4, 13}, {5, 14}, {5, 15}, {4, 15}, {5, 16}};
    std::vector<IntVec2> both = up;
    both.insert(both.end(), down.begin(), down.end());
    // The way up comes first, then the way down, both outward from the explosive.
    EXPECT_EQ(GetBlast(VerticalBlast, {5, 10}), both);
    EXPECT_EQ(GetBlast(HeskMortar, {5, 10}), up);
    // Row 2 is already above the screen, so a blast that goes upwards from there has no cells
    // left.
    EXPECT_THAT(GetBlast(HeskMortar, {5, 2}), IsEmpty());
}

TEST_F(Explosives, ColorBombSpreadsTheColorThatHitIt)
{
    Draw("g . r r\n"
         " g R . \n"
         "r c b g\n"
         " . g r \n");
    TileObject& shot = level->At(1, 3);
    // The bomb takes its color from the bubble registered here. Being passed as the source of the
    // damage is not enough, as the last part of ColorBombPassesItsColorOnToTheNext shows.
    level->playfield.SetLastLaunchedBubble(&shot);
    // The blue bubble at 2,2 turns green and takes the green one at 3,2 along. The glue at 1,1
    // turns green and brings down 0,1 and 0,0. The red bubble at 2,3 does not touch the bomb and
    // stays.
    level->At(1, 2).ApplyDamage(&shot, level->playfield, 1);
    // The neighbors take the color, and what is connected to them in it goes too; other colors beyond stay.
    EXPECT_EQ(level->Draw(),
        ". . r r\n"
        " . . . \n"
        ". . . .\n"
        " . . r \n");
    EXPECT_THAT(log.GetText(),
        testing::StartsWith("Disposed ColorBomb 1,2 Damaged\n"
                            "Recolored BubbleColor4 2,2 BubbleColor3\n"
                            "Disposed BubbleColor4 2,2 Matched\n"));
    EXPECT_THAT(log.GetText(), testing::HasSubstr("Recolored GlueBubble1 1,1 GlueBubble3\n"));
    EXPECT_THAT(log.GetText(), testing::Not(testing::HasSubstr("Recolored BubbleColor3")));
}

TEST_F(Explosives, ColorBombLetsARainbowSpreadBeforeAnythingPops)
{
    Draw("r . i c b g r\n", {{'i', {.type = IceBubble1}}});
    TileObject& rainbow = level->playfield.CreateTileObjectAt(RainbowBubble, {1, 0});
    level->playfield.SetLastLaunchedBubble(&rainbow);
    log.Clear();
    // On the right the blue bubble becomes a rainbow and matches the green one at 5,0, but the
    // match does not run on to the red one at 6,0. On the left the ice becomes a rainbow too and
    // joins the shot at 1,0 and the red bubble at 0,0.
    level->At(3, 0).ApplyDamage(&rainbow, level->playfield, 1);
    // The match takes one health of the ice, the explosion the other.
    EXPECT_EQ(log.GetText(),
        "Disposed ColorBomb 3,0 Damaged\n"
        "Recolored BubbleColor4 4,0 RainbowBubble\n"
        "Disposed BubbleColor4 4,0 Matched\n"
        "Disposed BubbleColor3 5,0 Matched\n"
        "Recolored IceBubble1 2,0 RainbowBubble\n"
        "Damaged IceBubble1 2,0 1\n"
        "Disposed RainbowBubble 1,0 Matched\n"
        "Disposed BubbleColor1 0,0 Matched\n"
        "Disposed IceBubble1 2,0 Damaged\n");
    EXPECT_EQ(level->At(0, 0).GetDistanceFromDamageSource(), 18);
}

TEST_F(Explosives, TellHowLateTheirBlowsAre)
{
    // Notes the distance a tile has while the event is told, because it can differ once the blow
    // is over: in the picture "s 2" the stone says 3 during the event and 0 afterwards.
    struct Delay : EventLog {
        void Damaged(TileObject& t) override { steps = t.GetDistanceFromDamageSource(); }
        void Recolored(TileObject& t, TileObjectType) override { steps = t.GetDistanceFromDamageSource(); }
        int steps = 0;
    };
    Delay told;
    for (const auto& [picture, delay] : {std::pair("s t\n", 3), std::pair("S S t\n", 3), std::pair("s 2\n", 0)}) {
        // The explosive is drawn last, so it is the last tile in the list.
        TileObject& explosive = *Draw(picture).grid.GetTileObjects().back();
        level->playfield.GetEvents().AddHandler(told);
        // The explosive is struck at step 3, and its neighbor is told the same number, not one
        // more.
        explosive.SetDistanceFromDamageSource(3);
        explosive.ApplyDamage(nullptr, level->playfield, 1);
        EXPECT_EQ(level->At(0, 0).GetHealth(), 3);
        EXPECT_EQ(told.steps, 3) << picture;
        EXPECT_EQ(level->At(0, 0).GetDistanceFromDamageSource(), delay) << picture;
    }

    // The neighbors of a color bomb change color right after it, long before they pop.
    TileObject& shot = Draw("r c b\n").At(0, 0);
    level->playfield.GetEvents().AddHandler(told);
    level->playfield.SetLastLaunchedBubble(&shot);
    level->At(1, 0).ApplyDamage(&shot, level->playfield, 1);
    // No distance was set before this blow, so the count starts at the bomb and the recolored
    // neighbor is one step away.
    EXPECT_EQ(told.steps, 1);
}

TEST_F(Explosives, ColorBombPassesItsColorOnToTheNext)
{
    const std::string_view picture = "g r c c r g\n"
                                     " . . . . . \n";
    Draw(picture);
    TileObject& shot = level->playfield.CreateTileObjectAt(BubbleColor3, {1, 1});
    level->playfield.SetLastLaunchedBubble(&shot);
    // The shot at 1,1 touches the first bomb but not the second. The red bubble at 4,0 still turns
    // green and matches the one behind it, which shows that the second bomb got its color from the
    // first.
    level->At(2, 0).ApplyDamage(&shot, level->playfield, 1);
    EXPECT_EQ(level->Draw(),
        ". . . . . .\n"
        " . . . . . \n");

    // What the first has matched, the second leaves alone.
    Draw(". c c .\n"
         " . r . \n"
         ". i . g\n",
        {{'i', {.type = IceBubble3}}});
    // The green bubble at 3,2 is away from the bombs and just lends its color; it is neither
    // connected nor harmed.
    level->playfield.SetLastLaunchedBubble(&level->At(3, 2));
    level->At(1, 0).ApplyDamage(&level->At(3, 2), level->playfield, 1);
    EXPECT_EQ(level->Draw(),
        ". . . .\n"
        " . . . \n"
        ". i . g\n");
    // The ice starts with 2 health and loses one to the match with the bubble at 1,1. Both bombs
    // touch that bubble, so a second match would have destroyed the ice.
    EXPECT_EQ(level->At(1, 2).GetHealth(), 1);

    // Unless the player's bubble brings a color, both are no more than TNT.
    Draw(picture);
    // The green bubble is passed as the source, but no launched bubble was registered on this new
    // level, so the bombs have no color to spread. They pop their red neighbors and leave the
    // green ones at the ends.
    level->At(2, 0).ApplyDamage(&level->At(0, 0), level->playfield, 1);
    EXPECT_EQ(level->Draw(),
        "g . . . . g\n"
        " . . . . . \n");
    EXPECT_THAT(log.GetText(), testing::Not(testing::HasSubstr("Recolored")));
}

TEST_F(Explosives, PreviewCountsDamageWithoutDoingAny)
{
    Draw("2 t\n");
    // BeginPreview has to come first, as PreviewDamage adds to the count it starts. True means
    // that the damage so far would set the explosive off; here one point is enough.
    level->At(0, 0).AsExploding()->BeginPreview();
    EXPECT_TRUE(level->At(0, 0).AsExploding()->PreviewDamage(1));
    EXPECT_EQ(level->Draw(), "2 t\n");
}

TEST_F(Explosives, BlowUpAWholeLevelAtOnce)
{
    // 100 rows of 11 and 100 rows of 10 make 2100 charges. One blow at the corner has to carry
    // through them within a single call, so the chain must cope with great depth.
    std::string picture = EmptyRows(200);
    std::ranges::replace(picture, '.', 't');
    Draw(picture);
    level->At(0, 0).ApplyDamage(nullptr, level->playfield, 1);
    EXPECT_EQ(level->Draw(), EmptyRows(200));
}

TEST_F(Explosives, BoosterShotsHitAsTheirCharactersDo)
{
    struct Case {
        TileObjectType shot;
        std::array<int, 3> healths;
    };
    // The stones start with 4 health, so a damage of 3 leaves 1. BoosterShot5_secondary deals the
    // same damage in the secondary style, which spares the stones beside it. The last two shots
    // take one point from each stone instead.
    for (const Case& c :
        {Case{BoosterShot1, {1, 1, 1}}, Case{BoosterShot5_secondary, {4, 1, 4}}, Case{BrukkBooster, {3, 3, 3}}, Case{WistroBooster, {3, 3, 3}}}) {
        BoosterShotValues& values = Draw("s s s\n").playfield.GetBoosterShotValues();
        values.booster1ExplosionStyle = values.booster2ExplosionStyle = ExplosionStyle::radius_1_0;
        values.booster1ExplosionStyleSecondary = ExplosionStyle::oneTile;
        values.booster1ExplosionDamage = 3;
        // The shot lies over the stone at 1,0 without replacing it, which is why three stones are
        // still found below.
        level->playfield.CreateTileObjectAt(c.shot, {1, 0}).UpdatePostCascade(level->playfield);
        for (int x = 0; x < 3; x++)
            EXPECT_EQ(level->At(x, 0).GetHealth(), c.healths[static_cast<std::size_t>(x)]) << engine::GetEnumeratorName(c.shot);
    }
}

TEST_F(Explosives, BoosterShotHitsItsPatternInTheNextPassAndIsGone)
{
    Draw("r g s\n"
         " b . \n");
    level->playfield.GetBoosterShotValues().booster1ExplosionStyle = ExplosionStyle::radius_1_0;
    level->playfield.GetBoosterShotValues().booster1ExplosionDamage = 3;
    TileObject& shot = level->playfield.CreateTileObjectAt(BoosterShot1, {1, 0});
    EXPECT_EQ(level->At(1, 0).GetTileObjectType(), BubbleColor3);

    // Creating the shot harmed nothing; this pass does. It returns true when the shot has gone
    // off, and false for the shot at row -1 below, outside the grid.
    EXPECT_TRUE(shot.UpdatePostCascade(level->playfield));
    EXPECT_EQ(level->Draw(),
        ". . s\n"
        " . . \n");
    EXPECT_EQ(level->At(2, 0).GetHealth(), 1);
    EXPECT_EQ(shot.GetDisposeReason(), DisposeReasons::Popped);

    EXPECT_FALSE(level->playfield.CreateTileObjectAt(BoosterShot1, {1, -1}).UpdatePostCascade(level->playfield));
}

}
}
