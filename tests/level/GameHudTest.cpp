/*
 * Runs the in-level display in a headless stage and checks its bars, counters, sliding halves,
 * praise and fuel gauge, and also the pooled score sprites. Tests drive it by direct calls or by
 * signals, then step the stage frame by frame and read fill, text, position or activity from the
 * scene objects. Since most changes are animated, the time stepped between a signal and an
 * expectation is part of what is tested.
 */
#include "level/hud/GameHud.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "gridview/GridViewSignals.h"
#include "level/effects/AnimatedTextEffect.h"
#include "level/hud/BoosterChargeBar.h"
#include "level/hud/LevelStarBar.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/LevelSignals.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

class GameHudTest : public testing::Test {
protected:
    GameHudTest()
    {
        // The installer has to run before the template is created, and the first steps let the new
        // objects settle before a test reads them.
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        hud = &stage.GetTemplates().Create<GameHud>(TemplateName("level/hud"), stage.GetTree().GetRoot());
        Step(0.1);
    }

    void Step(double seconds)
    {
        // The small tolerance absorbs the rounding that builds up when frame times are summed;
        // without it a sum just short of the goal would cost one more frame.
        for (double passed = 0; passed < seconds - 0.001; passed += Stage::FRAME)
            stage.Step(Stage::FRAME);
    }
    template <class SignalType, class... Args> void Dispatch(Args... args) { stage.GetRuntime().GetSignals().Get<SignalType>().Dispatch(args...); }
    Image& Find(std::string_view path) { return hud->GetObject().Get<Image>(path); }

    // Declared before hud, which points into this stage's scene and is good only as long as the
    // stage lives.
    Stage stage{{.width = 540, .height = 960, .headless = true}, CONTENT_FOLDER};
    GameHud* hud = nullptr;
};

TEST_F(GameHudTest, ChargeDrainsAndRisesAgainToWhatIsLeft)
{
    BoosterChargeBar& bar = hud->GetLeftChargeBar();
    const Image& fill = Find("Bottom/Left/Fill");
    bar.IncreaseChargePercentTo(40);
    Step(0.5);
    EXPECT_FLOAT_EQ(fill.GetFill(), 0.4F);
    // A target below the present charge is ignored: the bar stays at 0.4 and does not sink to 0.3.
    bar.IncreaseChargePercentTo(30);
    Step(0.2);
    EXPECT_FLOAT_EQ(fill.GetFill(), 0.4F);

    bar.SetChargeImmediatelyTo(100);
    // The surplus is announced before the charge is spent, so it has to be remembered while the
    // bar drains. Halfway down it shows about 0.5, and in the end it rests at 25 percent and not
    // at zero.
    Dispatch<GameSignals::TirloChargeSurplus>(25);
    Dispatch<GameSignals::BoosterChargeSpent>();
    Step(0.5);
    EXPECT_NEAR(fill.GetFill(), 0.5F, 0.03F);
    Step(1.2);
    EXPECT_FLOAT_EQ(fill.GetFill(), 0.25F);

    // What the shot itself brings may arrive before the bar has drained.
    bar.SetChargeImmediatelyTo(100);
    Dispatch<GameSignals::BoosterChargeSpent>();
    Dispatch<GameSignals::TirloChargeSurplus>(25);
    Step(0.9);
    // The 35 is a total that already contains the surplus of 25. Adding both up would end at 0.6.
    bar.IncreaseChargePercentTo(35);
    Step(1.2);
    EXPECT_FLOAT_EQ(fill.GetFill(), 0.35F) << "the rest is part of it";
}

TEST_F(GameHudTest, StarBarFillsPiecewiseAndLightsOneStarForEachThatArrives)
{
    LevelStarBar& bar = hud->GetStarBar();
    const Image& fill = Find("Top/Stars/Fill");
    bar.SetupLimits(1000, 2000, 3000);
    // Below the first limit the fill grows in proportion: 500 of 1000 gives no star and half the
    // fill that 1000 gives. The returned number is the count of stars reached so far.
    EXPECT_EQ(bar.UpdateFillAmount(500), 0);
    const float half = fill.GetFill();
    EXPECT_EQ(bar.UpdateFillAmount(1000), 1);
    EXPECT_NEAR(fill.GetFill(), 2 * half, 0.001F);
    EXPECT_EQ(bar.UpdateFillAmount(400), 1) << "a score never falls";
    EXPECT_EQ(bar.UpdateFillAmount(9000), 3);
    EXPECT_EQ(fill.GetFill(), 1) << "it is full, however many points come";
    // The stars arrive one after another, so their marks are read only after all three had time to
    // light up.
    Step(6);
    for (const char* star : {"First", "Second", "Third"})
        EXPECT_EQ(Find(std::string("Top/Stars/Marks/") + star + "/Star").GetAlpha(), 1) << star;
}

TEST_F(GameHudTest, LevelWithoutLimitsGivesNoStars)
{
    // Any score is at least zero, so a plain comparison with these limits would hand out all three
    // stars at once.
    hud->GetStarBar().SetupLimits(0, 0, 0);
    EXPECT_EQ(hud->GetStarBar().UpdateFillAmount(100), 0);
}

TEST_F(GameHudTest, GoalsCountOneByOneAndTheCounterComesToRest)
{
    for (int i = 0; i < 3; i++)
        Dispatch<GameSignals::GainingAnimationFinished>(AnimatedlyGainableType::Goal);
    Step(0.8);
    const SceneObject& count = *hud->GetObject().Find("Top/Goal/Count");
    // Three goals have been counted, while the number wanted stays 0 because no level has been set
    // up here.
    EXPECT_EQ(count.Get<Text>()->GetText(), "3/0");
    // The counter grows for a moment with each goal and must be back at its own size, even when
    // three come at once.
    EXPECT_EQ(count.GetScale(), (Vec2{1, 1}));
}

TEST_F(GameHudTest, HalvesSlideOutOnceAndTellWhenTheyHaveArrived)
{
    int calls = 0;
    const Callback<> count{*hud, [&calls] { calls++; }};
    SceneObject& top = *hud->GetObject().Find("Top");
    const float y = top.GetWorldPosition().y;
    hud->HideTopHud(count);
    Step(0.7);
    EXPECT_EQ(calls, 1);
    EXPECT_NEAR(top.GetWorldPosition().y, y + 5, 0.001F);
    // No step follows before the next expectation: hiding what is hidden has nothing to animate,
    // so the callback must come at once.
    hud->HideTopHud(count);
    EXPECT_EQ(calls, 2) << "it is hidden already";
    // The window grows while the top half is hidden and shrinks again after it is shown. A resting
    // place stored in world units at the start of either slide would be wrong by then.
    stage.GetScreen().Resize(540, 1200);
    hud->ShowTopHud();
    Step(0.7);
    stage.GetScreen().Resize(540, 960);
    Step(0.1);
    EXPECT_NEAR(top.GetWorldPosition().y, y, 0.001F) << "it follows the window's edge, also while it is hidden";
}

TEST_F(GameHudTest, PraiseComesAndGoes)
{
    Dispatch<GameSignals::ComboTextEffect>(ComboTextEffectTier::Tier3);
    Step(0.9);
    const SceneObject* word = hud->GetObject().FindBelow("Place/Size/Word");
    ASSERT_NE(word, nullptr);
    EXPECT_TRUE(word->IsActive());
    EXPECT_EQ(word->Get<Text>()->GetText(), "Brilliant!");
    // The size on screen is the font size times the scale inherited from the parents, which is the
    // length of the world's up vector.
    EXPECT_GT(word->GetWorld().up.y * word->Get<Text>()->GetSize(), 0.6F) << "players read it from afar";
    const float height = word->GetWorldPosition().y;
    Step(1.6);
    EXPECT_FALSE(word->IsActive());
    // The same word object is read again after it had gone inactive, so this also shows that its
    // movement starts from the first place and does not add up.
    Dispatch<GameSignals::ComboTextEffect>(ComboTextEffectTier::Tier3);
    Step(0.9);
    EXPECT_NEAR(word->GetWorldPosition().y, height, 0.001F) << "each stands where the first one stood";
}

TEST_F(GameHudTest, TheNearEndIsAnnouncedOnceTheTurnIsOver)
{
    const auto isAnnounced = [this] { return hud->GetObject().GetInChildren<AnimatedTextEffect>() != nullptr; };
    // This signal alone must show nothing, since bubbles may still be popping. The text appears
    // with the signal that ends the grid's actions, in the same call.
    Dispatch<GameSignals::CloseToLevelEndReached>();
    Step(0.1);
    EXPECT_FALSE(isAnnounced());
    Dispatch<GameSignals::GridObjectActionsFinished>();
    EXPECT_TRUE(isAnnounced());
}

TEST_F(GameHudTest, FuelIsPromisedToWaitingBubblesBeforeItBurns)
{
    SceneObject& gauge = *hud->GetObject().Find("Bottom/KaldoFuel");
    // Gives one letter for each drop, the first one after the dash in its picture's name, so that
    // five pictures can be compared as one string.
    const auto drops = [&gauge] {
        std::string signs;
        for (int i = 1; i <= 5; i++) {
            const std::string picture(gauge.Get<Image>("Drops/Drop" + std::to_string(i)).GetPicture().GetText());
            signs += picture.substr(picture.find('-') + 1, 1);
        }
        return signs;
    };
    EXPECT_FALSE(gauge.Find("Drops")->IsActive()) << "there is none";
    Dispatch<GameSignals::ChangeKaldoGrobFuelAmount>(3);
    Dispatch<GameSignals::BoostBubblesInCarousel>(2);
    // Three and nine make twelve, but the gauge holds five. The two bubbles boosted in the
    // carousel claim the last two of them, so the promise made while there were three drops is
    // shown on the refilled gauge.
    Dispatch<GameSignals::ChangeKaldoGrobFuelAmount>(9);
    EXPECT_EQ(drops(), "fffpp") << "there is room for five";
    // Five minus three leaves two full drops. The three that are spent burn for about a second
    // before they show as empty, and the promise is gone.
    Dispatch<GameSignals::ChangeKaldoGrobFuelAmount>(-3);
    EXPECT_EQ(drops(), "ffbbb");
    Step(1.1);
    EXPECT_EQ(drops(), "ffeee");
    Dispatch<GameSignals::ChangeKaldoGrobFuelAmount>(-2);
    EXPECT_TRUE(gauge.Find("Drops")->IsActive()) << "the last drops still burn";
    Step(1.1);
    EXPECT_FALSE(gauge.Find("Drops")->IsActive());
}

TEST_F(GameHudTest, PointsRiseAndGoBackToTheirPool)
{
    GameFxPools pools(stage.GetServices(), stage.GetTree().GetRoot());
    // A score of zero is not worth a sprite, so callers have to expect a null pointer.
    EXPECT_EQ(pools.SpawnScoreSprite(0, {}), nullptr);
    const ScoreSprite* sprite = pools.SpawnScoreSprite(150, {1, 2});
    ASSERT_NE(sprite, nullptr);
    EXPECT_EQ(sprite->GetObject().Get<Text>()->GetText(), "150");
    Step(0.5);
    // It started at a height of 2 and has risen a quarter of a unit after half its life.
    EXPECT_NEAR(sprite->GetObject().GetWorldPosition().y, 2.25F, 0.02F);
    Step(0.5);
    EXPECT_FALSE(sprite->GetObject().IsActive());
    // The pool hands out the very object that has just gone inactive, so a kept pointer may soon
    // show another score.
    EXPECT_EQ(pools.SpawnScoreSprite(300, {}), sprite);
}

}
}
