/*
 * Checks how the view of a single tile looks, moves and sounds, in small levels drawn as text on a
 * headless stage. A tile in the rules and its view are separate: Dispose, ApplyDamage and
 * MoveTileObject change the tile, and the view follows when the test calls it or steps the stage.
 * Effects start with a call and live on for a while, so the tests read them straight after it and
 * then step on until they are gone.
 */
#include "engine/draw/Painter.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectViewFactory.h"
#include "gridview/actions/EnemyFlyAction.h"
#include "gridview/actions/RelocatedAction.h"
#include "gridview/decorators/BubbleGumDecorator.h"
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "meta/characters/CharacterDatabase.h"
#include "puzzle/LevelSignals.h"
#include "services/levels/GameStateObject.h"
#include "tests/gridview/ShownLevel.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using Style = TileObjectView::DestroyEffectStyle;

// The rest is worked out from the tile in the rules, not from where the view is now, so it changes
// as soon as the grid moves the tile.
engine::Vec2 GetRest(const TileObjectView& view) { return TileObjectView::GetTileObjectViewPosition(view.GetTileObject()->GetTilePos()); }

TEST(TileObjectView, ShowsHowMuchHealthIsLost)
{
    ShownLevel shown("a r\n");
    TileObjectView& glass = shown.View(0, 0);
    EXPECT_EQ(glass.GetSpriteRenderer()->GetPicture().GetText(), "tiles/glass");
    shown.level.At(0, 0).ApplyDamage(nullptr, shown.level.playfield, 1);
    glass.UpdateDamageVisuals();
    EXPECT_EQ(glass.GetSpriteRenderer()->GetPicture().GetText(), "tiles/glass-cracked");
}

TEST(TileObjectView, SwingsOutAndComesToRestOnItsCell)
{
    ShownLevel shown("r a\n");
    // One cycle fills the 0.4 seconds, so the look after 0.1 seconds comes a quarter of the way
    // through the swing, and 0.1 + 0.5 seconds lies past its end.
    const TileObjectView::WobbleSetup push{.direction = {1, 0}, .cycles = 1, .strength = 0.2F, .duration = 0.4F, .startDelay = 0, .scaleFactor = 1};
    TileObjectView& bubble = shown.View(0, 0);
    TileObjectView& glass = shown.View(1, 0);
    const auto getOffset = [](const TileObjectView& view) { return (view.GetObject().GetPosition() - GetRest(view)).x; };

    bubble.Wobble(push);
    glass.Wobble(push);
    shown.Step(0.1);
    const float once = getOffset(bubble);
    EXPECT_GT(once, 0.1F);
    EXPECT_NEAR(getOffset(glass), once * 0.15F, 0.001F) << "glass is heavy";
    EXPECT_LT(bubble.GetObject().GetScale().x, 1);
    shown.Step(0.5);
    EXPECT_EQ(bubble.GetObject().GetPosition(), GetRest(bubble));
    EXPECT_EQ(bubble.GetObject().GetScale(), engine::Vec2(1, 1));

    // Two pushes at once must add up to twice the offset of one; if the second replaced the first,
    // the offset would be the same as before.
    bubble.Wobble(push);
    bubble.Wobble(push);
    shown.Step(0.1);
    EXPECT_NEAR(getOffset(bubble), 2 * once, 0.01F);
    shown.Step(0.5);

    // Popped before the wave arrives, it stays where its animation has put it.
    engine::Vec2 elsewhere{1, 1};
    TileObjectView::WobbleSetup late = push;
    late.startDelay = 0.1F;
    bubble.Wobble(late);
    // The pop falls within the delay of 0.1 seconds, and the 0.3 seconds that follow reach past
    // the start of the swing. The position set by hand plays the part of the animation, which a
    // late swing would overwrite.
    shown.level.At(0, 0).Dispose(shown.level.playfield, DisposeReasons::Popped);
    bubble.GetObject().SetPosition(elsewhere);
    shown.Step(0.3);
    EXPECT_EQ(bubble.GetObject().GetPosition(), elsewhere);
}

// The rules are a turn ahead: they have moved a bubble before anything carries its view.
TEST(TileObjectView, WaitsWhereItIsUntilSomethingCarriesIt)
{
    ShownLevel shown("r . .\n");
    TileObjectView& bubble = shown.View(0, 0);
    const engine::Placement before = bubble.GetObject().GetPlacement();
    // Moves the tile in the rules only. The view stays behind, and GetRest now gives a place where
    // the view is not.
    const auto carry = [&](IntVec2 to) { shown.level.grid.MoveTileObject(*bubble.GetTileObject(), to); };
    TileObjectView::WobbleSetup push{.direction = {1, 0}, .cycles = 3, .strength = 0.1F, .duration = 0.6F, .startDelay = 0, .scaleFactor = 1};
    bubble.Wobble(push);
    shown.Step(0.1);
    EXPECT_NE(bubble.GetObject().GetPlacement(), before);
    // After 0.2 of its 0.6 seconds the swing would still be going, so a view back at its old
    // placement shows that the swing was given up, not that it ran out.
    carry({1, 0});
    shown.Step(0.1);
    EXPECT_EQ(bubble.GetObject().GetPlacement(), before) << "it had begun to swing";

    // This push begins while the view is away from its tile's cell. The swing would last from 0.1
    // to 0.7 seconds, yet at 0.3 seconds the view must not have moved.
    push.startDelay = 0.1F;
    bubble.Wobble(push);
    shown.Step(0.3);
    EXPECT_EQ(bubble.GetObject().GetPlacement(), before);

    // Once the view stands on the tile's new cell it may swing again: 0.15 seconds is 0.05 past
    // the delay, a quarter of a cycle of 0.2 seconds.
    bubble.GetObject().SetPosition(GetRest(bubble));
    bubble.Wobble(push);
    shown.Step(0.15);
    EXPECT_GT(Distance(bubble.GetObject().GetPosition(), GetRest(bubble)), 0.01F);
}

TEST(TileObjectView, LiesAboveTheGridUntilItsPoolTakesItBack)
{
    ShownLevel shown("r b\n");
    const TileObjectView& blue = shown.View(1, 0);
    // Whether the red bubble covers the blue one, which is drawn later, when it stands in the same place.
    const auto isOnTop = [&](TileObjectView& red) {
        red.GetObject().SetPosition(GetRest(blue));
        shown.Step(engine::Stage::FRAME);
        engine::Screen& screen = shown.stage.GetScreen();
        const engine::Pixels pixels = screen.GetPainter().Photograph();
        const engine::Vec2 place = screen.GetView().WorldToScreen(blue.GetObject().GetWorldPosition() + engine::Vec2{0.25F, 0});
        // Screen places count from the bottom and the photograph's rows from the top, so y is
        // turned over: in a picture 1920 rows high, y 100 lies in row 1819. Each pixel takes four
        // bytes, red first and blue third.
        const int index = (pixels.height - 1 - static_cast<int>(place.y)) * pixels.width + static_cast<int>(place.x);
        const std::uint8_t* rgba = &pixels.rgba.at(static_cast<std::size_t>(index * 4));
        return rgba[0] > rgba[2];
    };
    TileObjectView& red = shown.View(0, 0);
    EXPECT_FALSE(isOnTop(red));
    red.SetLifted(true);
    EXPECT_TRUE(isOnTop(red));

    // The view goes back to its pool while it is lifted. The next view asked for is the same
    // object, so a lift that was not undone would show up below.
    red.HandleDisposed();
    TileObjectView& next = shown.gridView->GetViewFactory().CreateView(TileObjectType::BubbleColor1, nullptr, *blue.GetObject().GetParent());
    ASSERT_EQ(&next, &red) << "the pool gives out what it got last";
    // As the first sibling it is drawn before the blue bubble, so only a leftover lift could still
    // put it on top.
    next.GetObject().SetAsFirstSibling();
    EXPECT_FALSE(isOnTop(next));
}

TEST(TileObjectView, SpreadsResinOverNeighborsThatTakeIt)
{
    ShownLevel shown("r m .\n"
                     " R ! \n");
    // The bubble's own picture is counted too: for the red bubble 2 means one piece of resin and 1
    // means none.
    const auto countPieces = [&](int x, int y) { return shown.View(x, y).GetObject().GetAllInChildren<engine::Image>().size(); };
    EXPECT_EQ(countPieces(0, 0), 2U);
    EXPECT_EQ(countPieces(1, 0), 3U) << "an enemy has three faces and no resin";

    // Its upper side meets the bubble below on the right.
    const engine::SceneObject& piece = *shown.View(0, 0).GetObject().GetChildren().front();
    const engine::Vec2 way = shown.View(0, 1).GetObject().GetWorldPosition() - shown.View(0, 0).GetObject().GetWorldPosition();
    EXPECT_GT(Dot(piece.GetWorld().up, way.GetNormalized()), 0.99F);

    // The piece lies on the red bubble's view though the resin is its neighbor's, so it has to go
    // when the neighbor is cut off.
    shown.View(0, 1).OnDisconnected();
    shown.Step(engine::Stage::FRAME);
    EXPECT_EQ(countPieces(0, 0), 1U);
}

TEST(TileObjectView, LosesItsIceWithTheFirstBlow)
{
    ShownLevel shown("1 r\n", {}, {{'1', {.type = TileObjectType::IceBubble2}}});
    TileObjectView& view = shown.View(0, 0);
    const engine::SceneObject& ice = *view.GetObject().Find("Ice");
    EXPECT_TRUE(ice.IsActive());
    // Only the view hears of this blow. The tile in the rules keeps its health, which is why
    // RefreshDecorators brings the ice back below.
    view.SpawnDamageEffect(Style::None);
    EXPECT_FALSE(ice.IsActive());
    // A bubble in full health takes its place.
    view.RefreshDecorators();
    EXPECT_TRUE(ice.IsActive());
}

// Names of effects on the grid, in the order in which they came.
std::vector<std::string> GetEffects(const ShownLevel& shown)
{
    std::vector<std::string> names;
    // Tile views and the holders of pools are children of the same object, so they are left out.
    // Names are cut at the first bracket: dust(1) becomes dust, and a name without a bracket stays
    // whole.
    for (const auto& child : shown.gridView->GetObject().Find("Level")->GetChildren())
        if (!child->Get<TileObjectView>() && child->GetInChildren<engine::Particles>() && !child->GetName().starts_with("Pool_"))
            names.push_back(child->GetName().substr(0, child->GetName().find('(')));
    return names;
}

TEST(TileObjectView, ShowsHowItLeaves)
{
    using testing::ElementsAre;
    ShownLevel shown("r + + t f a\n");
    int explosionsSeen = 0;
    const engine::Connection characters = shown.stage.GetRuntime().GetSignals().Get<GameSignals::CharacterAction>().Listen(
        [&](CharacterViewEvent event) { explosionsSeen += event == CharacterViewEvent::TileExplosion; });
    // The tile is disposed first, so that the view can choose its effects by the reason. The names
    // are gathered before the 2 seconds pass, since the effects are gone by then and the next call
    // starts on an empty grid.
    const auto leave = [&](int x, DisposeReasons reason) {
        shown.level.At(x, 0).Dispose(shown.level.playfield, reason);
        shown.View(x, 0).SpawnDestroyEffect(Style::None);
        const std::vector<std::string> effects = GetEffects(shown);
        shown.Step(2);
        return effects;
    };
    for (const int x : {0, 5}) {
        shown.View(x, 0).SpawnDamageEffect(Style::Electric);
        shown.View(x, 0).SpawnDamageEffect(Style::Recolored);
    }
    EXPECT_THAT(GetEffects(shown), ElementsAre("electric", "recolor", "glass-break")) << "glass has neither of its own";
    shown.Step(2);

    shown.audio.heard.clear();
    EXPECT_THAT(leave(0, DisposeReasons::Matched), ElementsAre("bubble-pop"));
    EXPECT_THAT(shown.audio.heard, ElementsAre("sfx/gameplay/bubble_pop"));
    // Columns 1 and 2 hold the same kind of tile, so the reason alone decides about the shine.
    EXPECT_THAT(leave(1, DisposeReasons::Damaged), ElementsAre("bubble-pop", "shine")) << "it pays out";
    EXPECT_THAT(leave(2, DisposeReasons::LevelFinished), ElementsAre("bubble-pop"));
    EXPECT_EQ(explosionsSeen, 0);
    EXPECT_THAT(leave(3, DisposeReasons::Damaged), ElementsAre("explosion"));
    EXPECT_EQ(explosionsSeen, 1) << "the characters watch";

    // Cleared so that the launch is the only sound in the list; the count of 1 at the end then
    // shows that the hidden rocket made none.
    shown.audio.heard.clear();
    TileObjectView& rocket = shown.View(4, 0);
    rocket.OnHit();
    EXPECT_THAT(GetEffects(shown), ElementsAre("dust"));
    EXPECT_TRUE(rocket.GetObject().GetInChildren<engine::Particles>()->IsPlaying()) << "its tail burns";
    EXPECT_THAT(shown.audio.heard, ElementsAre("sfx/boosters/rocket_launch"));
    shown.Step(2);
    rocket.GetObject().SetActive(false);
    rocket.SpawnDamageEffect(Style::Normal);
    rocket.SpawnDestroyEffect(Style::None);
    EXPECT_THAT(GetEffects(shown), ElementsAre()) << "nobody sees it";
    EXPECT_EQ(shown.audio.heard.size(), 1U);
}

TEST(TileObjectView, BlastsAreAsWideAsTheShootersLevelLetsThem)
{
    ShownLevel shown("r r\n");
    auto& state = shown.stage.GetServices().Get<GameStateObject>();
    state.leftCharacter = shown.stage.GetServices().Get<CharacterDatabase>().FindByType(CharacterType::TirloKavu);
    // The radius grows with the level: level 1 gives 1, level 4 gives 1.5 and level 10 gives 2.5.
    // Exactly one of the four circles may be on, so Radius 2 has to stay off throughout.
    for (const auto& [level, radius] : {std::pair(1, "Radius 1"), std::pair(4, "Radius 1.5"), std::pair(10, "Radius 2.5")}) {
        state.leftCharacterLevel = level;
        TileObjectView& shot = shown.gridView->CreateDetachedTileObjectView(TileObjectType::BoosterShot1, *shown.catapult);
        engine::SceneObject* blast = shot.SpawnEffect(shot.GetConfig().destroyEffect);
        ASSERT_TRUE(blast);
        for (const char* circle : {"Radius 1", "Radius 1.5", "Radius 2", "Radius 2.5"})
            EXPECT_EQ(blast->Find(circle)->IsActive(), std::string_view(circle) == radius) << circle << " at level " << level;
    }
}

TEST(TileObjectView, LosesWhatWasPutOnItOnce)
{
    using testing::ElementsAre;
    ShownLevel shown("r y\n");
    const auto put = [&shown](TileObjectView& view, const char* effect) -> engine::SceneObject& {
        return shown.stage.GetTemplates().Create(engine::TemplateName(effect), view.GetObject());
    };
    // Gum goes with the first blow.
    TileObjectView& chewed = shown.View(0, 0);
    // A Ref turns false once its object is destroyed, where a plain reference would dangle.
    const engine::Ref<engine::SceneObject> gum = &put(chewed, "effects/gum-cover");
    gum->Get<BubbleGumDecorator>()->AdaptToTileObject(chewed);
    chewed.SpawnDamageEffect(Style::None);
    // Two blows in a row give only one gum-pop, as the first has used up the gum.
    chewed.OnHit();
    EXPECT_THAT(GetEffects(shown), ElementsAre("gum-pop"));
    shown.Step(2);
    EXPECT_FALSE(gum);
    chewed.OnHit();
    EXPECT_THAT(GetEffects(shown), ElementsAre());

    // A Grob's sauce burns until the bubble bursts, and then explodes with it.
    TileObjectView& hot = shown.View(1, 0);
    const engine::Ref<engine::SceneObject> sauce = &put(hot, "effects/hot-sauce");
    auto& decorator = *sauce->Get<GrobBoosterDecorator>();
    decorator.SetActiveEffect(sauce.Get());
    hot.AddDecorator(decorator);
    hot.OnHit();
    shown.Step(0.1);
    EXPECT_TRUE(sauce);
    hot.SpawnDestroyEffect(Style::None);
    EXPECT_THAT(GetEffects(shown), ElementsAre("bubble-pop", "explosion"));
    shown.Step(0.1);
    EXPECT_FALSE(sauce);
}

TEST(TileObjectView, WakesEnemiesWhenTheLevelBegins)
{
    ShownLevel shown("m r .\n");
    TileObjectView& enemy = shown.View(0, 0);
    const auto getClip = [&enemy] { return enemy.GetAnimation()->GetClip().GetText(); };
    shown.Step(0.1);
    EXPECT_EQ(getClip(), "SLEEP");
    shown.stage.GetRuntime().GetSignals().Get<GameSignals::GridViewScrollEnded>().Dispatch();
    EXPECT_EQ(getClip(), "WAKE");
    shown.Step(1);
    EXPECT_EQ(getClip(), "IDLE");

    enemy.SpawnDamageEffect(Style::Normal);
    EXPECT_EQ(getClip(), "HIT");
    // The enemy is still in HIT, so this move must not start STEP_RIGHT; the same call does start
    // it further down, when HIT has run out.
    enemy.OnStartRelocation({0, 0}, {1, 0});
    EXPECT_EQ(getClip(), "HIT") << "a step does not cut it short";
    shown.Step(1);
    EXPECT_EQ(getClip(), "DIZZY");
    shown.stage.GetRuntime().GetSignals().Get<GameSignals::GridViewScrollEnded>().Dispatch();
    EXPECT_EQ(getClip(), "DIZZY") << "it wakes up once";

    enemy.OnStartRelocation({0, 0}, {1, 0});
    EXPECT_EQ(getClip(), "STEP_RIGHT");
    // DIZZY has taken the place of IDLE as the clip it returns to after a step.
    shown.Step(1);
    EXPECT_EQ(getClip(), "DIZZY");
}

TEST(TileObjectView, MovesAsItsDecoratorsWish)
{
    ShownLevel shown("n . r\n");
    TileObjectView& flyer = shown.View(0, 0);
    TileObjectView& bubble = shown.View(2, 0);
    // Runs an action a frame at a time and returns the seconds it took. One that never completes
    // is stopped at 2 seconds and so fails the checks on its length instead of hanging the test.
    const auto play = [&shown](GridObjectAction& action) {
        action.SetGridView(*shown.gridView);
        double seconds = 0;
        for (action.Start(); !action.IsCompleted() && seconds < 2; seconds += engine::Stage::FRAME) {
            shown.Step(engine::Stage::FRAME);
            action.Update(engine::Stage::FRAME);
        }
        return seconds;
    };

    const std::unique_ptr<GridObjectAction> step = bubble.CreateRelocationAction(bubble, {2, 0}, {1, 0});
    EXPECT_TRUE(dynamic_cast<RelocatedAction*>(step.get()));
    EXPECT_NEAR(play(*step), 0.5, 0.03);
    EXPECT_EQ(bubble.GetObject().GetPosition(), TileObjectView::GetTileObjectViewPosition({1, 0}));

    const std::unique_ptr<GridObjectAction> flight = flyer.CreateRelocationAction(flyer, {0, 0}, {2, 0});
    EXPECT_TRUE(flight->OverridesExisting());
    EXPECT_EQ(flyer.GetAnimation()->GetClip().GetText(), "TAKE_OFF") << "it spreads its wings before its flight is due";
    // The flight over two cells comes to about 0.23 seconds, less than the bubble's step to the
    // next cell.
    EXPECT_NEAR(play(*flight), 2 * 0.693 / 6, 0.04);
    EXPECT_EQ(flyer.GetAnimation()->GetClip().GetText(), "LAND");

    // A turn must not wait for ever for somebody who is gone.
    const std::unique_ptr<GridObjectAction> lost = flyer.CreateRelocationAction(flyer, {2, 0}, {0, 0});
    lost->SetGridView(*shown.gridView);
    lost->Start();
    // The view goes while its action is under way. The action outlives it and has to complete
    // within 0.1 seconds, even though play starts it once more.
    flyer.GetObject().Destroy();
    EXPECT_LT(play(*lost), 0.1);
}

TEST(TileObjectView, LeavesNothingOfItsEffects)
{
    ShownLevel shown("r t\n");
    // Counts the components in the whole tree under the grid, so an effect left behind anywhere in
    // it would raise the number.
    const auto countObjects = [&] { return shown.gridView->GetObject().GetAllInChildren<engine::Component>().size(); };
    const std::size_t before = countObjects();
    shown.View(0, 0).SpawnDestroyEffect(Style::None);
    shown.View(1, 0).SpawnDestroyEffect(Style::None);
    EXPECT_GT(countObjects(), before);
    shown.Step(2);
    EXPECT_EQ(countObjects(), before);
    EXPECT_THROW(shown.View(0, 0).SpawnDamageEffect(Style::Collected), std::invalid_argument);
}

}
}
