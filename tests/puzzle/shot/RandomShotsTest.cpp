/*
 * Shoots at random boards and checks rules that must hold for any shot, where the other tests
 * compare with drawn results. One test follows complete paths and looks at where they end; the
 * other compares the collision search with a plain loop over the colliders. Both use a fixed seed,
 * so a failure comes back in the next run, and print the board on which it happened.
 */
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/shot/ShotPicture.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace zarn {
namespace {

using enum TileObjectType;

constexpr std::array BUBBLES
    = {BubbleColor1, BubbleColor2, RainbowBubble, BoosterShot1, BoosterShot2, BoosterShot3, BoosterShot5, BoosterShot6, BoosterShot7};
constexpr int AIMS_PER_LEVEL = 50;
constexpr int LEVELS = 200;

// Anything that shots can meet, on a board with more or fewer gaps.
std::string DrawRandomLevel(engine::Random& random)
{
    // Four r make it four times as likely as any other character here.
    constexpr std::string_view TILES = "rrrrgbyRGawsuWUth*~!n@(|%&";
    constexpr int ROWS = 12;
    const float density = random.Fraction();
    std::string picture;
    for (int y = 0; y < ROWS; y++) {
        std::string row(21, ' ');
        // Odd rows start one character in, which shifts them by half a cell: even rows hold 11
        // cells in columns 0 to 20, odd rows 10 cells in columns 1 to 19.
        for (std::size_t column = y % 2; column < row.size(); column += 2) {
            const char tile = random.Chance(density) ? random.Pick(TILES) : '.';
            // W and U are not left in the last cell of a row, where the next column, 22 or 21,
            // lies beyond its 21 characters.
            const bool isTooWide = column + 2 >= row.size() && (tile == 'W' || tile == 'U');
            row[column] = isTooWide ? '.' : tile;
        }
        picture += row + '\n';
    }
    // Two free rows keep the catapult in 5,14 away from the tiles. The shift of the rows goes on
    // correctly only while ROWS is even.
    return picture + ". . . . . . . . . . .\n . . . . . . . . . . \n. . . . . ^ . . . . .\n";
}

// Why a path is impossible, or nothing.
std::string FindFault(const GameGrid& grid, const engine::Rect& area, const ShotPathResult& result)
{
    const std::vector<PathPoint>& points = result.path.GetPathPoints();
    // Needs a path with at least one point, as back() must not be called on an empty vector.
    if (points.back().pathEvent != PathEvent::End)
        return "has no end";
    for (const PathPoint& point : points)
        if (!area.Contains(point.coord))
            return "leaves the play area";

    const IntVec2 end = result.path.GetHitHex();
    // What flies through things may end anywhere, also below the board.
    if (end == GridUtils::InvalidPos || IsFlyThroughOrJumpOverTirloBooster(result.bubbleType))
        return "";
    // Asked first, so that the lookup below gets a cell of the board.
    if (!grid.IsValidLocation(end))
        return "ends outside of the board";
    const TileObject* occupant = grid.GetTileObjectAtPosition(end);
    // A cell is also free to settle in when it holds something that shots pass through.
    if (occupant && !IsShootThroughType(occupant->GetTileObjectType()))
        return "ends inside of something";
    return "";
}

// SHOT_TEST_LEVELS makes it more thorough; each level takes fifty aims.
TEST(RandomShots, EndInAFreeCellOrNowhere)
{
    const char* wanted = std::getenv("SHOT_TEST_LEVELS");
    // A text without a number gives 0, and then no level is tried at all.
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
            // Five of the fifty aims go with assistance. The calculator serves for the whole
            // board, so whatever it remembers of one shot is still there for the next.
            level.calculator.SetAssistanceEnabled(aim % 10 == 0);
            level.Shoot(bubble, angle);
            for (const ShotPathResult& result : level.calculator.GetOutput().GetResults()) {
                const std::string fault = FindFault(level.grid, level.playfield.GetCollision().GetClipRect(), result);
                EXPECT_EQ(fault, "") << engine::GetEnumeratorName(bubble) << " at " << angle << " degrees in\n" << picture;
            }
        }
    }
}

// What a shot meets first, found by asking everything there is.
std::optional<CollisionHit> SearchEverything(ShotPicture& level, TileObjectType bubble, engine::Vec2 start, engine::Vec2 end, float radius)
{
    const engine::Rect& area = level.playfield.GetCollision().GetClipRect();
    // The left and right sides stand further in than the area by the difference between the two
    // collider sizes; top and bottom keep their place.
    const float inset = level.grid.GetHexColliderSize() - level.grid.GetHexColliderSphereCastSize();
    EdgeOfScreenCollider sides;
    sides.SetArea({{area.min.x + inset, area.min.y}, {area.max.x - inset, area.max.y}});

    // Leaves out what a tile filters for this bubble and what lies wholly outside of the area.
    std::vector<const GameCollider*> colliders;
    for (const TileObject* t : level.grid.GetTileObjects())
        for (const GameCollider* collider : t->GetColliders())
            if (!t->Filter(*collider, bubble) && collider->GetBoundingBox().Overlaps(area))
                colliders.push_back(collider);
    colliders.push_back(&sides);

    std::optional<CollisionHit> nearest;
    CollisionHit hit;
    // Of two equally near hits the earlier collider wins, since only a smaller distance replaces
    // it. The sides come last and so lose to a tile. FindCollision has to settle ties alike,
    // because the test compares the object as well.
    for (const GameCollider* collider : colliders)
        if (collider->Collide(start, end, radius, hit) && (!nearest || hit.distance < nearest->distance))
            nearest = hit;
    return nearest;
}

TEST(RandomShots, MeetFirstWhatASearchOfEverythingFinds)
{
    engine::Random random(2);
    for (int i = 0; i < LEVELS; i++) {
        const std::string picture = DrawRandomLevel(random);
        ShotPicture level(picture);
        const auto pickPoint = [&] {
            // From the middle of a cell or of an edge, many things are equally near.
            const engine::Vec2 cell = GridUtils::HexToCoord({random.Range(-1, 12), random.Range(-2, 17)});
            return random.Chance(0.5F) ? cell : cell + engine::Vec2{random.Range(-0.4F, 0.4F), random.Range(-0.4F, 0.4F)};
        };
        for (int shot = 0; shot < AIMS_PER_LEVEL; shot++) {
            const TileObjectType bubble = random.Pick(BUBBLES);
            const engine::Vec2 start = pickPoint();
            const engine::Vec2 end = random.Chance(0.2F) ? start + engine::Vec2{0, 9} : pickPoint();
            // A factor of 0 casts a bare line without any width.
            const float radius = level.grid.GetHexColliderSphereCastSize() * static_cast<float>(random.Range(0, 4));
            const std::optional<CollisionHit> expected = SearchEverything(level, bubble, start, end, radius);
            const std::optional<CollisionHit> found = level.playfield.GetCollision().FindCollision(bubble, start, end, radius);
            ASSERT_EQ(found.has_value(), expected.has_value()) << picture;
            if (!found)
                continue;
            // Compared without a tolerance, so both searches have to arrive at exactly the same
            // number.
            ASSERT_EQ(found->distance, expected->distance) << picture;
            ASSERT_EQ(found->tileObjectHit, expected->tileObjectHit) << picture;
            ASSERT_EQ(found->hitPos, expected->hitPos) << picture;
        }
    }
}

}
}
