/*
 * Tests the replacement of bubbles on the board by exploding ones of the same color, drawn as the
 * digits 1 to 6. Since the choice is random, the first two tests repeat it with 20 seeds and check
 * rules that must hold for any outcome. The last one checks which rows are in reach and that
 * nothing is drawn at random when there is no candidate.
 */
#include "puzzle/objects/StreakTileReplacer.h"
#include "puzzle/objects/explosives/MatchExplodingTileObject.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

TEST(StreakTileReplacer, TakesEachColorOnceBeforeAnyTwice)
{
    for (int seed = 0; seed < 20; seed++) {
        // Far enough from each other for four red ones.
        GridPicture level("r s r s r s r s r s g b\n");
        level.random.SetSeed(seed * 7919);
        StreakTileReplacer::ReplaceTiles(level.playfield, 4);

        const std::string after = level.Draw();
        for (const char exploding : {'1', '3', '4'})
            EXPECT_NE(after.find(exploding), std::string::npos) << after;
        // With one g and one b on the board, the fourth replacement has to be a second red one.
        EXPECT_EQ(std::ranges::count_if(after, [](char c) { return c >= '1' && c <= '6'; }), 4) << after;
        for (TileObject* t : level.grid.GetTileObjects())
            if (const auto* exploding = dynamic_cast<MatchExplodingTileObject*>(t)) {
                EXPECT_TRUE(exploding->IsWinStreakItem());
                EXPECT_FALSE(exploding->GetColliders().empty());
            }
        // Still 12 tiles, so the old bubbles are gone and not merely covered.
        EXPECT_EQ(level.grid.GetTileObjects().size(), 12U);
    }
}

TEST(StreakTileReplacer, KeepsItsBubblesApartAndOnTheirWheels)
{
    for (int seed = 0; seed < 20; seed++) {
        GridPicture level("r r r r r @\n");
        level.random.SetSeed(seed * 7919);
        MoverTileObject* wheel = level.At(5, 0).AsMover();
        for (int x = 0; x < 5; x++)
            level.At(x, 0).SetHostMover(wheel);
        StreakTileReplacer::ReplaceTiles(level.playfield, 2);

        const std::string after = level.Draw();
        EXPECT_EQ(std::ranges::count(after, '1'), 2) << after;
        EXPECT_EQ(after.find("1 1"), std::string::npos) << after;
        // A cell takes two characters in the picture, so text position 6 is column 3.
        EXPECT_EQ(level.At(static_cast<int>(after.find('1')) / 2, 0).GetHostMover(), wheel);
    }
}

TEST(StreakTileReplacer, LeavesOtherTilesAndHigherRowsAlone)
{
    std::string picture = "r r r\n";
    // Row 0 lies above ten rows of tiles that cannot be replaced, just out of reach.
    for (int y = 1; y < 11; y++)
        picture += y % 2 == 0 ? "a R t\n" : " s * \n";
    GridPicture level(picture);
    const int seed = level.random.GetSeed();
    StreakTileReplacer::ReplaceTiles(level.playfield, 3);
    EXPECT_EQ(level.Draw(), picture);
    EXPECT_EQ(level.random.GetSeed(), seed);

    // The lowest row is behind the player, so the last bubble of the first one is in reach.
    level.playfield.SetLinesCleared(1);
    StreakTileReplacer::ReplaceTiles(level.playfield, 3);
    // Three are wanted and three are there, so all become exploding although they touch. Keeping
    // apart gives way to the requested number.
    EXPECT_EQ(level.Draw(), "1 1 1" + picture.substr(5));
}

}
}
