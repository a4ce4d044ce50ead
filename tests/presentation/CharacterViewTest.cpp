/*
 * Plays the characters beside a level and checks which clip they show. A view is created from a
 * character's configuration, a signal goes through the stage's hub, and a frame later the figure's
 * current clip is read. Views are destroyed before the next one is created, so that a signal meets
 * one character at a time.
 */
#include "presentation/crew/CharacterView.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/draw/Figure.h"
#include "foundation/AssetUtility.h"
#include "foundation/signals/StartCondition.h"
#include "meta/characters/CharacterDatabase.h"
#include "puzzle/LevelSignals.h"
#include "tests/Folders.h"
#include <functional>
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

// Gives every test a stage of its own, with the game's services installed before a template is
// created or a character looked up.
class CharacterViewTest : public testing::Test {
protected:
    CharacterViewTest() { CoreInstaller::Install(stage, CONTENT_FOLDER); }

    // The short wait lets the new view get going before a test sends it anything.
    CharacterView& Create(const CharacterConfig& config)
    {
        auto& view = stage.GetTemplates().Create<CharacterView>(AssetUtility::GetTemplate(config.GetIngameTemplatePath()), stage.GetTree().GetRoot());
        Step(0.1);
        return view;
    }
    // Runs whole frames. The small tolerance keeps rounding errors in the sum from adding one
    // more: for Stage::FRAME the loop runs at 0 and stops at FRAME, which is exactly one frame.
    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += Stage::FRAME)
            stage.Step(Stage::FRAME);
    }
    const CharacterDatabase& GetCharacters() { return stage.GetServices().Get<CharacterDatabase>(); }
    void Raise(CharacterViewEvent event) { stage.GetRuntime().GetSignals().Get<GameSignals::TargetedCharacterAction>().Dispatch(event, 0); }

    // Nobody looks, and small pictures are drawn quickly.
    Stage stage{{.width = 54, .height = 96, .headless = true}, CONTENT_FOLDER};
};

TEST_F(CharacterViewTest, AnswersEveryEventWithAClipAndTheMoreImportantOneFirst)
{
    using enum CharacterViewEvent;
    for (const CharacterConfig* config : GetCharacters().GetAllCharacters()) {
        CharacterView& view = Create(*config);
        const FigurePlayer& figure = view.GetSkeletonAnimation();
        // One view goes through the whole list, so each event must lead to a clip other than the
        // one its predecessor left behind.
        for (const CharacterViewEvent event : {PlayerIdling, TileExplosion, StressThreshold, GameStarted, FailedShot, GoodCombo, GreatCombo,
                 HammerTime, RestartedWithMoreTurns, BoosterCharged, SuperChargeActivated, BoosterFiring, GameWon}) {
            const ClipName before = figure.GetClip();
            // Idling is raised last but in the same frame, and must not push the event's own clip
            // aside.
            Raise(event);
            Raise(PlayerIdling);
            Step(Stage::FRAME);
            EXPECT_NE(figure.GetClip(), before) << config->GetCharacterID() << ", event " << static_cast<int>(event);
            EXPECT_TRUE(figure.HasClip(figure.GetClip()));
        }
        view.GetObject().Destroy();
        Step(Stage::FRAME);
    }
}

TEST_F(CharacterViewTest, FollowsTheLevelFromItsStartToItsEnd)
{
    struct Case {
        std::function<void(SignalHub&)> happens;
        const char* clip;
    };
    // The signals take different arguments, so each case brings a function that sends its own.
    // GameStarted is here twice, because the start condition decides between START and
    // SUPER_CHARGE.
    const Case cases[] = {
        {[](SignalHub& level) { level.Get<GameSignals::GameStarted>().Dispatch(StartCondition::Default); }, "START"},
        {[](SignalHub& level) { level.Get<GameSignals::GameStarted>().Dispatch(StartCondition::SuperCharge); }, "SUPER_CHARGE"},
        {[](SignalHub& level) { level.Get<GameSignals::MovesLeftChanged>().Dispatch(5); }, "STRESSED"},
        {[](SignalHub& level) { level.Get<GameSignals::HammerCharacterEffect>().Dispatch(); }, "HIT"},
        {[](SignalHub& level) { level.Get<GameSignals::GameVictoryAnimation>().Dispatch(); }, "WIN"},
        {[](SignalHub& level) { level.Get<GameSignals::GameLostAnimation>().Dispatch(); }, "LOSE"},
    };
    for (const CharacterType type : {CharacterType::TirloKavu, CharacterType::GrobTolk})
        for (const auto& [happens, clip] : cases) {
            // A new view for each case, so a clip left over from the case before cannot pass for
            // the answer.
            CharacterView& view = Create(*GetCharacters().FindByType(type));
            happens(stage.GetRuntime().GetSignals());
            Step(Stage::FRAME);
            EXPECT_EQ(view.GetSkeletonAnimation().GetClip().GetText(), clip) << CharacterTypeMethods::GetId(type);
            view.GetObject().Destroy();
            Step(Stage::FRAME);
        }
}

TEST_F(CharacterViewTest, OpponentsLetGoOnceInEveryThrow)
{
    int thrown = 0;
    const Connection counting = stage.GetRuntime().GetSignals().Get<GameSignals::CharacterTriggered>().Listen([&] { thrown++; });
    for (const CharacterConfig* config : GetCharacters().GetGrobCharacters()) {
        CharacterView& view = Create(*config);
        // Reset after the view was created, so that anything sent during its first moments does
        // not count.
        thrown = 0;
        Raise(CharacterViewEvent::BoosterFiring);
        // Long enough for a throw to run out. A count of 0 would mean that the opponent never lets
        // go, and 2 that it does so again afterwards.
        Step(4);
        EXPECT_EQ(thrown, 1) << config->GetCharacterID();
        view.GetObject().Destroy();
        Step(Stage::FRAME);
    }
}

}
}
