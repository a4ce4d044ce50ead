/*
 * Shoots at drawn boards and compares the flights with what is expected of them. For the table,
 * Describe turns the points of a path into event names and cells, so that a whole flight fits into
 * a line of text. Other tests change portals, the window or the aim between shots of one
 * calculator, because it keeps things from one shot to the next. The Assistance tests touch a
 * place instead of giving an angle, and check whether the way there is straight, found around
 * obstacles or missing, and how long a way once found is kept.
 */
#include "engine/core/Log.h"
#include "tests/puzzle/shot/ShotPicture.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

// Gives text such as "Hit 3,0 -> 3,1": the thing that was hit, then the cell where the bubble
// settles. Start and End are left out, since they would say nothing about what happened on the
// way.
std::string Describe(const ShotPath& path)
{
    std::string text;
    for (const PathPoint& point : path.GetPathPoints()) {
        if (point.pathEvent == PathEvent::Start || point.pathEvent == PathEvent::End)
            continue;
        text += std::string(engine::GetEnumeratorName(point.pathEvent)) + ' ';
        // The indirect object is named only where a point has no direct one. With neither, as at a
        // bounce off the side, the event stands alone.
        if (const TileObject* t = point.collisionObject ? point.collisionObject : point.indirectCollisionObject)
            text += t->GetTilePos().ToString() + ' ';
    }
    const IntVec2 end = path.GetHitHex();
    // An end without a cell gets a word of its own, so that the expected texts do not depend on
    // the value of InvalidPos.
    return text + "-> " + (end == GridUtils::InvalidPos ? "nowhere" : end.ToString());
}

// One row of the table below. The views must point to text that lives as long as the table, as the
// literals do, and the picture needs a "^" for ShotPicture to find the catapult.
struct DrawnShot {
    std::string_view what;
    TileObjectType bubble;
    float angle;
    std::string_view picture;
    // Events with the cells of the objects concerned, and where the bubble settles; each path in a line of its own.
    std::string_view expected;
};

using enum TileObjectType;

// Whoever comes out of the upper portal does not get out of there.
constexpr const char* BETWEEN_BANDS = ". . . . . . .\n"
                                      " % . . . . % \n"
                                      ". . . ( . . .\n"
                                      " & . . . . & \n"
                                      ". . . . . . .\n"
                                      " . . . . . . \n"
                                      ". . . ( . . .\n"
                                      " . . . . . . \n"
                                      ". . . ^ . . .\n";

// Shot at from 1,8 to the right, a piercing bubble goes through 3,0, bounces off the top and comes
// back down towards the portal in 4,3, with 5,5 behind it. The table shoots here with open
// portals, where the path ends at 4,0, and a later test with closed ones, where it goes on to 5,5.
constexpr const char* PORTALS_ON_THE_WAY_BACK = ". . . g . . (\n"
                                                " . . . . . . \n"
                                                ". . . . . . .\n"
                                                " . . . . ( . \n"
                                                ". . . . . . .\n"
                                                " . . . . . g \n"
                                                ". . . . . . .\n"
                                                " . . . . . . \n"
                                                ". ^ . . . . .\n";

// Cells are named column first, counted from the upper left. In the case of the last portal the
// shot goes up from 3,6, enters at 3,4, comes out at 5,2 in the same direction, hits 5,0 and
// settles below it in 5,1. A bounce without a cell is one off an edge of the play area.
// ShotOutsideBounds means that the shot fell out at the bottom, so it settles nowhere. A shot of
// three bubbles has three lines: the middle one, then the right one, then the left one.
const DrawnShot DRAWN_SHOTS[] = {
    {"straight up", BubbleColor1, 0,
        ". . . r . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Hit 3,0 -> 3,1"},
    {"straight up between two things", BubbleColor1, 0,
        ". . . . . r . . . . .\n"
        " . . . . ~ r . . . . \n"
        ". . . . . . . . . . .\n"
        " . . . . . . . . . . \n"
        ". . . . . ^ . . . . .\n",
        "Hit 5,1 -> 5,2"},
    {"off one side", BubbleColor1, 60,
        "r r r r r r r\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce Hit 4,0 -> 4,1"},
    {"off both sides", BubbleColor1, 70,
        "r r r r r r r\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce Bounce Hit 4,0 -> 3,1"},
    {"past everything", BubbleColor1, 0,
        "r r . . . r r\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce ShotOutsideBounds -> nowhere"},
    {"into a corner, and straight back", BubbleColor1, -38.3529F,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce ShotOutsideBounds -> nowhere"},
    {"against the face of a block", BubbleColor1, 15,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . U U . .\n"
        " . . . . . . \n"
        "r . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce 3,2 ShotOutsideBounds -> nowhere"},
    {"against the edge of a block", BubbleColor1, 27,
        ". . . . . . .\n"
        " . . . u . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce 3,1 ShotOutsideBounds -> nowhere"},
    {"into the first portal", BubbleColor1, 0,
        ". . . . . r .\n"
        " . . . . . . \n"
        ". . . ( . . .\n"
        " . . . . ( . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "EnterPortal 3,2 ExitPortal 4,3 Hit 5,0 -> 4,1"},
    {"into the last portal", BubbleColor1, 0,
        ". . . . . r .\n"
        " . . . . . . \n"
        ". . . . . ( .\n"
        " . . . . . . \n"
        ". . . ( . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "EnterPortal 3,4 ExitPortal 5,2 Hit 5,0 -> 5,1"},
    {"out of a portal against the side", BubbleColor1, -30,
        ". r . . . . .\n"
        " . . . . . . \n"
        "( . . . . . .\n"
        " . . . . . . \n"
        ". . ( . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "EnterPortal 2,4 ExitPortal 0,2 Bounce Hit 1,0 -> 0,1"},
    {"out of a portal along the side", BubbleColor1, 0,
        ". . . r\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . (\n"
        " . . . \n"
        ". ( . .\n"
        " . . . \n"
        ". ^ . .\n",
        "EnterPortal 1,6 ExitPortal 3,4 Hit 3,0 -> 2,1"},
    {"twice into the same portal", BubbleColor1, 0,
        ". . . ( . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ( . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "EnterPortal 3,4 ExitPortal 3,0 Bounce Vanish 3,4 -> nowhere"},
    {"through a gate of its color", BubbleColor1, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". | . . . | .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Hit 3,0 -> 3,1"},
    {"a rainbow through any gate", RainbowBubble, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". | . . . | .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Hit 3,0 -> 3,1"},
    {"against a gate of another color", BubbleColor2, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". | . . . | .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce 1,2 ShotOutsideBounds -> nowhere"},
    {"against a band", BubbleColor1, -25,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". % . . . . %\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " r . . . . . \n"
        ". . . ^ . . .\n",
        "Bounce 1,2 Hit 0,5 -> 1,4"},
    {"collecting on the way", BubbleColor1, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . * . . .\n"
        " . . . . . . \n"
        ". . . ~ . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "CollectItem 3,4 CollectItem 3,2 Hit 3,0 -> 3,1"},
    {"collecting only once", BubbleColor1, 0,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . * . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "CollectItem 3,2 Bounce ShotOutsideBounds -> nowhere"},
    {"no more than eleven turns", BubbleColor1, 0, BETWEEN_BANDS,
        "EnterPortal 3,6 ExitPortal 3,2 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce "
        "0,3 Bounce 0,1 -> nowhere"},
    {"Kavu stops like a bubble", BoosterShot1, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Hit 3,0 -> 3,1"},
    {"Dris goes through bubbles for a while", BoosterShot2, 0,
        "g g g g g g g\n"
        " g g . . g g \n"
        "g g g g g g g\n"
        " g g g . g g \n"
        ". . . * . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "CollectItem 3,4 DealDamagePassing 2,3 DealDamagePassing 3,2 DealDamagePassing 3,0 -> 3,0"},
    {"Dris hits what it would collect after its first bubble", BoosterShot2, 0,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ~ . . .\n"
        " . . . . . . \n"
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "DealDamagePassing 3,4 DealDamagePassing 3,2 -> 3,2"},
    {"Dris bounces off rubber", BoosterShot2, 0,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . u . . .\n"
        " . . . . . . \n"
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "DealDamagePassing 3,4 Bounce 3,2 -> 3,4"},
    {"Dris leaves what lies behind a portal", BoosterShot2, 0,
        ". . . g . g .\n"
        " . . . . . . \n"
        ". . . g . ( .\n"
        " . . . . . . \n"
        ". . . ( . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "EnterPortal 3,4 ExitPortal 5,2 DealDamagePassing 5,0 Bounce EnterPortal 5,2 ExitPortal 3,4 -> 3,4"},
    {"Dris turns less often", BoosterShot2, 0, BETWEEN_BANDS,
        "EnterPortal 3,6 ExitPortal 3,2 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce 0,3 Bounce 0,1 Bounce 0,3 Bounce 0,1 -> "
        "nowhere"},
    {"Umbek flies over rubber", BoosterShot3, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . u . . .\n"
        " . . . . . . \n"
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "FlyOver 3,4 FlyOver 3,2 -> 3,2"},
    {"Quenna stops like a bubble", BoosterShot4, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Hit 3,0 -> 3,1"},
    {"Triska shoots three", BoosterShot5, 0,
        "g g g g g g g\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "Hit 3,0 -> 3,1\nHit 4,0 -> 3,1\nHit 2,0 -> 2,1"},
    {"Pirra bounces off the first thing", BoosterShot6, 20,
        "g g g g g g g\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . b . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "DealSecondaryTirloExplosion 5,0 Bounce 5,0 Hit 2,4 -> 3,4"},
    {"Pirra spends nothing on rubber", BoosterShot6, 20,
        ". . . . . . . .\n"
        " . . . . . . . \n"
        ". . . . U U . .\n"
        " . . . . . . . \n"
        ". . . . . . . .\n"
        " . . . . . . . \n"
        ". . . . . g . .\n"
        " . . . . . . . \n"
        ". . . ^ . . . .\n",
        "Bounce 4,2 DealSecondaryTirloExplosion 5,6 Bounce 5,6 Bounce ShotOutsideBounds -> nowhere"},
    {"Borum cuts bands and stops at the second thing", BoosterShot7, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        "g . . . . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". % . . . % .\n"
        " . . . . . . \n"
        ". . g . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "DealDamagePassing 2,8 SnapRubberWire 1,6 DealDamagePassing 3,0 -> 3,2"},
    {"Borum enters a portal only where a bubble would", BoosterShot7, 0,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . ( . . ( .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "DealDamagePassing 3,0 Bounce -> 3,0"},
    {"Borum comes out of a portal at some distance from the side", BoosterShot7, 0,
        ". . g . . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        "( . . . . . .\n"
        " . . . . . . \n"
        ". . . . . ( .\n"
        " . . . . . . \n"
        ". . . . . ^ .\n",
        "EnterPortal 5,6 ExitPortal 0,4 DealDamagePassing 2,0 Bounce -> 1,0"},
    {"Borum has no force for what it meets again", BoosterShot7, 0,
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . ^ . . .\n",
        "DealDamagePassing 3,4 Bounce -> 3,2"},
    {"Borum flies on from there to something new", BoosterShot7, 20,
        ". . . g . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". . . . . . .\n"
        " . . . . . g \n"
        ". . . . . . .\n"
        " . . . . . . \n"
        ". ^ . . . . .\n",
        "DealDamagePassing 3,0 Bounce DealDamagePassing 5,5 -> 5,4"},
    {"Borum has no force left for a portal, nor for what lies behind it", BoosterShot7, 20, PORTALS_ON_THE_WAY_BACK,
        "DealDamagePassing 3,0 Bounce -> 4,0"},
};

TEST(ZarnShotPathCalculator, FliesAsDrawn)
{
    for (const DrawnShot& shot : DRAWN_SHOTS) {
        // A new board for each shot, so that nothing the calculator remembers carries over into
        // the next case.
        ShotPicture level(shot.picture);
        // Has to be set before the shot. The ends of the piercing shots in the table are written
        // for this distance.
        level.playfield.GetBoosterShotValues().booster1PenetrationDistance = 2;
        level.Shoot(shot.bubble, shot.angle);
        std::string paths;
        // Paths are joined in the order of the results, so that order is part of what is tested.
        // The line break comes before a path and not after it, which leaves a single path without
        // one.
        for (const ShotPathResult& result : level.calculator.GetOutput().GetResults())
            paths += (paths.empty() ? "" : "\n") + Describe(result.path);
        EXPECT_EQ(paths, shot.expected) << shot.what;
    }
}

TEST(ZarnShotPathCalculator, FliesPastPortalsThatLeadNowhere)
{
    // Has to exist before the first shot, because the messages of the whole test are counted at
    // its end.
    const engine::LogCapture log;
    // Looks at the first path alone, which is enough for a plain bubble. There must be one, so the
    // aim may not be refused.
    const auto shoot = [](ShotPicture& level) {
        level.Shoot(BubbleColor1, 0);
        return Describe(level.calculator.GetOutput().GetResults().front().path);
    };
    ShotPicture level(". . . . . ( .\n"
                      " . . . . . . \n"
                      ". . . g . . .\n"
                      " . . . . . . \n"
                      ". . . ( . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // The way while both portals are open: in at 3,4, out at 5,0, against the top and back down
    // past the bottom.
    EXPECT_EQ(shoot(level), "EnterPortal 3,4 ExitPortal 5,0 Bounce ShotOutsideBounds -> nowhere");
    level.At(3, 4).SetActive(level.playfield, false);
    // A closed portal neither takes the shot in nor stops it. It flies on through 3,4 to the thing
    // in 3,2.
    EXPECT_EQ(shoot(level), "Hit 3,2 -> 3,3");
    level.At(3, 4).SetActive(level.playfield, true);
    // Scrolled down, so that the other one is out of sight.
    engine::Rect area = level.playfield.GetCollision().GetClipRect();
    // Lowers the upper edge of the window alone, so that 3,2 can still be hit. A portal whose
    // partner is out of the window is flown past like a closed one.
    area.max.y = 0;
    level.calculator.SetClipWindow(area);
    EXPECT_EQ(shoot(level), "Hit 3,2 -> 3,3");

    // Where it would end at an open one, a piercing shot without force gets past closed ones to something new.
    ShotPicture pierced(PORTALS_ON_THE_WAY_BACK);
    for (const IntVec2 portal : {IntVec2{6, 0}, IntVec2{4, 3}})
        pierced.At(portal.x, portal.y).SetActive(pierced.playfield, false);
    // The same distance as in the table, so that the two results on this board differ by the
    // portals alone.
    pierced.playfield.GetBoosterShotValues().booster1PenetrationDistance = 2;
    pierced.Shoot(BoosterShot7, 20);
    // The same flight as in the table's picture without portals. With open ones the path there
    // ends at 4,0 and never gets to 5,5.
    EXPECT_EQ(Describe(pierced.calculator.GetOutput().GetResults().front().path), "DealDamagePassing 3,0 Bounce DealDamagePassing 5,5 -> 5,4");

    // Two portals of different colors, so neither has a partner, and the shot passes both on its
    // way to 3,0.
    ShotPicture lonely(". . . g . . .\n"
                       " . . . . . . \n"
                       ". . . ( . . .\n"
                       " . . . . . . \n"
                       ". . . ) . . .\n"
                       " . . . . . . \n"
                       ". . . ^ . . .\n");
    // Repeated so that a message sent with each shot would show in the count below.
    for (int turn = 0; turn < 3; turn++)
        EXPECT_EQ(shoot(lonely), "Hit 3,0 -> 3,1");
    lonely.Shoot(BoosterShot7, 0);
    // Four shots past two lone portals leave two lines: a portal is reported once, however often
    // and with whatever bubble it is passed. The closed and hidden portals above add none.
    EXPECT_EQ(
        std::ranges::count_if(log.GetLines(), [](const engine::LogLine& line) { return line.text.find("leads nowhere") != line.text.npos; }), 2);
}

TEST(ZarnShotPathCalculator, RefusesAimsThatLeadTooFarAside)
{
    ShotPicture level(". . . r . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // A refused aim leaves no results, so the count tells a refusal from a flight.
    const auto countPaths = [&level](TileObjectType bubble, float angle) {
        level.Shoot(bubble, angle);
        return level.calculator.GetOutput().GetResults().size();
    };
    const EngineConfig& config = level.config;
    // The limit itself is still allowed; a hundredth of a degree more is refused.
    EXPECT_EQ(countPaths(BubbleColor1, config.maxShotAngle), 1U);
    EXPECT_EQ(countPaths(BubbleColor1, config.maxShotAngle + 0.01F), 0U);
    // Straight down, which must not pass for straight up.
    EXPECT_EQ(countPaths(BubbleColor1, 180), 0U);
    // The outer bubbles of a triple shot must not fly flatter than allowed either.
    EXPECT_EQ(countPaths(BoosterShot5, config.tripleShotSpreadAngle - config.maxTripleShotAngle), 3U);
    // The left bubble flies at the aim minus the spread. With a spread of, say, 10 and a limit of
    // 50, the aim above is -40 and that bubble flies at exactly -50. A little further and the
    // whole shot is refused, including the two bubbles that would still be within the limit.
    EXPECT_EQ(countPaths(BoosterShot5, config.tripleShotSpreadAngle - config.maxTripleShotAngle - 0.01F), 0U);
}

TEST(ZarnShotPathCalculator, TellsWhatAPreviewHasToShow)
{
    ShotPicture level(". . . r . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    struct Case {
        TileObjectType bubble;
        bool alongTheWay;
        bool explosion;
    };
    // The two answers do not depend on each other: BoosterShot1 has an explosion alone,
    // BoosterShot2 and BoosterShot7 need what lies along the way, and BoosterShot6 needs both.
    for (const Case& c : {Case{BubbleColor1, false, false}, Case{BoosterShot1, false, true}, Case{BoosterShot2, true, false},
             Case{BoosterShot6, true, true}, Case{BoosterShot7, true, false}}) {
        // Neither question below names a bubble; they answer for the last shot, so this has to
        // come first.
        level.Shoot(c.bubble, 0);
        EXPECT_EQ(level.calculator.CheckMultiple(), c.alongTheWay) << engine::GetEnumeratorName(c.bubble);
        EXPECT_EQ(level.calculator.UseExplosionPattern(), c.explosion) << engine::GetEnumeratorName(c.bubble);
    }
}

// What a touch leads to. Unreachable goes before the other two: a shot that flies straight at the
// finger but does not get there counts as Unreachable, not as Straight.
enum class Verdict { Straight, Assisted, Unreachable };

// Touches boards as a finger would and keeps what the tests want to know about the resulting path.
// Assistance is switched on with each touch, since ShotPicture starts with it off.
class Assistance : public testing::Test {
protected:
    // Aims at the middle of the cell, moved by the offset. The aim must be one that is not
    // refused, because the first result is read without asking whether there is one.
    Verdict Touch(ShotPicture& level, IntVec2 cell, engine::Vec2 offset = {}, TileObjectType bubble = BubbleColor1)
    {
        level.calculator.SetAssistanceEnabled(true);
        level.calculator.CalculateShot(bubble, GridUtils::HexToCoord(cell) + offset);
        const ShotPath& path = level.calculator.GetOutput().GetResults().front().path;
        end = path.GetHitHex();
        // Point 0 is the start, so point 1 is the first place where something happens, and with it
        // shows the direction of the shot. A path with fewer than two points makes at() throw.
        firstStop = path.GetPathPoints().at(1).coord;
        if (!level.calculator.AllowTapShotFiring())
            return Verdict::Unreachable;
        return level.calculator.LastPathWasAssisted() ? Verdict::Assisted : Verdict::Straight;
    }

    // This and the stop below are overwritten by each touch. To compare two touches, a test has to
    // copy the value before the second one.
    IntVec2 end;
    // Tells one way from another.
    engine::Vec2 firstStop;
};

TEST_F(Assistance, FindsAWayAroundThings)
{
    ShotPicture level("r r r r r r r\n"
                      " . . . . . . \n"
                      ". . . . . . .\n"
                      " . g g g g . \n"
                      ". . . . . . .\n"
                      " . . . . . . \n"
                      ". . . . . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // The front of the wall can be seen from the catapult, so no help is needed.
    EXPECT_EQ(Touch(level, {2, 3}), Verdict::Straight);
    // The wall from 1,3 to 4,3 hides the top row. The ways left lead through the gaps at 0,3 and
    // 5,3.
    EXPECT_EQ(Touch(level, {3, 0}), Verdict::Assisted);
    EXPECT_TRUE(GridUtils::PositionsAreNeighbours(end, {3, 0})) << end.ToString();

    // What was found is worth nothing once the ways on both sides are closed.
    for (const int x : {0, 5}) {
        // Closes these two gaps. The colliders of the board were set up when it was built, so a
        // later tile has to get its own and hand it to the collision by itself. SetupCollider must
        // come first, as front() needs a collider to return.
        TileObject& t = level.playfield.CreateTileObjectAt(BubbleColor2, {x, 3});
        t.SetupCollider(level.grid);
        level.playfield.GetCollision().AddCollider(*t.GetColliders().front());
    }
    EXPECT_EQ(Touch(level, {3, 0}), Verdict::Unreachable);
    // With no way left, the shot goes straight at the finger again. The catapult in 3,8 and the
    // touched 3,0 lie in the same column of even rows, so x does not change on the way.
    EXPECT_NEAR(firstStop.x, level.source.x, 1e-3) << "no longer straight to the finger";
    // And the other way round.
    level.At(2, 3).Dispose(level.playfield, DisposeReasons::Popped);
    // Odd rows are shifted by half a cell, so the straight line up from 3,8 passes between 2,3 and
    // 3,3. Both have to go before it is free.
    level.At(3, 3).Dispose(level.playfield, DisposeReasons::Popped);
    level.grid.Cleanup();
    // Neither the way around nor the failure just before is held on to once the straight way is
    // open.
    EXPECT_EQ(Touch(level, {3, 0}), Verdict::Straight);
}

TEST_F(Assistance, GoesToTheSideThatWasTouchedAndOverCollectibles)
{
    ShotPicture level("r r r r r r r\n"
                      " . . . . . . \n"
                      ". . . . . . .\n"
                      " . . . . * . \n"
                      ". . . . . . .\n"
                      " . g g g g . \n"
                      ". . . . . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // A bubble can settle below 3,0 on its left in 2,1 or on its right in 3,1. Being 0.2 off the
    // middle decides which of the two it is, even for a thing that can only be reached around the
    // wall.
    EXPECT_EQ(Touch(level, {3, 0}, {-0.2F, 0}), Verdict::Assisted);
    EXPECT_EQ(end, (IntVec2{2, 1}));
    EXPECT_EQ(Touch(level, {3, 0}, {0.2F, 0}), Verdict::Assisted);
    EXPECT_EQ(end, (IntVec2{3, 1}));
    EXPECT_EQ(Touch(level, {4, 3}), Verdict::Assisted);
    // A collectible does not stop the shot, yet flying over it counts as reaching it, and the path
    // names it as the thing collided with.
    EXPECT_EQ(level.calculator.GetOutput().GetResults().front().path.GetTileObjectCollidedWith(), &level.At(4, 3));
}

TEST_F(Assistance, GoesOnLookingWithEveryUpdateAndKeepsWhatItFound)
{
    ShotPicture level(". . . . . . .\n"
                      " . r . . . . \n"
                      ". . r . . . .\n"
                      " . . . . r . \n"
                      ". . . . . . g\n"
                      " . . . . . . \n"
                      ". . . r . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // The search is spread over several updates. Until it has found something, the touch counts as
    // unreachable, even though there is a way.
    EXPECT_EQ(Touch(level, {2, 1}), Verdict::Unreachable);
    int updates = 1;
    // Each pass is one more update with the same touch. The bound of 10 ends the loop should
    // nothing be found.
    while (updates < 10 && Touch(level, {2, 1}) == Verdict::Unreachable)
        updates++;
    // Counts the updates that found nothing, the one before the loop included. The seventh touch
    // brings the way and is not counted.
    EXPECT_EQ(updates, 6);
    // The aim does not tremble with the finger.
    const engine::Vec2 found = firstStop;
    // The finger moves a little but stays in the same cell, so the way already found goes on being
    // used.
    EXPECT_EQ(Touch(level, {2, 1}, {0.1F, 0.05F}), Verdict::Assisted);
    // Compared exactly: a way worked out anew for the moved finger would hardly give the very same
    // point.
    EXPECT_EQ(firstStop, found);

    level.calculator.OnShotFired();
    // Firing drops what was found, and the search starts over, so the first touch is again without
    // a result.
    EXPECT_EQ(Touch(level, {2, 1}), Verdict::Unreachable);
}

TEST_F(Assistance, KeepsTheWayToAThingWhenTheCellBesideItIsTouched)
{
    ShotPicture level(". . . . . g .\n"
                      " . g . . . . \n"
                      ". . . . . . .\n"
                      " . g . g . . \n"
                      ". . . . . . .\n"
                      " . . . g . . \n"
                      ". . . g . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    EXPECT_EQ(Touch(level, {5, 0}), Verdict::Assisted);
    const engine::Vec2 found = firstStop;
    // Touches the free cell in which the bubble would settle beside 5,0. The cell is passed by
    // value, which matters here because Touch overwrites end while it works.
    EXPECT_EQ(Touch(level, end), Verdict::Assisted);
    // The cell gets a way of its own. Without this check, the last one below could pass simply
    // because nothing had changed in between.
    EXPECT_NE(firstStop, found);
    EXPECT_EQ(Touch(level, {5, 0}), Verdict::Assisted);
    // Going back to the thing brings back exactly the earlier way, so the touch in between has not
    // replaced it.
    EXPECT_EQ(firstStop, found);
}

TEST_F(Assistance, LetsPiercingShotsFlyOverWhatWasTouched)
{
    ShotPicture level(". . . g . . .\n"
                      " . . . . . . \n"
                      ". . . g . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // Enough for a shot that meets its first thing in 3,2 to go on to 3,0.
    level.playfield.GetBoosterShotValues().booster1PenetrationDistance = 3;
    EXPECT_EQ(Touch(level, {3, 0}, {}, BoosterShot2), Verdict::Straight);
    // A plain bubble would stop at 3,2, so the same touch now needs a way around. The straight way
    // of the piercing shot before must not be reused for another bubble.
    EXPECT_EQ(Touch(level, {3, 0}), Verdict::Assisted);
}

TEST_F(Assistance, DoesNotTakeNowhereForTheNeighborOfTheFirstCell)
{
    ShotPicture level("r . . . . . .\n"
                      " . . . . . . \n"
                      ". u . . . . .\n"
                      " . . . . . . \n"
                      ". . . . . . .\n"
                      " . . . . . . \n"
                      ". . . ^ . . .\n");
    // The straight line from 3,6 to 0,0 runs over 1,2, as four of the six rows up it has moved two
    // of the three cells aside. The rubber there throws the shot back and it ends nowhere. If that
    // end passed for a neighbor of 0,0, the touch would count as Straight.
    EXPECT_EQ(Touch(level, {0, 0}), Verdict::Assisted);
    // The way found instead has to end in a real cell beside the touched one.
    EXPECT_TRUE(GridUtils::PositionsAreNeighbours(end, {0, 0})) << end.ToString();
}

}
}
