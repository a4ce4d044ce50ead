/*
 * Lets enemies walk, ride, fly, fall and explode on drawn levels and checks where they end up and
 * what they report. A turn is one call of Move, in which an enemy looks round for a cell where
 * something holds it; a walking enemy notices a lost hold there and not when its support goes.
 * Flying enemies react to the disposal itself: Disconnected makes them look for a place higher up.
 * As the choice is random, tests repeat a picture with many seeds or compare the random numbers
 * that were used.
 */
#include "engine/core/Log.h"
#include "foundation/ListExtensions.h"
#include "puzzle/objects/movers/OneTileMovingEnemyTileObject.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gtest/gtest.h>
#include <set>

namespace zarn {
namespace {

using enum TileObjectType;

// Enemies are drawn as "m" (walks), "x" (walks and explodes) and "n" (flies).
class Enemies : public testing::Test {
protected:
    GridPicture& Draw(std::string_view picture, GridLegend legend = {})
    {
        level = std::make_unique<GridPicture>(picture, std::move(legend));
        log.Clear();
        level->playfield.GetEvents().AddHandler(log);
        return *level;
    }

    void Move()
    {
        // Stunned and defeated enemies have to be passed over, since the list can still hold them.
        for (MovingEnemyTileObject* enemy : level->grid.GetMovingBlockers())
            if (enemy->IsAbleToMove())
                enemy->UpdatePostMovingEnemy(level->playfield);
    }

    // Where the only enemy of the level gets to, with many different chances.
    std::set<std::string> FindWays(std::string_view picture, const std::function<void()>& act, const GridLegend& legend = {})
    {
        // A set drops repeated cells, so comparing it with the expected ones checks two things at
        // once: no other cell was chosen, and 39 seeds were enough to reach each of them.
        std::set<std::string> cells;
        for (int seed = 1; seed < 40; seed++) {
            // The seed is set after drawing and before act, so the choices made in act depend on
            // it alone and not on what drawing used.
            Draw(picture, legend).random.SetSeed(seed * 1000);
            act();
            // A disposed enemy is still at the front of the list, as nothing cleans up the grid
            // here.
            const TileObject& enemy = *level->grid.GetMovingBlockers().front();
            cells.insert(enemy.IsAlive() ? enemy.GetTilePos().ToString() : "gone");
        }
        return cells;
    }

    EventLog log;
    std::unique_ptr<GridPicture> level;
};

using Cells = std::set<std::string>;

TEST_F(Enemies, WalkToFreeCellsWhereSomethingHoldsThem)
{
    struct Case {
        const char* picture;
        Cells cells;
    };
    const engine::LogCapture quiet;
    const GridLegend legend{{'|', {.type = LaserGateColor1, .groupId = 3}}};
    // In the first picture the red bubble at 0,0 holds what is next to it. One step from the enemy
    // at 1,1 that leaves two cells: 1,0 beside the bubble and 0,1 below it.
    for (const auto& [picture, cells] : std::initializer_list<Case>{
             {"r . . .\n"
              " . m . \n"
              ". . . .\n"
              " . . . \n",
                 {"1,0", "0,1"}},
             // The lowest row stays free.
             {"r r . .\n"
              " r m r \n"
              ". . . .\n",
                 {"2,0"}},
             // Nor above a lock.
             {"= . r .\n"
              " . m r \n"
              ". r . .\n"
              " . . . \n",
                 {"0,1", "2,2"}},
             // Nor through the beams of a gate.
             {"| . . |\n"
              " r m r \n"
              ". . . .\n"
              " . . . \n",
                 {"1,2", "2,2"}},
             // With nowhere to go it stays as long as it can hold on to something.
             {"r r r .\n"
              " r m r \n"
              ". . . .\n",
                 {"1,1"}},
             // Collectibles hold nothing.
             {". * . .\n"
              " . m . \n"
              ". . . .\n"
              " . . . \n",
                 {"gone"}},
         })
        EXPECT_EQ(FindWays(
                      picture, [this] { Move(); }, legend),
            cells)
            << picture;
}

TEST_F(Enemies, RideOnAConveyorAsLongAsItRuns)
{
    // Losing either end must stop the conveyor, so each of the two portals is broken once.
    for (const int brokenEnd : {0, 3}) {
        Draw("> . . >\n"
             " . . . \n"
             ". . . .\n"
             " . m . \n"
             ". . . .\n",
            {{'>', {.type = ConveyorPortal, .groupId = 9}}});
        // This piece of the same group shares the cell of the enemy. A picture has one character
        // per cell, so it is added through the factory; At still finds the enemy there.
        level->playfield.GetTileObjectFactory().CreateTileObject({.type = ConveyorPortal, .pos = {1, 3}, .variant = 1, .groupId = 9}, level->grid);
        // Setup runs after the piece has been added, when the group is complete.
        for (TileObject* t : level->grid.GetTileObjects())
            t->Setup(level->playfield);
        Move();
        // There is no bubble to hold the enemy, so without the conveyor it would fall in this
        // turn. With it, the enemy neither falls nor walks.
        EXPECT_EQ(log.GetText(), "");
        level->At(brokenEnd, 0).Dispose(level->playfield, DisposeReasons::Damaged);
        Move();
        EXPECT_EQ(level->At(1, 3).GetDisposeReason(), DisposeReasons::Disconnected);
    }
}

TEST_F(Enemies, FallWithTheWheelThatHeldThem)
{
    Draw(". . .\n"
         " @ m \n"
         ". . .\n");
    TileObject& wheel = level->At(0, 1);
    wheel.Setup(level->playfield);
    wheel.Dispose(level->playfield, DisposeReasons::Damaged);
    // The wheel is gone, but the enemy stays until its own turn, when it finds that nothing holds
    // it.
    EXPECT_TRUE(level->At(1, 1).IsAlive());
    Move();
    EXPECT_EQ(level->At(1, 1).GetDisposeReason(), DisposeReasons::Disconnected);
}

// A level replays exactly only when each enemy looks around in the same order and takes the same share of chance.
TEST_F(Enemies, ChooseAmongTheirCellsInAFixedOrder)
{
    struct Case {
        std::string picture;
        DisposeReasons reason;
        // What it chooses from, once for each random number.
        std::vector<std::vector<IntVec2>> choices;
    };
    // A look round that finds nothing is written as one invalid cell, not as an empty list, so it
    // goes through PickRandom like the others and its random number is counted.
    const std::vector<IntVec2> nothing{GridUtils::InvalidPos};
    const std::string rows = ". . . .\n"
                             " . . . \n";
    const std::string top = "r . . .\n"
                            " . . . \n";
    const std::string flying = ". . n .\n"
                               " . . . \n";
    // The order within a list counts. In the first picture it goes round the enemy at 1,1 from
    // lower left over lower right, right, upper right and upper left to left. In the fourth the
    // first look finds nothing but still uses up a random number; the second one leads to 0,1.
    for (const auto& [picture, reason, choices] : std::initializer_list<Case>{
             {"r . . r\n"
              " . m . \n"
              ". . . .\n"
              " . r . \n"
              ". . . .\n",
                 DisposeReasons::None, {{{1, 2}, {2, 2}, {2, 1}, {2, 0}, {1, 0}, {0, 1}}}},
             {"r r r .\n"
              " r m r \n"
              ". . . .\n",
                 DisposeReasons::None, {nothing}},
             {top + flying, DisposeReasons::Disconnected, {{{1, 0}, {0, 1}}}},
             {top + rows + rows + rows + rows + rows + rows + flying, DisposeReasons::Disconnected, {nothing, {{0, 1}}}},
             {rows + flying, DisposeReasons::Disconnected, {nothing}},
         })
        for (int seed = 1000; seed < 20000; seed += 1000) {
            Draw(picture).random.SetSeed(seed);
            TileObject& enemy = *level->grid.GetMovingBlockers().front();
            // A second generator with the same seed repeats the draws the enemy is expected to
            // make.
            GameRandom chance(seed);
            IntVec2 expected;
            // The last list decides where the enemy goes; the ones before it just move the
            // generator on.
            for (const std::vector<IntVec2>& cells : choices)
                expected = PickRandom(cells, chance);
            // An enemy that finds no cell keeps its position, whether it waits or falls.
            if (expected == GridUtils::InvalidPos)
                expected = enemy.GetTilePos();

            if (reason == DisposeReasons::None)
                Move();
            else
                enemy.Dispose(level->playfield, reason);
            EXPECT_EQ(enemy.GetTilePos(), expected) << picture;
            // The right cell alone could be luck. Equal seeds show that the enemy also used the
            // expected share of chance, on which the choices after it depend.
            EXPECT_EQ(level->random.GetSeed(), chance.GetSeed()) << picture;
        }
}

TEST_F(Enemies, StopForGoodWhenStunnedOrGone)
{
    // One point of damage stuns the enemy, two defeat it. In both cases Move has to pass it by
    // without using a random number, or later choices in a replay would shift.
    for (const int damage : {1, 2}) {
        Draw("r . . .\n"
             " . m . \n"
             ". . . .\n"
             " . . . \n");
        const int seed = level->random.GetSeed();
        level->At(1, 1).ApplyDamage(nullptr, level->playfield, damage);
        log.Clear();
        Move();
        EXPECT_EQ(log.GetText(), "");
        EXPECT_EQ(level->random.GetSeed(), seed);
    }
    // The first blow defeats a weak one, so it is never stunned.
    level->config.MovingEnemyHealth = 1;
    EXPECT_TRUE(level->playfield.CreateTileObjectAt(MovingEnemy, {1, 0}).AsMovingEnemy()->IsAbleToMove());
}

TEST_F(Enemies, TellTheWholeWaySinceTheirLastStep)
{
    for (const bool isTeleported : {false, true}) {
        Draw("r . . .\n"
             " . m . \n"
             ". . . .\n"
             " . . . \n");
        auto& enemy = dynamic_cast<OneTileMovingEnemyTileObject&>(level->At(1, 1));
        // A wheel has carried it on. Through portals it has no way that could be shown.
        level->grid.SwapTileObjects({1, 1}, {1, 0});
        if (isTeleported)
            enemy.MarkJustTeleported();
        Move();
        EXPECT_EQ(log.GetText(), isTeleported ? "Relocated MovingEnemy 1,0 1,0 to 0,1\n" : "Relocated MovingEnemy 1,0 1,1 to 0,1\n");
        EXPECT_EQ(enemy.GetTilePos(), (IntVec2{0, 1}));
        EXPECT_EQ(enemy.GetMoveDirection(), Directions::DownLeft);

        // The next way begins there.
        level->grid.SwapTileObjects({0, 1}, {1, 0});
        log.Clear();
        Move();
        EXPECT_EQ(log.GetText(), "Relocated MovingEnemy 1,0 0,1 to 0,1\n");
    }

    // A turn without a step adds to the way.
    Draw("r r r .\n"
         " r m . \n"
         ". . . .\n"
         " . . . \n");
    // The enemy changes places with the bubble at 1,0 and is then shut in by those at 0,0, 2,0,
    // 0,1 and 1,1, so its turn passes without an event. Once 0,1 is emptied it walks there and
    // still tells 1,1 as its start.
    level->grid.SwapTileObjects({1, 1}, {1, 0});
    Move();
    EXPECT_EQ(log.GetText(), "");
    level->grid.RemoveTileObject(level->At(0, 1));
    Move();
    EXPECT_EQ(log.GetText(), "Relocated MovingEnemy 1,0 1,1 to 0,1\n");
}

TEST_F(Enemies, ExplodeWhenDamageDefeatsThem)
{
    Draw("r r .\n"
         " x r \n"
         "W W .\n");
    level->At(0, 1).ApplyDamage(nullptr, level->playfield, 1);
    EXPECT_EQ(log.GetText(), "Damaged ExplodingEnemy 0,1 1\n");
    log.Clear();
    // Both halves of the wood lie below the enemy, yet the explosion costs it one point, from 3 to
    // 2. The three bubbles that touch the enemy pop.
    level->At(0, 1).ApplyDamage(nullptr, level->playfield, 1);
    EXPECT_EQ(log.GetText(),
        "Disposed ExplodingEnemy 0,1 Damaged\n"
        "Damaged Wood2x1 0,2 2\n"
        "Disposed BubbleColor1 0,0 Popped\n"
        "Disposed BubbleColor1 1,1 Popped\n"
        "Disposed BubbleColor1 1,0 Popped\n");

    // Falling is no defeat, so the neighbors stay.
    Draw("r x r\n").At(1, 0).Dispose(level->playfield, DisposeReasons::Disconnected);
    EXPECT_EQ(level->Draw(), "r . r\n");

    IExplodingTileObject& aimedAt = *Draw("x\n").At(0, 0).AsExploding();
    // Previewed damage adds up: of 2 health the first point is not enough, the second is.
    aimedAt.BeginPreview();
    EXPECT_FALSE(aimedAt.PreviewDamage(1));
    EXPECT_TRUE(aimedAt.PreviewDamage(1));
}

TEST_F(Enemies, FlyUpInsteadOfFalling)
{
    const std::string top = "r . r . . .\n"
                            " . . . . . \n";
    const std::string rows = ". . . . . .\n"
                             " . . . . . \n";
    // It flies upwards, never to the bubble beside it.
    const std::string bottom = ". . . n . .\n"
                               " r . . . . \n"
                               ". . . . . .\n";
    // A flying enemy looks for its new place within Dispose, so no Move is needed.
    const auto drop = [this] { level->grid.GetMovingBlockers().front()->Dispose(level->playfield, DisposeReasons::Disconnected); };
    // These are the free cells next to the bubbles at 0,0 and 2,0: 1,0 and 3,0 beside them, 0,1,
    // 1,1 and 2,1 below them.
    EXPECT_EQ(FindWays(top + rows + bottom, drop), (Cells{"1,0", "3,0", "0,1", "1,1", "2,1"}));
    // Found at position 0, the flight is the first event, with no disposal before it. The log is
    // that of the last seed.
    EXPECT_EQ(log.GetText().find("Relocated FlyingEnemy 3,4 3,4 to "), 0U);
    // When there is nothing on the screen, it takes the next row above.
    EXPECT_EQ(FindWays(top + rows + rows + rows + rows + rows + rows + bottom, drop), (Cells{"0,1", "1,1", "2,1"}));
    // The one bubble of this picture is in the row below the enemy, which does not help it.
    EXPECT_EQ(FindWays(rows + bottom, drop), Cells{"gone"});

    // What bursts in the same turn holds nothing any more, and makes no room yet.
    const auto burst = [&] {
        // The popped bubble still takes up 1,0, so the bubble at 0,0 has one free neighbor left,
        // 0,1.
        level->At(1, 0).Dispose(level->playfield, DisposeReasons::Popped);
        drop();
    };
    EXPECT_EQ(FindWays("r r . . . .\n . . . . . \n" + bottom, burst), Cells{"0,1"});

    const auto stun = [&] {
        // The bubbles above would have held it, but a stunned enemy does not fly and is lost.
        level->grid.GetMovingBlockers().front()->ApplyDamage(nullptr, level->playfield, 1);
        drop();
    };
    EXPECT_EQ(FindWays(top + bottom, stun), Cells{"gone"});
}

}
}
