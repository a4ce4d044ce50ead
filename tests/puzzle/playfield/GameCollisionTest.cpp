/*
 * Checks what a flying bubble hits: other bubbles, the sides of the play area, and segments and
 * circles taken on their own. The fixture sets a clip rectangle and builds the colliders before
 * each of its cases, and Fly then sends a bubble of the grid's cast size from one point to
 * another. A result holds the center of the bubble at the stop, the point of contact, the normal
 * and the object that was hit. Height grows upwards, so shots start at negative values and rise
 * towards the grid.
 */
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/DebugVisualization.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using engine::Vec2;
using testing::SizeIs;

constexpr TileObjectType SHOT = TileObjectType::BubbleColor1;
const engine::Rect PLAY_AREA{{-0.35F, -8}, {7.3F, 0.4F}};

// A bubble that flies through the grid, from a point on.
class GameCollisionTest : public testing::Test {
protected:
    // Colliders have to be set up once before the first search. Later moves and disposals are
    // followed without another call.
    void SetUp() override
    {
        collision.SetClipRect(PLAY_AREA);
        collision.SetupColliders(level.grid);
    }
    std::optional<CollisionHit> Fly(Vec2 start, Vec2 end) { return collision.FindCollision(SHOT, start, end, bubble); }

    // Has to stay the first member, since the reference and the two sizes below are taken from it
    // when they are initialized.
    GridPicture level{"r g b . . . . . . . .\n"
                      " . . . . . . . . . . \n"
                      ". . . . . . . . . . .\n"};
    GameCollision& collision = level.playfield.GetCollision();
    const float bubble = level.grid.GetHexColliderSphereCastSize();
    const float tile = level.grid.GetHexColliderSize();
};

TEST_F(GameCollisionTest, StopsAtTheNearestBubble)
{
    const Vec2 target = GridUtils::HexToCoord({1, 0});
    const std::optional<CollisionHit> hit = Fly(target + Vec2{0, -5}, target + Vec2{0, -3});
    // Found although it lies beyond the end of the way.
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->tileObjectHit, &level.At(1, 0));
    // The centers start 5 apart, and the bubble stops when they are as close as the two sizes
    // together. The contact point lies one bubble size further on, on the surface of the tile.
    EXPECT_NEAR(hit->distance, 5 - tile - bubble, 1e-4);
    EXPECT_TRUE(GameMath::AlmostEqual(hit->hitPos, target + Vec2{0, -tile - bubble}));
    EXPECT_TRUE(GameMath::AlmostEqual(hit->contactPos, target + Vec2{0, -tile}));
    EXPECT_TRUE(GameMath::AlmostEqual(hit->normal, {0, -1}));
    // A line without width sees only what lies before its end.
    EXPECT_FALSE(collision.FindCollision(SHOT, target + Vec2{0, -5}, target + Vec2{0, -3}));
    EXPECT_NEAR(collision.FindCollision(SHOT, target + Vec2{0, -5}, target)->distance, 5 - tile, 1e-4);
}

TEST_F(GameCollisionTest, TurnsAtTheSidesWhenTheBubblesEdgeReachesThem)
{
    const std::optional<CollisionHit> hit = Fly({3, -5}, {-100, -5});
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collidee->GetType(), ColliderType::EdgeOfScreen);
    // A side belongs to no tile object, so this pointer is null and only the collidee tells what
    // was hit.
    EXPECT_EQ(hit->tileObjectHit, nullptr);
    // At the sides the tile size counts as the bubble's edge, not the smaller cast size that is
    // used at the lower border.
    EXPECT_NEAR(hit->hitPos.x, PLAY_AREA.min.x + tile, 1e-4);
    EXPECT_EQ(hit->normal, (Vec2{1, 0}));

    // Exactly into a corner, it comes straight back.
    const Vec2 corner{PLAY_AREA.min.x + tile, PLAY_AREA.min.y + bubble};
    const std::optional<CollisionHit> cornered = Fly(corner + Vec2{2, 2}, corner - Vec2{2, 2});
    ASSERT_TRUE(cornered);
    // Both borders are reached at the same moment, and their normals are joined into one diagonal
    // of length 1.
    EXPECT_TRUE(GameMath::AlmostEqual(cornered->normal, Vec2{1, 1}.GetNormalized()));
    // From below it passes the lower side.
    EXPECT_FALSE(Fly({3, -9}, {3, -5}));
}

TEST_F(GameCollisionTest, SeesOnlyWhatIsInPlayAndInsideThePlayArea)
{
    const Vec2 red = GridUtils::HexToCoord({0, 0});
    const Vec2 green = GridUtils::HexToCoord({1, 0});
    const Vec2 up{0, 5};
    EXPECT_THAT(collision.FindCollisions(SHOT, red - Vec2{3, 0}, green, bubble), SizeIs(3));

    level.At(0, 0).Dispose(level.playfield, DisposeReasons::Popped);
    // Disposing is enough to let shots pass, even while the object still waits for the cleanup.
    EXPECT_FALSE(Fly(red - up, red));
    EXPECT_TRUE(Fly(green - up, green));
    // What moves is met where it is now.
    level.grid.MoveTileObject(level.At(2, 0), {0, 0});
    // The third bubble took over the cell of the popped one, and its collider came along.
    EXPECT_EQ(Fly(red - up, red)->tileObjectHit, &level.At(0, 0));
    collision.SetClipRect({{-0.35F, -8}, {7.3F, -2}});
    EXPECT_FALSE(Fly(green - up, green - up / 2));
}

TEST_F(GameCollisionTest, DrawsWhereBubblesAreStopped)
{
    // Shifts the drawing only. Searches stay in grid coordinates, so the offset is added to the
    // stop by hand.
    const Vec2 offset{20, -3};
    collision.SetDebugViewOffset(offset);
    DebugVisualization drawing;
    collision.DebugDraw(drawing, bubble);
    const Vec2 target = GridUtils::HexToCoord({1, 0});
    for (const Vec2 way : {Vec2{0, 3}, Vec2{4, 6}, Vec2{-100, 1}, Vec2{100, 0}}) {
        const Vec2 stop = Fly(target - Vec2{0, 3}, target - Vec2{0, 3} + way)->hitPos + offset;
        const auto isOnLine = [stop](const DebugVisualization::DebugLine& line) {
            // Points come in pairs, each pair being a line of its own. A stop is on it if the way
            // over the stop is hardly longer than the line: between 0,0 and 2,0 the point 1,0.05
            // gives 2.0025 and counts, while 1,0.2 gives 2.04 and does not.
            for (std::size_t i = 1; i < line.points.size(); i += 2) {
                const Vec2 from = line.points[i - 1];
                const Vec2 to = line.points[i];
                // The chords of a circle cut it a little short.
                if (engine::Distance(from, stop) + engine::Distance(stop, to) < engine::Distance(from, to) + 0.01F)
                    return true;
            }
            return false;
        };
        EXPECT_TRUE(std::ranges::any_of(drawing.debugLines, isOnLine)) << stop.x << ", " << stop.y;
    }
}

// A segment can be hit only from the side its normal points to. With circular ends, a bubble that
// misses the face can still touch the corner.
TEST(SegmentCollider, StopsWhatComesAgainstItsNormalAndCountsFacesBeforeEnds)
{
    SegmentCollider box(nullptr, {.hasCircularEnds = true});
    const Vec2 corners[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
    // Counter-clockwise, so that it looks outwards.
    for (int i = 3; i >= 0; i--)
        box.AddSegment(corners[(i + 1) % 4], corners[i]);

    CollisionHit hit;
    ASSERT_TRUE(box.Collide({0.5F, -5}, {0.5F, 5}, 0.25F, hit));
    EXPECT_EQ(hit.normal, (Vec2{0, -1}));
    // The face lies at -1, and the center stops one radius of 0.25 before it.
    EXPECT_TRUE(GameMath::AlmostEqual(hit.hitPos, {0.5F, -1.25F}));
    // Close to a corner the end of the side touches at the same moment.
    ASSERT_TRUE(box.Collide({0.999F, -5}, {0.999F, 5}, 0.25F, hit));
    EXPECT_EQ(hit.normal, (Vec2{0, -1}));
    // Past the face, against its end.
    ASSERT_TRUE(box.Collide({1.1F, -5}, {1.1F, 5}, 0.25F, hit));
    EXPECT_TRUE(GameMath::AlmostEqual(hit.contactPos, {1, -1}));
    // The corner at 1 reaches as far as 1.25 for this radius, so 1.1 touches it and 1.3 passes.
    EXPECT_FALSE(box.Collide({1.3F, -5}, {1.3F, 5}, 0.25F, hit));
    // Where it touches the face already, it does not touch it again.
    EXPECT_FALSE(box.Collide({0.5F, -1.25005F}, {0.5F, 5}, 0.25F, hit));
    // From within nothing holds it.
    EXPECT_FALSE(box.Collide({0, 0}, {0, 5}, 0.25F, hit));
}

TEST(SegmentCollider, IsAsThickAsItsStyleForBubblesButNotForLines)
{
    SegmentCollider band(nullptr, {.width = 0.5F});
    band.AddBand({-1, 0}, {1, 0});
    CollisionHit hit;
    // The bubble stops at 0.75, its radius of 0.25 plus the full width of 0.5 on either side. A
    // line with radius 0 goes on to the middle of the band.
    for (const auto& [radius, stop] : {std::pair{0.25F, 0.75F}, {0.0F, 0.0F}})
        for (const float side : {-1.0F, 1.0F}) {
            ASSERT_TRUE(band.Collide({0, 5 * side}, {0, -5 * side}, radius, hit));
            EXPECT_NEAR(hit.hitPos.y, stop * side, 1e-5);
        }
}

TEST(CircleCollider, IsEnteredOnlyFromOutsideAndBetweenTheEnds)
{
    const CircleCollider circle(nullptr, 1, {0, 0});
    EXPECT_TRUE(circle.IsEnteredBy({-2, 0}, {0, 0}));
    EXPECT_FALSE(circle.IsEnteredBy({-2, 0}, {-1.5F, 0}));
    EXPECT_FALSE(circle.IsEnteredBy({0, 0}, {2, 0}));
    // This way passes 0.1 above the circle of radius 1. The next one has no length at all and must
    // not count as an entry.
    EXPECT_FALSE(circle.IsEnteredBy({-2, 1.1F}, {2, 1.1F}));
    EXPECT_FALSE(circle.IsEnteredBy({3, 3}, {3, 3}));
}

}
}
