/*
 * Checks what the grid shows of a level against what the rules know. A ShownLevel is built from a
 * text picture of the rows; a test then changes tiles, tells the view's recorder or sends signals,
 * lets time pass with Step, and looks at positions, scales, pictures and activity of the views.
 * What the recorder is told is played once TurnEnded has been called, so its results are read
 * after a Step. The last tests cover views that are given back and handed out again, which must
 * carry nothing over from their former tile.
 */
#include "engine/core/Log.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "gridview/GridViewSignals.h"
#include "presentation/BackgroundScroller.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/objects/explosives/MatchExplodingTileObject.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>
#include <sstream>

namespace zarn {
namespace {

// A column of single bubbles from the top down to the given row.
std::string DrawColumn(int height, int lowestRow)
{
    std::string picture;
    // Every row takes four characters with its line break, so the tests reach a row at row * 4. In
    // even rows cell 0 is at offset 0 and cell 1 at offset 2. Odd rows are shifted by half a cell,
    // with cell 0 at offset 1.
    for (int y = 0; y < height; y++)
        picture += y <= lowestRow ? (y & 1 ? " r \n" : "r .\n") : (y & 1 ? " . \n" : ". .\n");
    return picture;
}

int FindTopRowWithView(ShownLevel& shown)
{
    int row = 0;
    // Needs a view somewhere in column 0, since nothing else ends the search.
    while (!shown.Find(0, row))
        row++;
    return row;
}

TEST(GridView, CreatesRowsFromTheBottomAsTheyComeIntoReach)
{
    // The third number is the highest row with a view before CreateAllLines. For a lowest bubble
    // in row 55 it is 30, which is 25 rows higher. From row 54 that distance would be only 24, so
    // the views reach up to row 20.
    struct Case {
        int height;
        int lowestRow;
        int topRowWithView;
        int firstEmptyRow;
    };
    for (const Case& c : std::initializer_list<Case>{
             {.height = 12, .lowestRow = 3, .topRowWithView = 0, .firstEmptyRow = 8},
             {.height = 60, .lowestRow = 59, .topRowWithView = 30, .firstEmptyRow = 59},
             // 25 rows are there already, from the lowest bubble upwards.
             {.height = 60, .lowestRow = 55, .topRowWithView = 30, .firstEmptyRow = 55},
             {.height = 60, .lowestRow = 54, .topRowWithView = 20, .firstEmptyRow = 54},
         }) {
        SCOPED_TRACE(c.lowestRow);
        ShownLevel shown(DrawColumn(c.height, c.lowestRow));
        EXPECT_EQ(FindTopRowWithView(shown), c.topRowWithView);
        // In the tall grids this is the row of the lowest bubble itself. With the lowest bubble in
        // row 3 it is 8, the last of nine rows.
        EXPECT_EQ(shown.gridView->GetFirstEmptyRow(), c.firstEmptyRow);

        shown.gridView->CreateAllLines();
        EXPECT_EQ(FindTopRowWithView(shown), 0);
        EXPECT_EQ(shown.gridView->GetTileObjectViews().size(), shown.level.grid.GetTileObjects().size());
    }
}

TEST(GridView, ShowsAllRowsBelowAClosedLockAndAtLeastNine)
{
    // With the lock in row 20, a lowest bubble in row 33 sets the bottom line itself. One in row
    // 25 leaves only five rows below the lock, so the line goes to 20 + 9 = 29.
    for (const auto& [lowestRow, onBottomLine] : {std::pair(33, 33), {25, 29}}) {
        std::string picture = DrawColumn(34, lowestRow);
        picture[20 * 4] = '=';
        ShownLevel shown(picture);
        EXPECT_EQ(shown.gridView->GetFirstEmptyRow(), onBottomLine);
        const engine::SceneObject& lowest = shown.View(0, lowestRow).GetObject();
        EXPECT_GT(lowest.GetWorldPosition().y, shown.gridView->GetGridBottomLineTargetY() - 0.001) << "it hangs among the characters";
        EXPECT_EQ(shown.View(0, 20).GetSpriteRenderer()->GetPicture().GetText(), "ui/goal-defeat-beetle") << "what opens it";
    }
}

TEST(GridView, ScrollsAsSoonAsALockIsGoneAndAllHasFallen)
{
    std::string picture = DrawColumn(34, 33);
    // The lock in row 20 will go while the one in row 2 stays, so the level still has something
    // closed further up.
    for (const std::size_t lock : {2, 20})
        picture[lock * 4] = '=';
    Level rules;
    rules.levelObjectiveType = LevelObjectiveType::OpenAllLocks;
    ShownLevel shown(picture, rules);
    // Rules and view are told separately: Dispose changes the playfield, and the recorder takes
    // note of what is to be shown.
    const auto dispose = [&shown](int row, DisposeReasons reason) {
        TileObject& t = shown.level.At(0, row);
        t.Dispose(shown.level.playfield, reason);
        shown.gridView->GetRecorder().Disposed(t);
    };
    // A large match, whose last bubble bursts after two seconds.
    shown.level.At(0, 33).SetDistanceFromDamageSource(20);
    dispose(33, DisposeReasons::Matched);
    dispose(20, DisposeReasons::Cleared);
    // All bubbles between the lock and the match fall, so nothing is left from row 20 downwards.
    for (int row = 21; row < 33; row++)
        dispose(row, DisposeReasons::Disconnected);
    shown.gridView->GetRecorder().TurnEnded();
    const float before = shown.gridView->GetObject().GetPosition().y;
    // After 2.4 seconds the last burst and the falling still hold the scrolling back, and by 2.7
    // it has begun. The grid sinks, so y gets smaller and higher rows come into sight.
    shown.Step(2.4);
    EXPECT_EQ(shown.gridView->GetObject().GetPosition().y, before);
    shown.Step(0.3);
    EXPECT_LT(shown.gridView->GetObject().GetPosition().y, before);
}

TEST(GridView, ShowsGoalsByTheLevelsObjective)
{
    // The tile written as ! is the same each time and the objective alone picks its picture, so
    // each objective gets a level of its own.
    const auto getPicture = [](LevelObjectiveType objective) {
        Level rules;
        rules.levelObjectiveType = objective;
        ShownLevel shown("! r\n", rules);
        return shown.View(0, 0).GetSpriteRenderer()->GetPicture().GetText();
    };
    EXPECT_EQ(getPicture(LevelObjectiveType::RescueTirlets), "tiles/captive-tirlo");
    EXPECT_EQ(getPicture(LevelObjectiveType::RescueGroblets), "tiles/captive-grob");
    EXPECT_EQ(getPicture(LevelObjectiveType::OpenAllLocks), "tiles/key-bubble");
}

TEST(GridView, ShowsADummyForWhatShouldNeverBeSeen)
{
    ShownLevel shown("r .\n");
    // The capture must exist before the view is made, since the warning comes during its creation.
    const engine::LogCapture log;
    const TileObjectView& view = shown.gridView->CreateDetachedTileObjectView(TileObjectType::RandomBubble2, *shown.catapult);
    EXPECT_EQ(view.GetSpriteRenderer()->GetPicture().GetText(), "tiles/dummy");
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "RandomBubble2"));
}

TEST(GridView, BeginsEachLevelHigherUpInTheScenery)
{
    ShownLevel shown("r .\n");
    const auto& scenery = *shown.stage.GetTree().GetRoot().GetInChildren<BackgroundScroller>();
    // Levels 0 and 1 both begin at 0, five levels more give 0.1, and level 200 is held at 0.9 so
    // that some scenery is left to scroll.
    for (const auto& [levelNumber, scroll] : std::initializer_list<std::pair<int, float>>{{0, 0.0F}, {1, 0.0F}, {6, 0.1F}, {200, 0.9F}}) {
        shown.gridView->SetupVisualization({.playfield = shown.level.playfield, .level = {}, .levelNumber = levelNumber});
        EXPECT_FLOAT_EQ(scenery.GetNormalizedLevelScroll(), scroll) << levelNumber;
    }
}

TEST(GridView, ShowsABlockOfTwoCellsOnceAndNeverUpsideDown)
{
    // Both cells of the block belong to group 1. Down left of cell 1,0 is cell 0,1, because odd
    // rows are shifted by half a cell.
    const auto getBlock = [](Directions direction) { return TileObjectSpec{.type = TileObjectType::Wood2x1, .direction = direction, .groupId = 1}; };
    ShownLevel shown(". 1 . .\n"
                     " . r . \n",
        {}, {{'1', getBlock(Directions::DownLeft)}});
    // The second cell gets no view of its own, or the block would be drawn twice.
    EXPECT_FALSE(shown.Find(0, 1));
    const engine::SceneObject& picture = shown.View(1, 0).GetSpriteRenderer()->GetObject();
    const engine::Vec2 middle = (TileObjectView::GetTileObjectViewPosition({1, 0}) + TileObjectView::GetTileObjectViewPosition({0, 1})) / 2;
    // The picture can sit apart from the origin of its view, so its world position is taken, less
    // the offset of the grid, to compare it with cell positions.
    const engine::Vec2 shownAt = picture.GetWorldPosition() - shown.gridView->GetGlobalSpaceOffset();
    EXPECT_NEAR(Distance(shownAt, middle), 0, 0.001);
    // Whatever turn the direction down left asks for, the picture's own up axis must still point
    // upwards.
    EXPECT_GT(picture.GetWorld().up.y, 0);
}

TEST(GridView, HidesTheRewardsOfAWinStreakUntilTheLevelBegins)
{
    std::string picture = DrawColumn(40, 39);
    // Row 39 is in sight from the beginning, while row 5 is too far up and gets its view only with
    // CreateAllLines. Both rows are odd, so cell 0 is at offset 1.
    picture[5 * 4 + 1] = '1';
    picture[39 * 4 + 1] = '1';
    ShownLevel shown(picture);
    for (const int row : {5, 39})
        dynamic_cast<MatchExplodingTileObject&>(shown.level.At(0, row)).MarkAsWinStreakItem();
    // The marks were set after the level had been shown, so it is shown again for the views to
    // take notice of them.
    shown.Show({});
    shown.gridView->CreateAllLines();
    EXPECT_FALSE(shown.View(0, 39).GetObject().IsActive());
    EXPECT_TRUE(shown.View(0, 5).GetObject().IsActive()) << "nobody would show it later";

    shown.gridView->WinStreakActivation();
    EXPECT_TRUE(shown.View(0, 39).GetObject().IsActive());
    EXPECT_TRUE(shown.View(0, 39).GetAnimation()->IsPlaying());
    shown.Step(0.4);
    EXPECT_NE(shown.View(0, 38).GetObject().GetScale().x, 1) << "the others feel it land";
}

TEST(GridView, ShowsATileThatIsPlacedAndLetsThePlayerGoOn)
{
    ShownLevel shown("r .\n");
    int timesContinued = 0;
    const engine::Connection counting
        = shown.stage.GetRuntime().GetSignals().Get<GameSignals::TriggerContinueEvent>().Listen([&] { timesContinued++; });
    TileObject& placed
        = shown.level.playfield.GetTileObjectFactory().CreateTileObject({.type = TileObjectType::TNT, .pos = {1, 0}}, shown.level.grid);
    shown.gridView->GetRecorder().Created(placed);
    // A created tile has its view at once, but the view stays hidden until the placing is played.
    ASSERT_FALSE(shown.View(1, 0).GetObject().IsActive());
    shown.gridView->GetRecorder().BoosterPlaced(placed, ShotLaunchReason::BubbleShotBasic);
    shown.gridView->GetRecorder().TurnEnded();
    shown.Step(0.2);
    EXPECT_TRUE(shown.View(1, 0).GetObject().IsActive());
    EXPECT_EQ(timesContinued, 1);
    EXPECT_TRUE(shown.gridView->IsIdle());
}

TEST(GridView, LeavesInItsPlaceWhatTheHammerHits)
{
    ShownLevel shown("r r r\n"
                     " r r \n");
    const engine::Vec2 place = shown.View(1, 0).GetObject().GetPosition();
    shown.gridView->OnHammered(shown.level.At(1, 0));
    shown.Step(0.1);
    EXPECT_EQ(shown.View(1, 0).GetObject().GetPosition(), place);
    // The neighbor has left its cell position, so the blow did have an effect, and the hit tile
    // rests because it is spared.
    EXPECT_NE(shown.View(0, 0).GetObject().GetPosition(), TileObjectView::GetTileObjectViewPosition({0, 0}));
}

TEST(GridView, GoesOnAfterAPauseAsFastAsBefore)
{
    ShownLevel shown("r .\n");
    engine::Clock& clock = shown.stage.GetRuntime().GetClock();
    clock.SetScale(10);
    shown.gridView->OnGamePaused();
    // The second pause finds a scale of 0 and must not keep that as the one to return to, or the
    // game would stand still after unpausing.
    shown.gridView->OnGamePaused();
    EXPECT_EQ(clock.GetScale(), 0);
    shown.gridView->OnGameUnpaused();
    EXPECT_EQ(clock.GetScale(), 10);

    // Another level takes the place of a paused one.
    shown.gridView->OnGamePaused();
    // The view goes without a call of OnGameUnpaused, so its destruction has to give the clock its
    // scale back.
    shown.gridView->GetObject().Destroy();
    shown.Step(0.1);
    EXPECT_EQ(clock.GetScale(), 10);
}

TEST(GridView, ShowsThreeOfTriskasShotsOnTheCatapult)
{
    ShownLevel shown("r .\n");
    const TileObjectView& view = shown.gridView->CreateDetachedTileObjectView(TileObjectType::BoosterShot5, *shown.catapult);
    // The tile's own picture is switched off, as the three shots take its place.
    EXPECT_FALSE(view.GetSpriteRenderer()->GetObject().IsActive());
}

TEST(GridView, OpensPortalsOnlyWhileAllOfTheirGroupIsInSight)
{
    // The screen begins with row 10, of which one cannot see much.
    std::string picture = DrawColumn(22, 21);
    // These rows are even, so offset 2 is cell 1. Group 1 is in rows 10 and 16, group 2 in rows 12
    // and 18, so the groups overlap.
    for (const auto& [row, portal] : {std::pair(10, '1'), {16, '1'}, {12, '2'}, {18, '2'}})
        picture[static_cast<std::size_t>(row) * 4 + 2] = portal;
    const auto getPortal = [](int group) {
        return TileObjectSpec{.type = group == 1 ? TileObjectType::PortalColor1 : TileObjectType::PortalColor2, .groupId = group};
    };
    ShownLevel shown(picture, {}, {{'1', getPortal(1)}, {'2', getPortal(2)}});
    int timesFinished = 0;
    engine::SignalHub& signals = shown.stage.GetRuntime().GetSignals();
    const engine::Connection counting = signals.Get<GameSignals::GridObjectActionsFinished>().Listen([&] { timesFinished++; });
    // Open portals of both groups: what the rules know, and what the player sees.
    const auto describe = [&] {
        // Each call lets time pass, enough for portals to finish opening or closing, so their
        // scale has to be exactly 1 or 0 here. The first two letters stand for group 1, the last
        // two for group 2.
        shown.Step(0.5);
        std::string text;
        for (const int row : {10, 16, 12, 18}) {
            const bool isActive = shown.level.At(1, row).IsActive();
            EXPECT_EQ(shown.View(1, row).GetObject().GetScale().x, isActive ? 1 : 0) << row;
            text += isActive ? 'o' : '-';
        }
        return text;
    };

    // Row 16 is well in sight, but its partner in row 10 is not, so both stay closed.
    EXPECT_EQ(describe(), "--oo");
    EXPECT_EQ(timesFinished, 1);
    signals.Get<GameSignals::GridViewScrollEnded>().Dispatch();
    EXPECT_EQ(describe(), "--oo");
    EXPECT_EQ(timesFinished, 1) << "nothing has changed";

    // Moved down by 2, the grid brings row 10 into sight, and group 1 may open with the next end
    // of a scroll.
    shown.gridView->GetObject().SetPosition(shown.gridView->GetObject().GetPosition() - engine::Vec2{0, 2});
    signals.Get<GameSignals::GridViewScrollEnded>().Dispatch();
    EXPECT_EQ(describe(), "oooo");

    signals.Get<GameSignals::HammerBoosterActivated>().Dispatch();
    EXPECT_EQ(describe(), "----");
    // The player changes their mind while the portals still close, and one still swings from a blow.
    signals.Get<GameSignals::PowerUpCanceled>().Dispatch();
    shown.Step(0.3);
    // The swing and the closing work on the same view, and the portal must still end at a scale of
    // exactly 0.
    shown.View(1, 16).Wobble({.direction = {1, 0}, .cycles = 3, .strength = 0.1F, .duration = 0.4F});
    signals.Get<GameSignals::HammerBoosterActivated>().Dispatch();
    EXPECT_EQ(describe(), "----");
    signals.Get<GameSignals::PowerUpCompleted>().Dispatch();
    shown.Step(0.1);
    // Three signals within 0.2 seconds interrupt the portals halfway, and the last one alone
    // decides how they end.
    signals.Get<GameSignals::HammerBoosterActivated>().Dispatch();
    shown.Step(0.1);
    signals.Get<GameSignals::PowerUpCanceled>().Dispatch();
    EXPECT_EQ(describe(), "oooo");
}

TEST(GridView, PlaysATurnOnceThoughItsFirstActionAddsOthers)
{
    // It switches portals, for example, when it has nothing to scroll.
    class First : public GridObjectAction {
    public:
        explicit First(GridView& view)
            : GridObjectAction(nullptr)
            , m_gridView(view)
        {
        }
        void Update(float) override { updates++; }

        int updates = 0;

    private:
        // Starts the turn again from inside its own start, before the outer call has returned.
        void OnStart() override { m_gridView.RunActionsStart(); }

        GridView& m_gridView;
    };
    ShownLevel shown("r .\n");
    auto added = std::make_unique<First>(*shown.gridView);
    // Taken before the action is moved away. First never completes, so the view still holds it
    // when its updates are counted.
    const First& first = *added;
    shown.gridView->AddAction(std::move(added));
    shown.gridView->RunActionsStart();
    shown.Step(0.1);
    // A step of 0.1 seconds brings six updates, and a turn played twice would count twelve.
    EXPECT_EQ(first.updates, 6);
}

TEST(GridView, KeepsAPortalClosedThatComesIntoReachLater)
{
    std::string picture = DrawColumn(40, 39);
    picture[2 * 4 + 2] = '1';
    ShownLevel shown(picture, {}, {{'1', {.type = TileObjectType::PortalColor1, .groupId = 1}}});
    // Row 2 has no view yet, so the view has to remember that portals are closed and apply it to
    // those created later.
    shown.gridView->DisablePortals();
    shown.gridView->CreateAllLines();
    EXPECT_EQ(shown.View(1, 2).GetObject().GetScale(), engine::Vec2());
    // At position zero the top rows are in sight, so the portal may open.
    shown.gridView->GetObject().SetPosition({});
    shown.gridView->ActivateOrDeactivatePortalsWhereNeeded();
    shown.Step(0.3);
    EXPECT_EQ(shown.View(1, 2).GetObject().GetScale(), engine::Vec2(1, 1));
}

// Whatever happened to a view, the next bubble that it shows is a new one.
TEST(GridView, GivesViewsOutAsNew)
{
    ShownLevel shown("r R\n"
                     " r \n");
    TileObjectView& view = shown.View(0, 0);
    ASSERT_EQ(view.GetObject().GetChildren().size(), 1U) << "resin of the neighbor";
    // The swing lasts 2 seconds and is still going on when the view is given back, so if it were
    // not stopped it would move the next bubble.
    view.Wobble({.direction = {1, 0}, .cycles = 1, .strength = 0.5F, .duration = 2, .startDelay = 0, .scaleFactor = 1});
    view.GetSpriteRenderer()->SetColor({1, 0, 0, 0.2F});
    shown.Step(0.3);
    ASSERT_NE(view.GetObject().GetScale().x, 1);

    const TileObject& bubble = shown.level.At(0, 0);
    view.HandleDisposed();
    EXPECT_FALSE(GridView::GetView(bubble)) << "what still happens to its former bubble would be shown on the next";
    engine::SceneObject& slot = *shown.catapult;
    TileObjectView& next = shown.gridView->CreateDetachedTileObjectView(TileObjectType::BubbleColor1, slot);
    // The checks below mean something only if the very same view has come back.
    ASSERT_EQ(&next, &view);
    // Gives leftover motion the time to show itself before the placement is compared.
    shown.Step(0.1);
    EXPECT_EQ(next.GetObject().GetPlacement(), engine::Placement());
    EXPECT_EQ(next.GetSpriteRenderer()->GetColor(), engine::Color());
    EXPECT_TRUE(next.GetObject().GetChildren().empty());
    EXPECT_TRUE(next.GetNeighbours().empty());
    EXPECT_FALSE(next.GetTileObject());

    // And again: a view comes back as often as it goes.
    const TileObjectView::WobbleSetup push{.direction = {1, 0}, .cycles = 1, .strength = 0.5F, .duration = 2, .startDelay = 0, .scaleFactor = 1};
    // A detached view has no tile, so one is set by hand before the view is shaken and given back
    // a second time.
    next.SetTileObject(&shown.level.At(0, 0));
    next.Wobble(push);
    next.HandleDisposed();
    ASSERT_EQ(&shown.gridView->CreateDetachedTileObjectView(TileObjectType::BubbleColor1, slot), &view);
    view.SetTileObject(&shown.level.At(0, 0));
    view.Wobble(push);
    shown.Step(0.3);
    EXPECT_GT(view.GetObject().GetPosition().x, 0.1F) << "the next bubble swings too, though the last one has just stopped";
}

// What a player sees of an object and all below it.
std::string Describe(const engine::SceneObject& object)
{
    const engine::Placement& at = object.GetPlacement();
    std::ostringstream text;
    // Equal texts mean equal activity, placement and image throughout the tree, with children in
    // the same order. The stream writes six significant digits, so tiny rounding differences do
    // not count.
    text << object.IsActive() << ' ' << at.position.x << ' ' << at.position.y << ' ' << at.depth << ' ' << at.rotation << ' ' << at.scale.x << ' '
         << at.scale.y;
    if (const auto* image = object.Get<engine::Image>())
        text << ' ' << image->GetPicture().GetText() << ' ' << image->GetLayer() << ' ' << image->IsFlipped() << ' ' << image->GetAlpha();
    for (const auto& child : object.GetChildren())
        text << " (" << Describe(*child) << ')';
    return text.str();
}

TEST(GridView, GivesViewsOfEveryFrequentTileOutAsNew)
{
    using Style = TileObjectView::DestroyEffectStyle;
    ShownLevel shown("r R y g b p o r\n"
                     " a w s ~ t h c \n"
                     "A . W . S . R r\n"
                     " 1 2 3 . . . . \n",
        {},
        {{'1', {.type = TileObjectType::TolkGrobTNT}}, {'2', {.type = TileObjectType::HeskMortar}}, {'3', {.type = TileObjectType::DunmoBooster}}});
    const auto spawn = [&shown](TileObjectType type) { return &shown.gridView->CreateDetachedTileObjectView(type, *shown.catapult); };
    struct Reused {
        TileObjectView* view = nullptr;
        TileObjectType type{};
        std::string asNew;
        // Held here and not by a timeline, so that the test can go on updating it after the view
        // has been given back.
        std::unique_ptr<GridObjectAction> move;
    };
    std::vector<Reused> all;
    // For each tile, a fresh detached view of the same type supplies the text to compare with
    // later. It hangs at the catapult, as the reused view will.
    for (const engine::Ref<TileObjectView>& view : shown.gridView->GetTileObjectViews())
        // Glue is there only for the resin on its neighbors.
        if (const TileObjectType type = view->GetTileObject()->GetTileObjectType(); type != TileObjectType::GlueBubble1)
            all.push_back({.view = view.Get(), .type = type, .asNew = Describe(spawn(type)->GetObject()), .move = nullptr});

    // Every view is hit, damaged, turned, faded, moved and shaken. The fade, the move and the
    // swing are still under way when the views are given back.
    for (Reused& each : all) {
        TileObjectView& view = *each.view;
        view.OnHit();
        view.GetTileObject()->ApplyDamage(nullptr, shown.level.playfield, 1);
        view.UpdateDamageVisuals();
        view.SpawnDamageEffect(Style::Normal);
        view.PointTo(Directions::DownLeft);
        view.GetSpriteRenderer()->SetLayer(5);
        view.FadeTo(*view.GetSpriteRenderer(), 0, {.seconds = 1});
        each.move = view.CreateRelocationAction(view, {0, 0}, {1, 0});
        each.move->Start();
        each.move->Update(0.1F);
        view.Wobble({.direction = {1, 0}, .cycles = 1, .strength = 0.5F, .duration = 1, .startDelay = 0.1F, .scaleFactor = 1});
    }
    shown.Step(0.2);
    for (Reused& each : all) {
        // Given back and asked for one at a time, so that each request gets the view just
        // released.
        each.view->HandleDisposed();
        EXPECT_EQ(spawn(each.type), each.view);
        // The old move still refers to the view, which has been handed out anew and must no longer
        // be shifted by it.
        each.move->Update(0.1F);
    }
    shown.Step(0.1);
    // A loop of its own, after a step for all of them, so that leftover effects have had time to
    // show before the texts are compared.
    for (Reused& each : all) {
        SCOPED_TRACE(static_cast<int>(each.type));
        EXPECT_EQ(Describe(each.view->GetObject()), each.asNew);
        each.move->Update(0.5F);
        EXPECT_TRUE(each.move->IsCompleted()) << "a turn does not wait for a view that has gone";
    }
}

}
}
