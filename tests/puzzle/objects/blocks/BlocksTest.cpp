/*
 * Draws small levels from text and checks how blockers, gates, bands, portals and locks react to
 * shots, damage, moves and disposal. Draw builds a fresh level, attaches the event log and sets up
 * the colliders, so it has to run before ShootAtMiddle or Explode. Outcomes are then read in three
 * ways: the event log gives the order of what happened, the drawn grid shows what is left, and a
 * collision query tells which tile a shot would meet. A sweep over the tile types at the end
 * checks rules they share.
 */
#include "puzzle/objects/blocks/RubberWireTileObject.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using engine::Vec2;
using enum TileObjectType;

// A level whose whole grid can be shot at.
class Blocks : public testing::Test {
protected:
    // The old level is gone and the log empty before the log is attached to the new playfield, so
    // a test that draws twice reads the events of its latest level alone. Colliders are built from
    // the finished grid, and the clip rectangle reaches far beyond these pictures, so clipping
    // can't hide a hit.
    GridPicture& Draw(std::string_view picture, GridLegend legend = {})
    {
        level = std::make_unique<GridPicture>(picture, std::move(legend));
        log.Clear();
        level->playfield.GetEvents().AddHandler(log);
        level->playfield.GetCollision().SetupColliders(level->grid);
        level->playfield.GetCollision().SetClipRect({{-100, -100}, {100, 100}});
        return *level;
    }

    // What a shot meets that flies up towards the middle between two cells.
    TileObject* ShootAtMiddle(IntVec2 a, IntVec2 b, TileObjectType shot = BubbleColor1)
    {
        // Passing the same cell twice aims at its own center. The path runs 1.6 units straight up,
        // from 0.8 below the target to 0.8 above it, with a radius of 0.05: thin enough to tell
        // what lies across the target from what is beside it.
        const Vec2 target = (GridUtils::HexToCoord(a) + GridUtils::HexToCoord(b)) * 0.5F;
        const auto hit = level->playfield.GetCollision().FindCollision(shot, target - Vec2{0, 0.8F}, target + Vec2{0, 0.8F}, 0.05F);
        return hit ? hit->tileObjectHit : nullptr;
    }

    // With so much damage to everything around the cell.
    void Explode(IntVec2 cell, int damage)
    {
        // One point of damage sets the TNT off at once, so the damage it deals must be set before
        // that. It needs a cell of its own, so pass a free one.
        TileObject& tnt = level->playfield.CreateTileObjectAt(TNT, cell);
        tnt.AsExploding()->SetExplosionDamage(damage);
        tnt.ApplyDamage(nullptr, level->playfield, 1);
    }

    // Declared before level and so destroyed after it, because the playfield has the log
    // registered as a handler.
    EventLog log;
    std::unique_ptr<GridPicture> level;
};

TEST_F(Blocks, LargeBlockersBreakAsOne)
{
    // The blows all land on the right half, yet both halves report the same health, counting down
    // from 3: 2, then 1, then a single disposal under the left cell.
    Draw("W W r\n");
    for (int hit = 0; hit < 3; hit++)
        level->At(1, 0).ApplyDamage(nullptr, level->playfield, 1);
    EXPECT_EQ(log.GetText(),
        "Damaged Wood2x1 0,0 2\n"
        "Damaged Wood2x1 1,0 2\n"
        "Damaged Wood2x1 0,0 1\n"
        "Damaged Wood2x1 1,0 1\n"
        "Disposed Wood2x1 0,0 Damaged\n");
    EXPECT_EQ(level->Draw(), ". . r\n");

    // C++17 evaluates the object a method is called on before the arguments, so level->playfield
    // is already the new level here. The disposal of the right half is reported once, for the left
    // cell, and the half itself ends with the same reason.
    Draw("U U r\n").At(1, 0).Dispose(level->playfield, DisposeReasons::Disconnected);
    EXPECT_EQ(log.GetText(), "Disposed Rubber2x1 0,0 Disconnected\n");
    EXPECT_EQ(level->At(1, 0).GetDisposeReason(), DisposeReasons::Disconnected);
}

TEST_F(Blocks, RubberHasFlatSidesAroundBothHalves)
{
    Draw("U U .\n"
         " . . \n"
         ". . .\n");
    TileObject& rubber = level->At(0, 0);
    const Vec2 between = (GridUtils::HexToCoord({0, 0}) + GridUtils::HexToCoord({1, 0})) * 0.5F;
    // The shot comes from below with a radius of 0.1. hitPos is its center at the moment of
    // contact, so 0.3 under the axis means a flat side 0.2 below it: 0.2 + 0.1 = 0.3. The normal
    // points back down at the shot.
    const auto hit = level->playfield.GetCollision().FindCollision(BubbleColor1, between - Vec2{0, 1}, between, 0.1F);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->tileObjectHit, &rubber);
    EXPECT_NEAR(hit->hitPos.y, between.y - 0.3F, 0.001F);
    EXPECT_NEAR(hit->normal.y, -1, 0.001F);

    // Carried to another row half by half, the sides come along.
    level->grid.MoveTileObject(rubber, {1, 2});
    // The grid moves one cell at a time, so both halves have to be moved. Afterwards the old gap
    // is open and the new one is closed, still answering with the left half.
    level->grid.MoveTileObject(level->At(1, 0), {2, 2});
    EXPECT_EQ(ShootAtMiddle({0, 0}, {1, 0}), nullptr);
    EXPECT_EQ(ShootAtMiddle({1, 2}, {2, 2}), &rubber);
}

TEST_F(Blocks, SingleRubberIsFlatBelowAndOnItsSides)
{
    Draw("u\n");
    // Flies from one unit away towards the center of the cell and takes off the radius, which
    // leaves the distance of the flat side from the center. A miss gives 0 and so fails both
    // checks.
    const auto getDistance = [this](Vec2 way) {
        const auto hit = level->playfield.GetCollision().FindCollision(BubbleColor1, way * -1, {}, 0.1F);
        return hit ? hit->hitPos.GetLength() - 0.1F : 0;
    };
    // The way {0, 1} starts at {0, -1}, so this is the side below; {1, 0} comes from the left.
    EXPECT_NEAR(getDistance({0, 1}), 0.2F, 0.001F);
    EXPECT_NEAR(getDistance({1, 0}), 0.3464F, 0.001F);
}

TEST_F(Blocks, ShotsCatchCollectiblesFromAfarAndMissLocks)
{
    Draw("* . =\n", {{'=', {.type = ScrollLock, .variant = 2}}});
    // So far beside it nobody would touch a bubble.
    EXPECT_EQ(ShootAtMiddle({0, 0}, {1, 1}), &level->At(0, 0));
    // Aimed straight at the center of the lock, and still nothing is hit.
    EXPECT_EQ(ShootAtMiddle({2, 0}, {2, 0}), nullptr);
    // The variant in the legend picks the objective: 2 comes out as CollectCollectibles.
    EXPECT_EQ(dynamic_cast<ScrollLockTileObject&>(level->At(2, 0)).GetLockObjective(), LockObjectiveType::CollectCollectibles);
}

TEST_F(Blocks, GatesLetTheirColorThroughUntilAPostFalls)
{
    Draw("L . . L .\n"
         " . . . . \n"
         ". . . . .\n"
         " . . . . \n"
         "L . . . .\n",
        {{'L', {.type = LaserGateColor3, .groupId = 5}}});
    // The middle between 1,0 and 2,0 lies halfway along the upper beam, whose posts stand at 0,0
    // and 3,0. The cells under a beam are empty, so a blocked shot is told that it hit the post at
    // 0,0.
    const auto shootAtBeam = [this](TileObjectType shot) { return ShootAtMiddle({1, 0}, {2, 0}, shot); };
    EXPECT_EQ(shootAtBeam(BubbleColor3), nullptr);
    EXPECT_EQ(shootAtBeam(RainbowBubble), nullptr);
    EXPECT_EQ(shootAtBeam(BubbleColor2), &level->At(0, 0));
    EXPECT_EQ(shootAtBeam(BoosterShot1), &level->At(0, 0));
    // A post is solid even for the color its beams let through.
    EXPECT_EQ(ShootAtMiddle({3, 0}, {3, 0}, BubbleColor3), &level->At(3, 0));
    // Both cells are posts, so this is the middle of the slanting beam between them: the second
    // and third post are linked with each other too. That beam also answers with the first post.
    EXPECT_EQ(ShootAtMiddle({3, 0}, {0, 4}, BubbleColor2), &level->At(0, 0));

    // The beams follow every post, not only the first.
    level->grid.MoveTileObject(level->At(3, 0), {0, 1});
    // The upper beam has gone down with its post, so nothing crosses its old place, and the old
    // cell of the post is open as well.
    EXPECT_EQ(shootAtBeam(BubbleColor2), nullptr);
    EXPECT_EQ(ShootAtMiddle({3, 0}, {3, 0}), nullptr);

    // Damage to one post takes the whole group down: the first post ends as Damaged though nothing
    // touched it, and the beams vanish with the posts.
    level->At(0, 4).ApplyDamage(nullptr, level->playfield, 2);
    EXPECT_EQ(level->At(0, 0).GetDisposeReason(), DisposeReasons::Damaged);
    EXPECT_EQ(level->Draw(),
        ". . . . .\n"
        " . . . . \n"
        ". . . . .\n"
        " . . . . \n"
        ". . . . .\n");
    EXPECT_EQ(ShootAtMiddle({0, 1}, {0, 4}, BubbleColor2), nullptr);
}

TEST_F(Blocks, BandsGoWithTheirPostsAndCanSnap)
{
    const std::string_view picture = "B . . B . . B . . B\n";
    const GridLegend legend = {{'B', {.type = RubberWire1, .groupId = 5}}};
    // Gives one character per gap. The posts stand at 0, 3, 6 and 9, so the middles at 1.5, 4.5
    // and 7.5 are halfway along the three bands.
    const auto getBands = [this] {
        std::string bands;
        for (const int x : {1, 4, 7})
            bands += ShootAtMiddle({x, 0}, {x + 1, 0}) ? '-' : '.';
        return bands;
    };
    Draw(picture, legend);
    EXPECT_EQ(getBands(), "---");
    level->At(3, 0).ApplyDamage(nullptr, level->playfield, 1);
    // The post at 3,0 held the first two bands, and no new one is strung from 0,0 to 6,0 in their
    // place.
    EXPECT_EQ(getBands(), "..-");
    EXPECT_EQ(level->Draw(), "B . . . . . B . . B\n");

    Draw(picture, legend);
    // RemoveWire takes the two bands that end at this post but leaves the post standing, so the
    // picture does not change.
    dynamic_cast<RubberWireTileObject&>(level->At(6, 0)).RemoveWire(level->playfield);
    EXPECT_EQ(getBands(), "-..");
    EXPECT_EQ(level->Draw(), picture);

    // Carried away, a post takes along the ends of both bands.
    Draw("B . B . B\n"
         " . . . . \n"
         ". . . . .\n"
         " . . . . \n"
         ". . . . .\n",
        legend);
    // Halfway from 0,0 to the new place is 1,2, and halfway from 4,0 to it is 3,2, so both bands
    // now slant across row 2. They answer with different posts: the first with 0,0, the second
    // with the moved one.
    level->grid.MoveTileObject(level->At(2, 0), {2, 4});
    EXPECT_EQ(ShootAtMiddle({2, 0}, {2, 0}), nullptr);
    EXPECT_EQ(ShootAtMiddle({1, 2}, {1, 2}), &level->At(0, 0));
    EXPECT_EQ(ShootAtMiddle({3, 2}, {3, 2}), &level->At(2, 4));
}

TEST_F(Blocks, PortalsIgnoreDamageAndDoNotStayAlone)
{
    Draw("P P P\n", {{'P', {.type = PortalColor1, .groupId = 5}}});
    level->At(0, 0).ApplyDamage(nullptr, level->playfield, 9);
    EXPECT_EQ(level->Draw(), "P P P\n");
    level->At(0, 0).Dispose(level->playfield, DisposeReasons::Cleared);
    EXPECT_EQ(level->Draw(), ". P P\n");
    // This leaves the portal at 2,0 without a partner, so it goes in the same call, with
    // Disconnected as its own reason instead of Cleared.
    level->At(1, 0).Dispose(level->playfield, DisposeReasons::Cleared);
    EXPECT_EQ(level->Draw(), ". . .\n");
    EXPECT_EQ(level->At(2, 0).GetDisposeReason(), DisposeReasons::Disconnected);
}

TEST_F(Blocks, PortalsTellWhenTheyAreSwitched)
{
    TileObject& portal = Draw("P P\n", {{'P', {.type = PortalColor1, .groupId = 5}}}).At(0, 0);
    portal.SetActive(level->playfield, false);
    EXPECT_FALSE(portal.IsActive());
    portal.SetActive(level->playfield, true);
    EXPECT_TRUE(portal.IsActive());
    EXPECT_EQ(log.GetText(), "DeActivated PortalColor1 0,0\nActivated PortalColor1 0,0\n");
}

// Whatever happens to a tile of any type: it leaves at most once, takes its colliders along and leaves its cell.
TEST_F(Blocks, EveryTypeEndsCleanly)
{
    const engine::LogCapture errors;
    // Each type meets five ends, each on a fresh level. None is used for nine single blows,
    // Damaged for one explosion of nine beside the tile, and the other three for a direct disposal
    // with that reason.
    for (int i = 0; i < TILE_TYPE_COUNT; i++)
        for (const DisposeReasons end :
            {DisposeReasons::None, DisposeReasons::Damaged, DisposeReasons::Popped, DisposeReasons::Matched, DisposeReasons::Disconnected}) {
            const TileObjectType type = static_cast<TileObjectType>(i);
            SCOPED_TRACE(std::string(engine::GetEnumeratorName(type)) + ' ' + std::string(engine::GetEnumeratorName(end)));
            Draw("r . . r\n"
                 " ? . r \n"
                 "r r r r\n",
                {{'?', {.type = type, .groupId = 5}}});
            // Tiles are listed in reading order. The two bubbles of the first row come first, so
            // index 2 is the tile at 0,1.
            TileObject& t = *level->grid.GetTileObjects()[2];
            switch (end) {
            case DisposeReasons::None:
                for (int hit = 0; hit < 9; hit++)
                    t.ApplyDamage(nullptr, level->playfield, 1);
                break;
            case DisposeReasons::Damaged:
                Explode({1, 0}, 9);
                break;
            default:
                t.Dispose(level->playfield, end);
            }
            // Some types act in this pass and not when they are created or hit; a booster shot,
            // for one, goes off here and is then gone.
            t.UpdatePostCascade(level->playfield);

            const bool isInvulnerable = IsPortalType(type) || type == ScrollLock;
            const bool isHit = end == DisposeReasons::None || end == DisposeReasons::Damaged;
            const bool fliesOn = end == DisposeReasons::Disconnected && type == FlyingEnemy;
            // Portals and the scroll lock outlive blows but not a direct disposal. A flying enemy
            // that loses its hold flies up to the bubbles above instead of falling.
            EXPECT_EQ(t.IsAlive(), fliesOn || (isHit && isInvulnerable));
            const std::string name = "Disposed " + std::string(engine::GetEnumeratorName(t.GetTileObjectType())) + " 0,1";
            EXPECT_EQ(log.GetText().find(name) != std::string::npos, t.IsDisposed());
            // The first and last place of the text are the same when it occurs once, and also when
            // it is absent, as both are then npos.
            EXPECT_EQ(log.GetText().find(name), log.GetText().rfind(name));
            if (t.IsAlive())
                continue;
            EXPECT_TRUE(t.GetColliders().empty());
            // A disposed tile keeps its cell until the grid is cleaned up, so the lookup has to
            // come after this.
            level->grid.Cleanup();
            EXPECT_EQ(level->Find(0, 1), nullptr);
        }
    EXPECT_FALSE(errors.Has(engine::LogLevel::Warning, ""));
}

}
}
