/*
 * Checks the animated sequences that accompany power-ups and extra turns in a level. Each test
 * starts a sequence on GameViewEffects, steps a headless stage through it and looks at which scene
 * objects are active. The sequences report back by signals or a callback, and other signals can
 * end them or must leave them alone.
 */
#include "level/effects/GameViewEffects.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/ui/ElementGroup.h"
#include "puzzle/LevelSignals.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

class GameViewEffectsTest : public testing::Test {
protected:
    GameViewEffectsTest()
    {
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        // The template refers to services and content, so it can be created only after the
        // installer has run.
        effects = &stage.GetTemplates().Create<GameViewEffects>(TemplateName("level/view-effects"), stage.GetTree().GetRoot());
        Step(0.1);
    }

    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += Stage::FRAME)
            stage.Step(Stage::FRAME);
    }
    template <class SignalType> SignalType& Get() { return stage.GetRuntime().GetSignals().Get<SignalType>(); }
    bool IsShown(std::string_view path) { return effects->GetObject().Find(path)->IsActive(); }

    Stage stage{{.width = 540, .height = 960, .headless = true}, CONTENT_FOLDER};
    GameViewEffects* effects = nullptr;
};

TEST_F(GameViewEffectsTest, HammerStrikesToItsEndThoughItIsCanceledOnItsWay)
{
    int blows = 0;
    int ends = 0;
    const Connection blow = Get<GameSignals::HammerCompleted>().Listen([&] { blows++; });
    const Connection end = Get<GameSignals::PowerUpCompleted>().Listen([&] { ends++; });
    effects->StartHammerActivationSequence({0, 1});
    Step(0.6);
    const ElementGroup& dark = effects->GetObject().Get<ElementGroup>("Mask/HammerBg");
    // While the player still chooses a tile, the background is dimmed to 0.4. It must be back at
    // zero once the strike is over.
    EXPECT_FLOAT_EQ(dark.GetAlpha(), 0.4F);
    EXPECT_EQ(effects->GetObject().Find("Hammer")->GetScale(), (Vec2{1, 1})) << "it grows on its way";

    Get<GameSignals::HammerBoosterTriggered>().Dispatch({1, 1});
    Step(0.1);
    // The cancel comes a tenth of a second after the strike was triggered. From then on the
    // sequence can no longer be taken back: the blow and the end must each be told exactly once,
    // or the turn would hang or be settled twice.
    Get<GameSignals::PowerUpCanceled>().Dispatch();
    Step(2);
    EXPECT_EQ(blows, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(IsShown("Hammer"));
    EXPECT_EQ(dark.GetAlpha(), 0);
}

TEST_F(GameViewEffectsTest, RainbowStaysWhenTheOpponentIsCalled)
{
    int loaded = 0;
    const Connection loading = Get<GameSignals::RainbowBoosterLoaded>().Listen([&] { loaded++; });
    effects->StartRainbowActivationSequence();
    Step(1);
    EXPECT_EQ(loaded, 1);
    // Calling the opponent is not a reason to give the rainbow bubble back. It goes when the
    // power-up is reported as completed.
    Get<GameSignals::GrobBoosterButtonPressed>().Dispatch();
    EXPECT_TRUE(IsShown("Rainbow"));
    Get<GameSignals::PowerUpCompleted>().Dispatch();
    EXPECT_FALSE(IsShown("Rainbow"));
}

TEST_F(GameViewEffectsTest, ExtraTurnsShowAsManyBubblesAsThereAre)
{
    bool isOver = false;
    effects->ExtraTurnsAnimation(3, {*effects, [&] { isOver = true; }});
    // The bubbles are numbered from one, so three turns show Bubble3 and leave Bubble4 hidden.
    EXPECT_TRUE(IsShown("Turns/Banner/Bubble3"));
    EXPECT_FALSE(IsShown("Turns/Banner/Bubble4"));
    Step(3.1);
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(IsShown("Turns/Banner"));
}

}
}
