/*
 * Launches firework rockets on drawn levels and checks which tile they pick and what their
 * explosion does there. Launch hands the config of the fixture to the level, places a rocket at
 * 0,0 and strikes it; flight and explosion are worked out within that blow, so target, grid and
 * health can be read right after it. Weights therefore have to be set before Launch is called.
 */
#include "puzzle/objects/explosives/FireworkRocketTileObject.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>
#include <map>

namespace zarn {
namespace {

class Rocket : public testing::Test {
protected:
    // Sets off a rocket in the upper left corner and tells what it flew to.
    TileObject* Launch(GridPicture& level)
    {
        // The config is copied before the rocket is created. The upper left cell of the picture is
        // left free for the rocket.
        level.config.FireworkRocketConfig = config;
        auto& rocket = dynamic_cast<FireworkRocketTileObject&>(level.playfield.CreateTileObjectAt(TileObjectType::FireworkRocket, {0, 0}));
        rocket.SetDistanceFromDamageSource(4);
        rocket.ApplyDamage(nullptr, level.playfield, 1);
        EXPECT_TRUE(rocket.IsDisposed());
        // The target can still be read after the rocket is disposed of; null means that it found
        // none.
        return rocket.GetTargetTileObject();
    }

    FireworkRocketConfig config{.explosionDamage = 2, .explosionPattern = ExplosionStyle::radius_1_0};
};

TEST_F(Rocket, ExplodesAroundItsTarget)
{
    config.weights = {{TileObjectClass::Glue, 1}};
    // The explosion takes the glue and its neighbor at 2,0, and 2 of the stone's 4 health. The red
    // bubble beside the launching place stays, so nothing explodes there.
    GridPicture level(". r g G s\n"
                      " . . . . \n");
    EXPECT_EQ(Launch(level), &level.At(3, 0));
    EXPECT_EQ(level.Draw(),
        ". r . . s\n"
        " . . . . \n");
    EXPECT_EQ(level.At(4, 0).GetHealth(), 2);
    // The blow came after four steps; then three cells of flight, and a moment to lift off.
    EXPECT_EQ(level.At(4, 0).GetDistanceFromDamageSource(), 9);
}

TEST_F(Rocket, SparesWhatHasNoHealth)
{
    GridPicture level(". . * u\n"
                      " . . = \n");
    EXPECT_EQ(Launch(level), nullptr);
    level.playfield.CreateTileObjectAt(TileObjectType::Stone, {1, 0});
    // Taken without a rocket, and the launch uses its rocket up, so the two pictures can be
    // compared. The stone is hit but has more than 2 health.
    const std::string before = level.Draw();
    EXPECT_EQ(Launch(level), &level.At(1, 0));
    EXPECT_EQ(level.Draw(), before);
}

TEST_F(Rocket, StaysOnTheGroundUntilDamageTakesItsHealth)
{
    GridPicture level(". r\n");
    level.config.FireworkRocketConfig = config;
    level.config.FireworkRocketConfig.health = 2;
    level.playfield.CreateTileObjectAt(TileObjectType::FireworkRocket, {0, 0}).Dispose(level.playfield, DisposeReasons::Disconnected);
    EXPECT_EQ(level.Draw(), ". r\n");

    TileObject& rocket = level.playfield.CreateTileObjectAt(TileObjectType::FireworkRocket, {0, 0});
    EventLog log;
    level.playfield.GetEvents().AddHandler(log);
    // With 2 health the first blow passes without an event; the second sends the rocket off. It
    // finds the red bubble although no weights are set.
    rocket.ApplyDamage(nullptr, level.playfield, 1);
    EXPECT_EQ(log.GetText(), "");
    rocket.ApplyDamage(nullptr, level.playfield, 1);
    EXPECT_EQ(log.GetText(),
        "Disposed FireworkRocket 0,0 Damaged\n"
        "Disposed BubbleColor1 1,0 Popped\n");
}

TEST_F(Rocket, PrefersSomeTargetsToOthers)
{
    // Weights count per class, not per tile. There is no enemy here, so 3 to 1 gives the stone 400
    // * 3/4 = 300 flights and the bubbles 100. Counted per tile, four bubbles against 3 would
    // leave the stone about 171.
    config.weights = {{TileObjectClass::Enemy, 100}, {TileObjectClass::Blocker, 3}, {TileObjectClass::Bubble, 1}};
    std::map<TileObjectType, int> targets;
    for (int seed = 0; seed < 400; seed++) {
        GridPicture level(". r r r r s\n");
        level.random.SetSeed(seed * 7919);
        targets[Launch(level)->GetTileObjectType()]++;
    }
    EXPECT_NEAR(targets[TileObjectType::Stone], 300, 40);
    EXPECT_NEAR(targets[TileObjectType::BubbleColor1], 100, 40);
}

TEST_F(Rocket, FliesToAnythingElseButOnlyInTheLowestRows)
{
    config.weights = {{TileObjectClass::Enemy, 1}};
    std::string picture = ". s\n";
    for (int y = 1; y < 12; y++)
        picture += y % 2 == 0 ? ". .\n" : " . \n";
    // Row 0 of these 12 rows is just out of reach, and one cleared line brings it in. The stone is
    // then chosen although its class has no weight.
    GridPicture nothingInReach(picture);
    EXPECT_EQ(Launch(nothingInReach), nullptr);
    // Until the player has left the lowest row behind.
    nothingInReach.playfield.SetLinesCleared(1);
    EXPECT_EQ(Launch(nothingInReach), &nothingInReach.At(1, 0));

    // The last line break followed by a blank comes before row 11, an indented odd row, whose
    // three characters are replaced.
    GridPicture bubbleInReach(picture.replace(1 + picture.rfind("\n "), 3, " r "));
    EXPECT_EQ(Launch(bubbleInReach), &bubbleInReach.At(0, 11));
}

}
}
