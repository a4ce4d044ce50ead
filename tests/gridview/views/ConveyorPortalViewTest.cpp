/*
 * Checks the conveyor whose belt runs between two portals: the trips of the things it carries, the
 * look of its ends and the shape and movement of the belt. Show builds a level with the belt under
 * columns 1 to 3, Carry asks one end for the action that moves a view, and Play runs that action
 * together with the stage. Most trips here go from the last belt cell back to the first, so they
 * lead into one portal and out of the other. Several tests change the carried object on the way,
 * as the action has to cope with views and tiles that are no longer what they were at its start.
 */
#include "gridview/views/ConveyorPortalView.h"
#include "engine/core/Spline.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Ribbon.h"
#include "gridview/actions/ConveyorPortalAction.h"
#include "gridview/actions/RelocatedAction.h"
#include "gridview/views/ConveyorBeltVisualization.h"
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>
#include <numbers>

namespace zarn {
namespace {

using engine::Vec2;

// A conveyor from left to right, between the ends drawn as ">".
class ConveyorPortalViewTest : public testing::Test {
protected:
    // Replaces the level shown before, so references into that one are void after another call.
    // The belt cells share group 9 with the two ends, which ties them together, and differ from
    // them by their variant.
    ShownLevel& Show(std::string_view picture)
    {
        const TileObjectSpec end{.type = TileObjectType::ConveyorPortal, .groupId = 9};
        std::vector<TileObjectSpec> belt(3, end);
        for (int i = 0; i < 3; i++) {
            belt[static_cast<std::size_t>(i)].pos = {i + 1, 0};
            belt[static_cast<std::size_t>(i)].variant = 1;
        }
        return m_shown.emplace(picture, Level(), GridLegend{{'>', end}, {'O', {.type = TileObjectType::PortalColor1, .groupId = 5}}}, belt);
    }

    // The left end makes the action whichever view is carried, so each picture has to begin with
    // an end of the conveyor.
    std::unique_ptr<GridObjectAction> Carry(TileObjectView& view, IntVec2 from, IntVec2 to)
    {
        return m_shown->View(0, 0).CreateRelocationAction(view, from, to);
    }
    // Can be called again to go on with the same action, and then the times add up. The stage also
    // runs on after the action is complete, so that what follows it is seen too.
    void Play(GridObjectAction& action, double seconds)
    {
        action.Start();
        // The small margin keeps rounding errors in the sum of the frames from adding one frame
        // too many.
        for (double passed = 0; passed < seconds - 0.001; passed += engine::Stage::FRAME) {
            m_shown->Step(engine::Stage::FRAME);
            if (action.IsInProgress())
                action.Update(engine::Stage::FRAME);
        }
    }
    static Vec2 At(IntVec2 cell) { return TileObjectView::GetTileObjectViewPosition(cell); }

    std::optional<ShownLevel> m_shown;
};

TEST_F(ConveyorPortalViewTest, CarriesThingsAlongItsBeltAndThroughItsPortals)
{
    ShownLevel& shown = Show("> r g b >\n");
    // A move to the next cell of the belt is an ordinary relocation. Only the way from the last
    // cell back to the first leads through the portals.
    EXPECT_TRUE(dynamic_cast<RelocatedAction*>(Carry(shown.View(1, 0), {1, 0}, {2, 0}).get()));

    TileObjectView& last = shown.View(3, 0);
    const std::unique_ptr<GridObjectAction> trip = Carry(last, {3, 0}, {1, 0});
    // After 0.2 seconds the bubble is right of column 3 and has shrunk to about two thirds. At 0.3
    // it is left of column 1, so it has changed portals in between. At 0.55 it rests in its new
    // cell at full size.
    Play(*trip, 0.2);
    EXPECT_GT(last.GetObject().GetPosition().x, At({3, 0}).x) << "first into the portal behind the belt";
    EXPECT_NEAR(last.GetObject().GetScale().x, 0.68, 0.04);
    Play(*trip, 0.1);
    EXPECT_LT(last.GetObject().GetPosition().x, At({1, 0}).x) << "then out of the one before it";
    Play(*trip, 0.25);
    EXPECT_TRUE(trip->IsCompleted());
    EXPECT_EQ(last.GetObject().GetPosition(), At({1, 0}));
    EXPECT_EQ(last.GetObject().GetScale(), Vec2(1, 1));
}

TEST_F(ConveyorPortalViewTest, LeavesViewsAloneThatShowSomethingElseMeanwhile)
{
    ShownLevel& shown = Show("> r g b >\n");
    TileObjectView& view = shown.View(3, 0);
    const std::unique_ptr<GridObjectAction> trip = Carry(view, {3, 0}, {1, 0});
    Play(*trip, 0.1);
    view.HandleDisposed();
    // Makes sure of the case under test: the disposed view is handed out again at once, for a
    // bubble at the catapult. The trip that still refers to it must neither move it nor leave its
    // mark on it.
    ASSERT_EQ(&shown.gridView->CreateDetachedTileObjectView(TileObjectType::BubbleColor4, *shown.catapult), &view);
    Play(*trip, 0.5);
    EXPECT_TRUE(trip->IsCompleted());
    EXPECT_EQ(view.GetObject().GetPlacement(), engine::Placement());
    EXPECT_TRUE(view.GetObject().GetChildren().empty()) << "what marked its place on the belt";
}

TEST_F(ConveyorPortalViewTest, BringsEnemiesWhereTheyHaveWalkedMeanwhile)
{
    ShownLevel& shown = Show("> r . m >\n");
    TileObjectView& enemy = shown.View(3, 0);
    const std::unique_ptr<GridObjectAction> trip = Carry(enemy, {3, 0}, {1, 0});
    // The tile goes elsewhere after the trip was made for column 1. The view has to end where its
    // tile is then, or the two would stay apart.
    enemy.GetTileObject()->SetTilePos({2, 0});
    Play(*trip, 0.6);
    EXPECT_EQ(enemy.GetObject().GetPosition(), At({2, 0}));
}

TEST_F(ConveyorPortalViewTest, KeepsClosedPortalsClosed)
{
    ShownLevel& shown = Show("> r . O >\n");
    TileObjectView& portal = shown.View(3, 0);
    portal.GetTileObject()->SetActive(shown.level.playfield, false);
    // A trip leaves other things at scale 1, as the first test shows. A closed portal must arrive
    // at 0 instead, or it would look open.
    portal.GetObject().SetScale(0);
    const std::unique_ptr<GridObjectAction> trip = Carry(portal, {3, 0}, {1, 0});
    Play(*trip, 0.6);
    EXPECT_EQ(portal.GetObject().GetPosition(), At({1, 0}));
    EXPECT_EQ(portal.GetObject().GetScale(), Vec2(0, 0));
}

TEST_F(ConveyorPortalViewTest, BringsPortalsWhereTheyBelongThoughTheyCloseOnTheirWay)
{
    ShownLevel& shown = Show("> r . O >\n");
    TileObjectView& portal = shown.View(3, 0);
    // The change of portals comes between 0.2 and 0.3 seconds, so the portal is closed once before
    // it and once after it.
    for (const double secondsBefore : {0.1, 0.4}) {
        SCOPED_TRACE(secondsBefore);
        shown.Step(0.5);
        // Both rounds use the same level, so the portal is opened and put back to its start by
        // hand.
        portal.GetTileObject()->SetActive(shown.level.playfield, true);
        portal.GetObject().SetPlacement({.position = At({3, 0})});
        const std::unique_ptr<GridObjectAction> trip = Carry(portal, {3, 0}, {1, 0});
        Play(*trip, secondsBefore);
        shown.gridView->DisablePortals();
        Play(*trip, 0.5);
        EXPECT_EQ(portal.GetObject().GetPosition(), At({1, 0}));
        EXPECT_EQ(portal.GetObject().GetScale(), Vec2(0, 0));
    }
}

TEST_F(ConveyorPortalViewTest, FacesItsBeltAndShowsTheWay)
{
    ShownLevel& shown = Show("> r g b >\n");
    // The direction in the world of the part's own x axis, with the turns and mirrorings of its
    // parents in it.
    const auto getDirection = [&](int x, const char* part) { return shown.View(x, 0).GetObject().Find(part)->GetWorld().right.GetNormalized(); };
    EXPECT_NEAR(Distance(getDirection(0, "Portal"), {1, 0}), 0, 0.001);
    EXPECT_NEAR(Distance(getDirection(4, "Portal"), {-1, 0}), 0, 0.001);
    EXPECT_NEAR(Distance(getDirection(0, "Portal/Arrow"), {1, 0}), 0, 0.001);
    // The right end is turned round to face the belt, but its arrow must not turn with it, as
    // things move to the right at both ends.
    EXPECT_NEAR(Distance(getDirection(4, "Portal/Arrow"), {1, 0}), 0, 0.001);

    shown.gridView->OnConveyorMoved();
    EXPECT_EQ(shown.audio.heard, std::vector<std::string>{"sfx/gameplay/conveyorportal_move"});
    // The end that is passed shows the arrival and the opposite end the departure, so the call has
    // to reach both views.
    shown.gridView->OnConveyorTeleported(dynamic_cast<ConveyorPortalTileObject&>(shown.level.At(0, 0)));
    EXPECT_TRUE(shown.View(0, 0).GetObject().Get<engine::Particles>("Appear").IsPlaying());
    EXPECT_TRUE(shown.View(4, 0).GetObject().Get<engine::Particles>("Disappear").IsPlaying());
}

// Whichever end breaks, the other one shows it.
TEST_F(ConveyorPortalViewTest, LosesItsBeltWithOneOfItsEnds)
{
    for (const int broken : {0, 4}) {
        ShownLevel& shown = Show("> r m b >\n");
        // With ends in columns 0 and 4, this is column 4 when 0 breaks and column 0 when 4 breaks.
        engine::SceneObject& other = shown.View(4 - broken, 0).GetObject();
        const auto countBelts = [&] { return shown.gridView->GetObject().GetAllInChildren<ConveyorBeltVisualization>().size(); };
        const auto isDamaged = [&] { return other.Find("Portal/Damaged")->IsActive(); };
        EXPECT_EQ(countBelts(), 1U);
        // The one child marks the place of the thing on the belt. It belongs to the belt and must
        // go with it, though the bubble stays.
        EXPECT_EQ(shown.View(1, 0).GetObject().GetChildren().size(), 1U);
        EXPECT_FALSE(isDamaged());

        shown.View(broken, 0).SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::Normal);
        shown.View(broken, 0).HandleDisposed();
        shown.Step(engine::Stage::FRAME);
        EXPECT_EQ(countBelts(), 0U);
        EXPECT_TRUE(shown.View(1, 0).GetObject().GetChildren().empty());
        EXPECT_TRUE(isDamaged());
    }
}

TEST(ConveyorBeltVisualization, IsNarrowerInSharpBendsAndSwingsOut)
{
    constexpr float STEP = 0.69F;
    const auto go = [](float degrees, float length) {
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        return Vec2{std::cos(angle), std::sin(angle)} * length;
    };
    struct Case {
        // In degrees against the direction before the corner. The sign tells the side, and sharper
        // turns give a narrower belt on both sides of the corner.
        float turn;
        float lengthAfterTurn;
        // In quarters of the way to the corner and from there on.
        std::array<float, 4> widthsBefore;
        std::array<float, 4> widthsAfter;
        // How far the corner swings out, as a share of the step that follows it and away from the
        // next point.
        float push;
    };
    for (const Case& c : std::initializer_list<Case>{
             {.turn = 0, .lengthAfterTurn = STEP, .widthsBefore = {0.6F, 0.6F, 0.6F, 0.6F}, .widthsAfter = {0.6F, 0.6F, 0.6F, 0.6F}, .push = 0},
             {.turn = 60,
             .lengthAfterTurn = STEP,
             .widthsBefore = {0.6F, 0.6F, 0.45F, 0.45F},
             .widthsAfter = {0.45F, 0.45F, 0.6F, 0.6F},
             .push = 0.05F},
             {.turn = -120, .lengthAfterTurn = STEP, .widthsBefore = {0.6F, 0.6F, 0.3F, 0.3F}, .widthsAfter = {0.3F, 0.3F, 0.6F, 0.6F}, .push = 0.1F},
             {.turn = 0, .lengthAfterTurn = 1.4F, .widthsBefore = {0.6F, 0.6F, 0.6F, 0.6F}, .widthsAfter = {0.3F, 0.3F, 0.3F, 0.6F}, .push = 0},
         }) {
        SCOPED_TRACE(c.turn);
        // The corner is the third of five points. With one spline point for the first and four for
        // each of the four steps there are 1 + 4 * 4 = 17. Indices 5 to 8 lead to the corner, with
        // 8 on it, and 9 to 12 lead on to the next point.
        const Vec2 corner{2 * STEP, 0};
        const Vec2 next = corner + go(c.turn, c.lengthAfterTurn);
        const engine::Spline spline = ConveyorBeltVisualization().MakeSpline({{0, 0}, {STEP, 0}, corner, next, next + go(c.turn, STEP)});
        // The first point counts once, then there are four for each step.
        const std::vector<engine::SplinePoint>& points = spline.GetPoints();
        ASSERT_EQ(points.size(), 17U);
        for (std::size_t i = 0; i < 4; i++) {
            EXPECT_FLOAT_EQ(points[5 + i].size, c.widthsBefore[i]) << i;
            EXPECT_FLOAT_EQ(points[9 + i].size, c.widthsAfter[i]) << i;
        }
        // For the turn of 60 degrees that is 0.05 * 0.69, about 0.035, straight away from the next
        // point. Without a turn the corner stays where it is.
        const Vec2 pushed = corner + (corner - next) * c.push;
        EXPECT_NEAR(Distance(points[8].position, pushed), 0, 0.0001);
    }
}

TEST_F(ConveyorPortalViewTest, ItsBeltMovesAndLightsRunAlongIt)
{
    ShownLevel& shown = Show("> r g b >\n");
    const auto& belt = *shown.View(0, 0).GetObject().GetInChildren<ConveyorBeltVisualization>();
    const auto& ribbon = *belt.GetObject().Get<engine::Ribbon>();
    const auto& lights = belt.GetObject().GetChildren();
    ASSERT_EQ(lights.size(), 5U);
    shown.Step(0.5);
    // Measured as a difference between two moments, so the test doesn't depend on where the belt
    // and its lights begin.
    const double shift = ribbon.GetShift();
    const Vec2 light = lights[1]->GetPosition();
    shown.Step(1);
    // Five pictures lie along the ribbon. A tenth of one in a second is a fiftieth of the ribbon's
    // length.
    EXPECT_NEAR((ribbon.GetShift() - shift) / ribbon.GetLength() * 5, 0.1, 0.005) << "a tenth of a picture";
    EXPECT_NEAR((lights[1]->GetPosition() - light).x, At({1, 0}).x, 0.02) << "a whole cell";
    // Later it comes round.
    shown.Step(5);
    // Six seconds after the first reading the light is again where it was after one. It moves a
    // cell per second, so it takes five seconds to come round.
    EXPECT_NEAR(Distance(lights[1]->GetPosition(), light + At({1, 0})), 0, 0.1);
}

}
}
