#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/shot/ShotPicture.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace zarn {
namespace {

using enum TileObjectType;

constexpr int AIMS_PER_LEVEL = 50;
constexpr int LEVELS = 200;

// Anything that shots can meet, on a board with more or fewer gaps.
std::string DrawRandomLevel(engine::Random& random)
{
    constexpr std::string_view TILES = "rrrrgbyRGawsuWUth*~!n@(|%&";
    constexpr int ROWS = 12;
    const float density = random.Fraction();
    std::string picture;
    for (int y = 0; y < ROWS; y++) {
        std::string row(21, ' ');
        for (std::size_t column = y % 2; column < row.size(); column += 2) {
            const char tile = random.Chance(density) ? random.Pick(TILES) : '.';
            const bool isTooWide = column + 2 >= row.size() && (tile == 'W' || tile == 'U');
            row[column] = isTooWide ? '.' : tile;
        }
        picture += row + '\n';
    }
    return picture + ". . . . . . . . . . .\n . . . . . . . . . . \n. . . . . ^ . . . . .\n";
}

// Why a path is impossible, or nothing.
std::string FindFault(const GameGrid& grid, const engine::Rect& area, const ShotPathResult& result)
{
    const std::vector<PathPoint>& points = result.path.GetPathPoints();
    if (points.back().pathEvent != PathEvent::End)
        return "has no end";
    for (const PathPoint& point : points)
        if (!area.Contains(point.coord))
            return "leaves the play area";

    const IntVec2 end = result.path.GetHitHex();
    // What flies through things may end anywhere, also below the board.
    if (end == GridUtils::InvalidPos || IsFlyThroughOrJumpOverTirloBooster(result.bubbleType))
        return "";
    if (!grid.IsValidLocation(end))
        return "ends outside of the board";
    const TileObject* occupant = grid.GetTileObjectAtPosition(end);
    if (occupant && !IsShootThroughType(occupant->GetTileObjectType()))
        return "ends inside of something";
    return "";
}

// SHOT_TEST_LEVELS makes it more thorough; each level takes fifty aims.
TEST(RandomShots, EndInAFreeCellOrNowhere)
{
    constexpr std::array BUBBLES
        = {BubbleColor1, BubbleColor2, RainbowBubble, BoosterShot1, BoosterShot2, BoosterShot3, BoosterShot5, BoosterShot6, BoosterShot7};
    const char* wanted = std::getenv("SHOT_TEST_LEVELS");
    const int levels = wanted ? std::atoi(wanted) : LEVELS;
    engine::Random random(1);
    // Portals that stand alone are reported.
    const engine::LogCapture log;
    for (int i = 0; i < levels; i++) {
        const std::string picture = DrawRandomLevel(random);
        ShotPicture level(picture);
        level.playfield.GetBoosterShotValues().booster1PenetrationDistance = random.Range(1, 6);
        for (int aim = 0; aim < AIMS_PER_LEVEL; aim++) {
            const TileObjectType bubble = random.Pick(BUBBLES);
            const float angle = random.Range(-60.0F, 60.0F);
            level.calculator.SetAssistanceEnabled(aim % 10 == 0);
            level.Shoot(bubble, angle);
            for (const ShotPathResult& result : level.calculator.GetOutput().GetResults()) {
                const std::string fault = FindFault(level.grid, level.playfield.GetCollision().GetClipRect(), result);
                EXPECT_EQ(fault, "") << engine::GetEnumeratorName(bubble) << " at " << angle << " degrees in\n" << picture;
            }
        }
    }
}

}
}
