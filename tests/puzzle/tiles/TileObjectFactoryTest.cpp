/*
 * Creates tiles through the factory on small grids and checks how random types turn into real ones
 * and where the tiles end up. The colors are drawn by a GameRandom that is handed to the factory,
 * so each seed gives a repeatable level.
 */
#include "puzzle/tiles/TileObjectFactory.h"
#include "engine/core/Log.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>
#include <set>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(TileObjectFactory, GivesAllRandomTilesOfANumberTheSameColour)
{
    std::set<TileObjectType> bubbles;
    for (int seed = 0; seed < 60; seed++) {
        GameRandom random(seed * 7919);
        const EngineConfig config;
        TileObjectFactory factory(config, 3, random);
        GameGrid grid(6, 1);
        // Reduces a created tile to its color index, so that bubbles of different kinds can be
        // compared. Each call uses its own x, because the tiles stay in the grid.
        const auto makeIndex = [&](TileObjectType type, int x) {
            return GetInfo(factory.CreateTileObject({.type = type, .pos = {x, 0}}, grid).GetTileObjectType()).indexInRun;
        };
        const int color = makeIndex(RandomBubble2, 0);
        EXPECT_LT(color, 3);
        EXPECT_EQ(makeIndex(RandomGlueBubble2, 1), color);
        EXPECT_EQ(makeIndex(RandomIceBubble2, 2), color);
        EXPECT_EQ(makeIndex(RandomMatchExplodingBubble2, 3), color);
        EXPECT_NE(makeIndex(RandomBubble1, 4), color);
        // A laser gate is compared by type: with color 2 it has to be LaserGateColor3.
        EXPECT_EQ(factory.CreateTileObject({.type = RandomLaserGate2, .pos = {5, 0}}, grid).GetTileObjectType(),
            static_cast<TileObjectType>(static_cast<int>(LaserGateColor1) + color));
        bubbles.insert(grid.GetTileObjectAtPosition({0, 0})->GetTileObjectType());
    }
    // Over 60 seeds each of the three colors must come up for number 2, so the draw is not fixed.
    EXPECT_EQ(bubbles.size(), 3U);
}

TEST(TileObjectFactory, KeepsTheNumberOfARandomTileThatWasNotDrawn)
{
    GameRandom random(1);
    const EngineConfig config;
    TileObjectFactory factory(config, 3, random);
    GameGrid grid(1, 1);
    const engine::LogCapture log;
    // Only three colors are in use, so number 4 has none. The tile falls back to its own number
    // and the factory logs an error.
    EXPECT_EQ(factory.CreateTileObject({.type = RandomIceBubble4}, grid).GetTileObjectType(), IceBubble4);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Random offset index not valid"));
}

TEST(TileObjectFactory, HangsShotBubblesOverTheGridAndLaysLargeBlockersInTheirDirection)
{
    GridPicture level(". . .\n"
                      " . . \n"
                      ". . .\n");
    ITileObjectFactory& factory = level.playfield.GetTileObjectFactory();
    factory.CreateTileObject({.type = BubbleColor1, .pos = {0, 0}, .layer = 1}, level.grid);
    // From {1, 2} in an even row, up and to the right is {1, 1}, so the stone covers both cells.
    // The bubble on layer 1 does not show in the drawing.
    const TileObject& pair = factory.CreateTileObject({.type = Stone2x1, .pos = {1, 2}, .direction = Directions::UpRight}, level.grid);
    EXPECT_EQ(pair.GetTilePos(), (IntVec2{1, 2}));
    EXPECT_EQ(level.Draw(),
        ". . .\n"
        " . S \n"
        ". S .\n");
}

}
}
