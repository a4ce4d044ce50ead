/*
 * Tests how a tile is built from a spec of type, position, layer, direction and group. The factory
 * draws the colors for the numbered random types once, when it is constructed, and uses them for
 * the tiles it creates later. Health, damage, blast pattern and ignition come from an
 * EngineConfig, partly overridden by a CharacterLevel. The tests set these values by hand, create
 * tiles in a small grid and read the result back from the tile or from the drawn picture.
 */
#include "puzzle/objects/TileObjectFactory.h"
#include "engine/core/Log.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>
#include <set>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(TileObjectFactory, GivesAllRandomTilesOfANumberTheSameColor)
{
    std::set<TileObjectType> bubbles;
    for (int seed = 0; seed < 60; seed++) {
        GameRandom random(seed * 7919);
        // A new factory per seed, because one factory keeps its colors for good.
        const EngineConfig config;
        TileObjectFactory factory(config, 3, random);
        GameGrid grid(7, 1);
        const auto makeIndex = [&](TileObjectType type, int x) {
            // Different families of tiles are compared by their place in their own run of colors,
            // since the types themselves differ.
            return GetInfo(factory.CreateTileObject({.type = type, .pos = {x, 0}}, grid).GetTileObjectType()).indexInRun;
        };
        const int color = makeIndex(RandomBubble2, 0);
        EXPECT_LT(color, 3);
        EXPECT_EQ(makeIndex(RandomGlueBubble2, 1), color);
        EXPECT_EQ(makeIndex(RandomIceBubble2, 2), color);
        EXPECT_EQ(makeIndex(RandomMatchExplodingBubble2, 3), color);
        EXPECT_EQ(makeIndex(RandomRubberWire2, 4), color);
        // Two numbers never share a color, or a level would end up with fewer colors than it asks
        // for.
        EXPECT_NE(makeIndex(RandomBubble1, 5), color);
        EXPECT_EQ(factory.CreateTileObject({.type = RandomLaserGate2, .pos = {6, 0}}, grid).GetTileObjectType(),
            static_cast<TileObjectType>(static_cast<int>(LaserGateColor1) + color));
        bubbles.insert(grid.GetTileObjectAtPosition({0, 0})->GetTileObjectType());
    }
    // Over the 60 seeds the number 2 gets each of the three colors at least once, so the draw is
    // not fixed.
    EXPECT_EQ(bubbles.size(), 3U);
}

TEST(TileObjectFactory, KeepsTheNumberOfARandomTileThatWasNotDrawn)
{
    GameRandom random(1);
    const EngineConfig config;
    TileObjectFactory factory(config, 3, random);
    GameGrid grid(1, 1);
    const engine::LogCapture log;
    // Three colors were drawn, so number 4 has none. The tile falls back to its own number, which
    // gives IceBubble4, and an error is logged.
    EXPECT_EQ(factory.CreateTileObject({.type = RandomIceBubble4}, grid).GetTileObjectType(), IceBubble4);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Random offset index not valid"));

    // A level that names no number uses all six.
    const engine::LogCapture quiet;
    TileObjectFactory(config, 0, random).CreateTileObject({.type = RandomIceBubble6}, grid);
    EXPECT_FALSE(quiet.Has(engine::LogLevel::Error, ""));
}

TEST(TileObjectFactory, MakesTilesAsToughAndStrongAsTheDesignDataSays)
{
    // The values are all different, so that a tile reading the wrong setting cannot pass by
    // chance.
    EngineConfig config = MakeEngineConfig();
    config.GlassHealth = 11;
    config.WoodHealth = 12;
    config.StoneHealth = 13;
    config.LaserGateHealth = 14;
    config.RubberWireHealth = 15;
    config.RotatingWheelHealth = 16;
    config.MovingEnemyHealth = 17;
    config.ConveyorPortalHealth = 18;
    config.MatchExplodingBubbleHealth = 19;
    config.TntDamage = 21;
    config.HorizontalBlastDamage = 22;
    config.VerticalBlastDamage = 23;
    config.ColorBombDamage = 24;
    config.MatchExplodingBubbleDamage = 25;
    config.FireworkRocketConfig.health = 26;
    struct Case {
        TileObjectType type;
        int health;
        int damage;
    };
    // Some tiles borrow a value: WoodRubberWire has the health of wood, 12 and not 15, and
    // ExplodingEnemy combines the health of an enemy, 17, with the damage of TNT, 21.
    // TolkMatchExplodingBubble6 takes its health of 19 from the config but its damage of 27 from
    // the character level, where the plain one deals 25.
    const Case CASES[] = {{BubbleColor3, 1, 0}, {IceBubble6, 2, 0}, {SoapBubble, 1, 0}, {Goal, 1, 0}, {BonusSpawner, 0, 0}, {Glass, 11, 0},
        {Glass2x1, 11, 0}, {Wood, 12, 0}, {Wood2x1, 12, 0}, {Stone, 13, 0}, {Stone2x1, 13, 0}, {Rubber2x1, 0, 0}, {WoodRubberWire, 12, 0},
        {GlassRubberWire, 11, 0}, {StoneRubberWire, 13, 0}, {LaserGateColor6, 14, 0}, {RubberWire6, 15, 0}, {RotatingWheel, 16, 0},
        {MovingEnemy, 17, 0}, {FlyingEnemy, 17, 0}, {ExplodingEnemy, 17, 21}, {ConveyorPortal, 18, 0}, {FireworkRocket, 26, 0}, {TNT, 1, 21},
        {TolkGrobTNT, 1, 21}, {DunmoBooster, 1, 21}, {HeskMortar, 1, 21}, {HorizontalBlast, 1, 22}, {VerticalBlast, 1, 23}, {ColorBomb, 1, 24},
        {MatchExplodingBubble6, 19, 25}, {TolkMatchExplodingBubble6, 19, 27}};
    CharacterLevel tolk;
    tolk.DamagePerShot = 27;
    GameRandom random(1);
    TileObjectFactory factory(config, 6, random, tolk);
    for (const Case& c : CASES) {
        // The specs name no position, so the tiles would collide in a shared grid. Three columns
        // leave room for the 2x1 types.
        GameGrid grid(3, 1);
        TileObject& t = factory.CreateTileObject({.type = c.type, .groupId = 5}, grid);
        EXPECT_EQ(t.GetHealth(), c.health) << engine::GetEnumeratorName(c.type);
        // AsExploding gives null for tiles that do not explode, which counts as damage 0 here.
        EXPECT_EQ(t.AsExploding() ? t.AsExploding()->GetExplosionDamage() : 0, c.damage) << engine::GetEnumeratorName(c.type);
    }
}

TEST(TileObjectFactory, MakesExplosivesThatReachAsFarAndGoOffAsTheDesignDataSays)
{
    struct Case {
        TileObjectType type;
        // A pointer to a member lets each case name the setting that must govern its type.
        DisposeReasons EngineConfig::*igniteReasons;
        // How many cells the explosion reaches.
        std::size_t reach;
    };
    // The tile's own cell is not counted, so radius 2 gives 6 + 12 = 18. That is more than the
    // small board has, which means that cells beyond its edge are included.
    const Case CASES[] = {
        {TNT, &EngineConfig::tntExplosionIgnitionCondition, 18},
        {TolkGrobTNT, &EngineConfig::grobExplosiveIgnitionCondition, 18},
        {DunmoBooster, &EngineConfig::grobExplosiveIgnitionCondition, 18},
        {HeskMortar, &EngineConfig::grobExplosiveIgnitionCondition, 2},
        {HorizontalBlast, &EngineConfig::horizontalExplosionIgnitionCondition, 1},
        {VerticalBlast, &EngineConfig::verticalExplosionIgnitionCondition, 2},
        {ExplodingEnemy, &EngineConfig::explodingEnemyIgnitionCondition, 18},
        {MatchExplodingBubble1, &EngineConfig::explodingMatchableIgnitionCondition, 12},
        {TolkMatchExplodingBubble1, &EngineConfig::explodingMatchableIgnitionCondition, 24},
        {FireworkRocket, &EngineConfig::fireworkIgnitionCondition, 0},
    };
    for (const Case& c : CASES) {
        SCOPED_TRACE(engine::GetEnumeratorName(c.type));
        EngineConfig config;
        config.TntRadius = 2;
        config.MatchExplodingBubbleRadius = ExplosionStyle::radius_1_5;
        config.FireworkRocketConfig.explosionPattern = ExplosionStyle::oneTile;
        // Just the setting under test is changed to Bounce. A type that read another setting would
        // not get it.
        config.*c.igniteReasons = DisposeReasons::Bounce;
        CharacterLevel tolk;
        tolk.explosionPattern = ExplosionStyle::radius_2_5;
        GameRandom random(1);
        GridPicture level("r r .\n"
                          " . r \n",
            {}, std::make_unique<TileObjectFactory>(config, 6, random, tolk));
        TileObject& t = level.playfield.CreateTileObjectAt(c.type, {0, 1});
        EXPECT_EQ(t.AsExploding() ? t.AsExploding()->GetAffectedTiles(level.playfield).size() : 0, c.reach);
        t.Dispose(level.playfield, DisposeReasons::Bounce);
        // A tile that vanished without going off would leave the original picture behind, so a
        // difference shows that its neighbors were hit.
        EXPECT_NE(level.Draw(), "r r .\n . r \n");
    }
}

TEST(TileObjectFactory, HangsShotBubblesOverTheGridAndLaysLargeBlockersInTheirDirection)
{
    GridPicture level(". . .\n"
                      " . . \n"
                      ". . .\n");
    ITileObjectFactory& factory = level.playfield.GetTileObjectFactory();
    // On layer 1 the bubble takes no cell of the grid. It is missing from the picture below but is
    // counted among the tile objects.
    factory.CreateTileObject({.type = BubbleColor6, .pos = {0, 0}, .layer = 1}, level.grid);
    // The spec's position is that of the returned half. The other half goes one step up and to the
    // right, from 1,2 to 1,1.
    const TileObject& pair = factory.CreateTileObject({.type = Stone2x1, .pos = {1, 2}, .direction = Directions::UpRight}, level.grid);
    EXPECT_EQ(pair.GetTilePos(), (IntVec2{1, 2}));
    EXPECT_EQ(level.Draw(),
        ". . .\n"
        " . S \n"
        ". S .\n");
    // Neither half stays without the other.
    EXPECT_THROW(factory.CreateTileObject({.type = Stone2x1, .pos = {2, 0}}, level.grid), std::out_of_range);
    // The hanging bubble and the two halves of the first stone.
    EXPECT_EQ(level.grid.GetTileObjects().size(), 3U);
}

}
}
