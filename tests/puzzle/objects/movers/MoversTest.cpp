/*
 * Checks how rotating wheels and conveyors carry objects through a hex grid that is written as
 * text. A case draws a level, usually lets its movers act, and compares the picture, the event log
 * or single objects with what is expected. Draw builds a fresh level and attaches the log to it,
 * Move empties the log and updates the living movers, and GetPicture turns the result back into
 * text. Where one mover has to act alone, its UpdateMoverTargets is called directly. Positions are
 * column, then row, and odd rows are shifted to the right and hold one cell less.
 */
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

using enum TileObjectType;

// The end points and the belt pieces share this group id, which ties them together as one
// conveyor.
constexpr int CONVEYOR = 9;

// A level in which wheels are drawn as "@", those that turn the other way as "%", and the end points of a conveyor as ">".
class Movers : public testing::Test {
protected:
    // Replaces the level, so a case may call it several times, but references into the former
    // level do not survive that. The belt is passed apart from the picture because its pieces lie
    // under other objects, where one letter per cell cannot show both.
    GridPicture& Draw(std::string_view picture, const std::vector<IntVec2>& belt = {})
    {
        level = std::make_unique<GridPicture>(
            picture, GridLegend{{'%', {.type = RotatingWheel, .variant = 1}}, {'>', {.type = ConveyorPortal, .groupId = CONVEYOR}}});
        // The pieces are created in the order given, and that order is the way the conveyor runs,
        // whatever their positions are.
        for (const IntVec2 pos : belt)
            level->playfield.GetTileObjectFactory().CreateTileObject(
                {.type = ConveyorPortal, .pos = pos, .variant = 1, .groupId = CONVEYOR}, level->grid);
        // Setup has to wait until the ends and all belt pieces are in the grid, because the ends
        // look at the whole conveyor.
        for (TileObject* t : level->grid.GetTileObjects())
            t->Setup(level->playfield);
        // Emptied and attached only after the setup, so that the log starts with what the case
        // itself causes.
        log.Clear();
        level->playfield.GetEvents().AddHandler(log);
        return *level;
    }

    // Lets each mover act once, in the order in which the grid lists them. The log is emptied
    // first, so afterwards it holds the events of this one move.
    std::string Move()
    {
        log.Clear();
        // A case may dispose a mover and move on without a cleanup. The grid can then still list
        // it, but it must not act any more.
        for (MoverTileObject* mover : level->grid.GetMoverObjects())
            if (mover->IsAlive())
                mover->UpdateMoverTargets(level->playfield);
        return GetPicture();
    }

    // Expected pictures write "@" for a wheel of either direction, so the other letter is mapped
    // to it before comparing.
    std::string GetPicture() const
    {
        std::string picture = level->Draw();
        std::ranges::replace(picture, '%', '@');
        return picture;
    }

    // Declared before the level and therefore destroyed after it, as the level's events refer to
    // this handler.
    EventLog log;
    std::unique_ptr<GridPicture> level;
};

TEST_F(Movers, WheelsTurnTheirRingByOneCell)
{
    struct Case {
        const char* before;
        const char* after;
    };
    // In the first picture r goes clockwise from 1,0 to 2,0, g from there to 2,1, and y comes up
    // from 0,1 to 1,0. Variant 1 sends r to 0,1 instead. With the lock at 1,0, y skips that cell
    // and lands on 2,0. In the last picture b skips the cells off the board and comes from 0,3 to
    // 0,1.
    for (const auto& [before, after] : std::initializer_list<Case>{
             {". r g .\n"
              " y @ b \n"
              ". p o .\n",
                 ". y r .\n"
                 " p @ g \n"
                 ". o b .\n"},
             {". r g .\n"
              " y % b \n"
              ". p o .\n",
                 ". g b .\n"
                 " r @ o \n"
                 ". y p .\n"},
             // Around a lock, which stays.
             {". = g .\n"
              " y @ b \n"
              ". p o .\n",
                 ". = y .\n"
                 " p @ g \n"
                 ". o b .\n"},
             // Gaps turn as well.
             {". r . .\n"
              " y @ . \n"
              ". . . .\n",
                 ". y r .\n"
                 " . @ . \n"
                 ". . . .\n"},
             // At the edge of the board the rest of the ring turns.
             {"r g .\n"
              " . . \n"
              "@ y .\n"
              " b . \n",
                 "r g .\n"
                 " b . \n"
                 "@ . .\n"
                 " y . \n"},
         }) {
        Draw(before);
        EXPECT_EQ(Move(), after) << before;
    }
}

TEST_F(Movers, WheelTellsWhatItMovedInTheOrderOfTheTurn)
{
    Draw(". r g .\n"
         " y @ b \n"
         ". p o .\n");
    // Nobody sees what is gone.
    level->At(2, 1).Dispose(level->playfield, DisposeReasons::Popped);
    Move();
    // A line gives the type, where the object is now, and then from where to where it went. Each
    // one starts at the cell the line before moved into, and the wheel's own event closes the
    // turn.
    EXPECT_EQ(log.GetText(),
        "Relocated BubbleColor6 1,2 2,2 to 1,2\n"
        "Relocated BubbleColor5 0,1 1,2 to 0,1\n"
        "Relocated BubbleColor2 1,0 0,1 to 1,0\n"
        "Relocated BubbleColor1 2,0 1,0 to 2,0\n"
        "Relocated BubbleColor3 2,1 2,0 to 2,1\n"
        "MoverMoved RotatingWheel 1,1 RotateCW\n");

    // At the edge one may stay where it is.
    Draw("r . .\n"
         " . @ \n"
         ". r b\n");
    EXPECT_EQ(Move(),
        "r . .\n"
        " r @ \n"
        ". . b\n");
    // The bubble b at 2,2 kept its cell, so it has no line. Only real changes of place are told.
    EXPECT_EQ(log.GetText(),
        "Relocated BubbleColor1 0,1 1,2 to 0,1\n"
        "MoverMoved RotatingWheel 1,1 RotateCW\n");
}

TEST_F(Movers, BreakingWheelTakesItsNeighborsAlongButNoEnemies)
{
    Draw(". r w .\n"
         " m @ s \n"
         ". . . .\n");
    // The wheel goes, and r and w with it. The two other neighbors stay: s is left with a health
    // of 1, while m keeps its full health.
    level->At(1, 1).ApplyDamage(nullptr, level->playfield, 2);
    EXPECT_EQ(level->Draw(),
        ". . . .\n"
        " m . s \n"
        ". . . .\n");
    EXPECT_EQ(level->At(2, 1).GetHealth(), 1);
    EXPECT_EQ(level->At(0, 1).GetHealth(), level->At(0, 1).GetMaxHealth());

    // On a running conveyor it spares nobody.
    Draw("> m @ . >\n", {{1, 0}, {2, 0}, {3, 0}});
    // Here m lies on the belt next to the wheel, and the same damage removes it too.
    level->At(2, 0).ApplyDamage(nullptr, level->playfield, 2);
    EXPECT_EQ(level->Draw(), "> . . . >\n");
}

TEST_F(Movers, ConveyorMovesEverythingOnByOneCellAndBackThroughItsPortals)
{
    Draw("> r g b >\n", {{1, 0}, {2, 0}, {3, 0}});
    EXPECT_EQ(Move(), "> b r g >\n");
    // The one that went through the portals comes first, from 3,0 to 1,0. That frees 3,0 for g,
    // which in turn frees 2,0 for r.
    EXPECT_EQ(log.GetText(),
        "Relocated BubbleColor4 1,0 3,0 to 1,0\n"
        "Relocated BubbleColor3 3,0 2,0 to 3,0\n"
        "Relocated BubbleColor1 2,0 1,0 to 2,0\n");

    // The order of its pieces decides about the way, and gaps move along.
    Draw("> r . b >\n", {{3, 0}, {2, 0}, {1, 0}});
    // The belt now runs from column 3 to column 1. So b steps to 2, the gap goes to 1, and r
    // leaves at the end and comes back in at 3.
    EXPECT_EQ(Move(), "> . b r >\n");
}

TEST_F(Movers, BothEndsKnowTheWholeConveyor)
{
    Draw("> . . >\n"
         " . . . \n"
         ". . . .\n",
        {{0, 1}, {1, 2}, {2, 1}});
    const auto& first = dynamic_cast<ConveyorPortalTileObject&>(level->At(0, 0));
    const auto& second = dynamic_cast<ConveyorPortalTileObject&>(level->At(3, 0));
    // One of the two ends is the controller, here the one at 0,0, yet both answer the questions
    // about pair and belt alike.
    EXPECT_TRUE(first.IsController());
    EXPECT_FALSE(second.IsController());
    EXPECT_EQ(first.GetPortalPair(), &second);
    EXPECT_EQ(second.GetPortalPair(), &first);
    EXPECT_EQ(first.GetBelt(), second.GetBelt());
    // The lowest piece is the one with the largest row, here 1,2. When the other end is disposed,
    // the value drops to 0 at once, without a cleanup.
    EXPECT_EQ(second.GetLowestBeltPosition(), 2);
    level->At(0, 0).Dispose(level->playfield, DisposeReasons::Damaged);
    EXPECT_EQ(second.GetLowestBeltPosition(), 0);
}

// The view plays a sound with each move, and lets the portals flash only when something comes through.
TEST_F(Movers, ConveyorTellsTheView)
{
    // Both callbacks write into one text, which makes their order visible as well as their number.
    struct View : HeadlessGridView {
        void OnConveyorMoved() override { log += "moved "; }
        void OnConveyorTeleported(ConveyorPortalTileObject&) override { log += "teleported "; }
        std::string log;
    };
    // Built by hand in order to pass in its own view. What the playfield is given is declared
    // before it and so outlives it.
    const EngineConfig config;
    GameRandom random{1};
    engine::SignalHub signals;
    View view;
    Playfield playfield(GameGrid(4, 1), std::make_unique<TileObjectFactory>(config, TileObject::BubbleColorCount, random),
        {.random = random, .gridView = view, .signals = signals});
    GameGrid& grid = playfield.GetGrid();
    for (const int x : {0, 1, 2, 3})
        playfield.GetTileObjectFactory().CreateTileObject(
            {.type = ConveyorPortal, .pos = {x, 0}, .variant = x == 0 || x == 3 ? 0 : 1, .groupId = CONVEYOR}, grid);
    playfield.GetTileObjectFactory().CreateTileObject({.type = BubbleColor1, .pos = {2, 0}}, grid);
    for (TileObject* t : grid.GetTileObjects())
        t->Setup(playfield);
    auto& conveyor = dynamic_cast<MoverTileObject&>(*grid.GetTileObjectAtPosition({0, 0}));
    conveyor.UpdateMoverTargets(playfield);
    conveyor.UpdateMoverTargets(playfield);
    // The first update takes the bubble from 2 to 3, which is a plain move. The second takes it
    // from 3 through the portals to 1, and the flash is told before the move.
    EXPECT_EQ(view.log, "moved teleported moved ");
}

TEST_F(Movers, ConveyorStopsForGoodWithoutOneOfItsPortals)
{
    for (const int brokenEnd : {0, 4}) {
        Draw("> r . . >\n", {{1, 0}, {2, 0}, {3, 0}});
        // The end that remains: 4 when 0 is broken, and 0 when 4 is broken.
        const auto& conveyor = dynamic_cast<ConveyorPortalTileObject&>(level->At(4 - brokenEnd, 0));
        level->At(brokenEnd, 0).Dispose(level->playfield, DisposeReasons::Damaged);
        // Left are the bubble and the other end. The three belt pieces went along with the broken
        // portal.
        EXPECT_EQ(std::ranges::count_if(level->grid.GetTileObjects(), &TileObject::IsAlive), 2);
        EXPECT_NE(log.GetText().find("Disposed ConveyorPortal 3,0 Disconnected\n"), std::string::npos);
        EXPECT_FALSE(conveyor.IsActive());
        level->grid.Cleanup();
        EXPECT_EQ(Move(), brokenEnd == 0 ? ". r . . >\n" : "> r . . .\n");
    }
}

// The wheel keeps what lies on its ring, and nothing runs into that.
TEST_F(Movers, ConveyorPassesBesideAWheel)
{
    Draw(". . . . . .\n"
         " . . @ . . \n"
         "> r g . b >\n",
        {{1, 2}, {2, 2}, {3, 2}, {4, 2}});
    // Updated alone, because Move would also turn the wheel and mix both effects in the picture.
    auto& conveyor = dynamic_cast<MoverTileObject&>(level->At(0, 2));
    conveyor.UpdateMoverTargets(level->playfield);
    // The ring covers 2,2 and 3,2, so g is held. That blocks r behind it, and b cannot come
    // through to 1,2 while r is there.
    EXPECT_EQ(GetPicture(),
        ". . . . . .\n"
        " . . @ . . \n"
        "> r g . b >\n");
    level->At(1, 2).Dispose(level->playfield, DisposeReasons::Popped);
    level->grid.Cleanup();
    conveyor.UpdateMoverTargets(level->playfield);
    EXPECT_EQ(GetPicture(),
        ". . . . . .\n"
        " . . @ . . \n"
        "> b g . . >\n");

    // Also when the conveyor comes first in the level.
    Draw("> r g b . >\n"
         " . . @ . . \n"
         ". . . . . .\n",
        {{1, 0}, {2, 0}, {3, 0}, {4, 0}});
    dynamic_cast<MoverTileObject&>(level->At(0, 0)).UpdateMoverTargets(level->playfield);
    EXPECT_EQ(GetPicture(),
        "> r g b . >\n"
        " . . @ . . \n"
        ". . . . . .\n");

    // Once the wheel is broken, the conveyor takes over what it held.
    Draw("> . s . . >\n"
         " . . @ . . \n"
         ". . . . . .\n",
        {{1, 0}, {2, 0}, {3, 0}, {4, 0}});
    level->At(2, 1).Dispose(level->playfield, DisposeReasons::Damaged);
    // The wheel is disposed but not cleaned up, and it already holds nothing: s goes from 2,0 to
    // 3,0.
    EXPECT_EQ(Move(),
        "> . . s . >\n"
        " . . . . . \n"
        ". . . . . .\n");
}

TEST_F(Movers, ConveyorCarriesAWheelWithItsTurningRing)
{
    const std::vector<IntVec2> belt{{1, 1}, {2, 1}, {3, 1}};
    Draw(". r g . . .\n"
         " y @ b . . \n"
         ". p o . . .\n"
         " . . . . . \n"
         "> . . . . >\n",
        belt);
    EXPECT_EQ(Move(),
        ". . y r . .\n"
        " . p @ g . \n"
        ". . o b . .\n"
        " . . . . . \n"
        "> . . . . >\n");
    // The ring turns and shifts in one step, so a bubble is told once with the sum of both.
    // BubbleColor6 turns from 2,2 to 1,2 and is shifted back to 2,2, which is told although its
    // cell is the same. BubbleColor5 turns from 1,2 to 0,1 and ends at 1,1.
    EXPECT_EQ(log.GetText(),
        "MoverMoved RotatingWheel 2,1 RotateCW\n"
        "Relocated RotatingWheel 2,1 1,1 to 2,1\n"
        "Relocated BubbleColor6 2,2 2,2 to 2,2\n"
        "Relocated BubbleColor5 1,1 1,2 to 1,1\n"
        "Relocated BubbleColor2 2,0 0,1 to 2,0\n"
        "Relocated BubbleColor1 3,0 1,0 to 3,0\n"
        "Relocated BubbleColor3 3,1 2,0 to 3,1\n"
        "Relocated BubbleColor4 3,2 2,1 to 3,2\n");

    // Once the conveyor is broken, the wheel turns by itself.
    level->At(0, 4).Dispose(level->playfield, DisposeReasons::Damaged);
    EXPECT_EQ(Move(),
        ". . p y . .\n"
        " . o @ r . \n"
        ". . b g . .\n"
        " . . . . . \n"
        ". . . . . >\n");
}

TEST_F(Movers, WheelTakesWhatLiesOnTheBeltAroundIt)
{
    // These were shot there, so nobody carries them yet.
    Draw(". . . . . .\n"
         " . . @ . . \n"
         ". . . . . .\n"
         " . . . . . \n"
         "> . . . . >\n",
        {{1, 1}, {2, 1}, {3, 1}, {4, 1}});
    level->playfield.CreateTileObjectAt(BubbleColor1, {1, 1});
    level->playfield.CreateTileObjectAt(BubbleColor3, {3, 1});
    // The red bubble turns from 1,1 to 2,0 and is shifted to 3,0. The green one turns from 3,1 to
    // 3,2 and ends at 4,2. The belt does not move them a second time.
    EXPECT_EQ(Move(),
        ". . . r . .\n"
        " . . . @ . \n"
        ". . . . g .\n"
        " . . . . . \n"
        "> . . . . >\n");

    // The green bubble would come to where the ring turns the red one, and waits.
    Draw(". . . . . .\n"
         " . @ r . . \n"
         ". . . . . .\n"
         " . . . g . \n"
         "> . . . . >\n",
        {{3, 3}, {3, 2}, {1, 1}, {2, 1}});
    // Red turns from 2,1 to 2,2 and is shifted to 3,2. That is the next belt cell for green at
    // 3,3.
    EXPECT_EQ(Move(),
        ". . . . . .\n"
        " . . @ . . \n"
        ". . . r . .\n"
        " . . . g . \n"
        "> . . . . >\n");
}

TEST_F(Movers, ConveyorStaysWhenAWheelHasNoRoom)
{
    // In the second picture the wheel would go to 2,1, and its ring would then cover 3,0, where b
    // lies outside the old ring.
    for (const auto& [picture, next] : std::initializer_list<std::pair<const char*, IntVec2>>{
             // Its ring would leave the board.
             {". . . . . .\n"
              " . @ . . . \n"
              ". . . . . .\n"
              " . . . . . \n"
              "> . . . . >\n",
                 {0, 1}},
             // A bubble that does not move is in its way.
             {". r . b . .\n"
              " . @ . . . \n"
              ". . . . . .\n"
              " . . . . . \n"
              "> . . . . >\n",
                 {2, 1}},
         }) {
        Draw(picture, {{1, 1}, next});
        EXPECT_EQ(Move(), picture);
        // The wheel does not turn in place either, as that would be logged.
        EXPECT_EQ(log.GetText(), "");
    }
}

TEST_F(Movers, ShotsMeetTheEndsOfAConveyorButNotItsBelt)
{
    Draw("> . >\n", {{1, 0}});
    GameCollision& collision = level->playfield.GetCollision();
    collision.SetupColliders(level->grid);
    collision.SetClipRect(engine::Rect::Around({}, {20, 20}));
    for (const int x : {0, 1, 2}) {
        const engine::Vec2 target = GridUtils::HexToCoord({x, 0});
        // The shot comes from below, straight at the cell. Columns 0 and 2 hold the ends, column 1
        // only a belt piece.
        EXPECT_EQ(collision.FindCollision(BubbleColor1, target - engine::Vec2{0, 5}, target, 0.1F).has_value(), x != 1);
    }
}

TEST_F(Movers, WhatIsCarriedIntoThePlayAreaCanBeHit)
{
    Draw(". r . .\n"
         " . @ . \n"
         ". . . .\n");
    GameCollision& collision = level->playfield.GetCollision();
    collision.SetupColliders(level->grid);
    const engine::Vec2 target = GridUtils::HexToCoord({2, 0});
    // Set so narrowly that r starts outside at 1,0 and gets in by the turn to 2,0. The colliders
    // are not set up again after that.
    collision.SetClipRect(engine::Rect::Around(target, {0.4F, 0.4F}));
    Move();
    const auto hit = collision.FindCollision(BubbleColor1, target - engine::Vec2{0, 5}, target, 0.1F);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->tileObjectHit, level->Find(2, 0));
}

}
}
