/*
 * Plays animation sequences on a small scene and compares positions, scales and alphas with values
 * worked out by hand. A test builds steps with MakeStep, joins them with Make and gives the result
 * to a UIAnimSequencePlayer, which finds each target by its path below its own object.
 * PlaySequence sets the starting state at once, and the steps then advance as Step runs the
 * runtime. The end callback is counted, because it has to come exactly once whether a sequence
 * finishes, is replaced or cannot be played.
 */
#include "ui/animseq/UIAnimSequencePlayer.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Element.h"
#include "engine/ui/ElementGroup.h"
#include "tests/Folders.h"
#include "ui/effects/ScaleBoinker.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

using ActionType = UIAnimSequence::ActionType;
using Direction = UIAnimSequence::Direction;

// Uses a bare runtime and scene tree instead of a whole stage. The three targets stand at x = 10
// and not at 0, so a return to their own place can be told from a reset to the origin.
class UIAnimSequencePlayerTest : public testing::Test {
protected:
    UIAnimSequencePlayerTest()
    {
        m_player = &m_screen.Add<UIAnimSequencePlayer>();
        for (const char* name : {"A", "B", "C"})
            m_screen.AddChild(name).Add<Element>().SetAnchoredPosition({10, 0});
    }

    void Step(double seconds)
    {
        // The small margin absorbs rounding in the sum, so Step(0.5) gives ten frames and not
        // eleven.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_runtime.Step(0.05);
    }
    float GetX(const char* name) { return m_screen.Find(name)->Get<Element>()->GetAnchoredPosition().x; }

    static UIAnimSequence::SequenceStep MakeStep(
        std::string target, float delay, float duration, UIAnimSequence::SequenceAction action, bool linked = false)
    {
        // Replaces any easing the caller has set. With a linear course, half the time is half the
        // way, which the expected numbers rely on.
        action.easing = Easing::Linear;
        return {.linkToPrevious = linked, .targetPath = std::move(target), .delay = delay, .duration = duration, .actions = {std::move(action)}};
    }
    // The sequence is shared, so a test can play the same one several times or on two players.
    static UIAnimSequencePlayer::Sequence Make(std::vector<UIAnimSequence::SequenceStep> steps)
    {
        return std::make_shared<UIAnimSequence>(UIAnimSequence{.elements = std::move(steps)});
    }

    // The tree is built on the runtime and the screen lives in the tree, so these members must
    // keep their order.
    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    SceneObject& m_screen = m_tree.GetRoot().AddChild("Screen");
    UIAnimSequencePlayer* m_player = nullptr;
};

}

TEST_F(UIAnimSequencePlayerTest, LinkedStepsStartTogetherAndOthersWait)
{
    const UIAnimSequence::SequenceAction fromAfar{.type = ActionType::Move, .vector = {100, 0}};
    int ends = 0;
    // A runs from 0 to 1. B is linked and starts with A, but its delay moves it to 0.5 to 1.5. C
    // is not linked, so it waits for both and runs from 1.5 to 1.7.
    m_player->PlaySequence(Make({MakeStep("A", 0, 1, fromAfar), MakeStep("B", 0.5F, 1, fromAfar, true), MakeStep("C", 0, 0.2F, fromAfar)}),
        {*m_player, [&] { ends++; }});
    // All stand where they come from, also those that wait.
    EXPECT_EQ(GetX("A") + GetX("B") + GetX("C"), 330);
    Step(0.5);
    // A began at 10 + 100 = 110 and has covered half of the 100.
    EXPECT_NEAR(GetX("A"), 60, 0.1);
    EXPECT_EQ(GetX("B"), 110);
    Step(1);
    EXPECT_NEAR(GetX("B"), 10, 0.1);
    EXPECT_NEAR(GetX("C"), 110, 0.1);
    EXPECT_EQ(ends, 0);
    Step(0.2);
    EXPECT_EQ(GetX("C"), 10);
    EXPECT_EQ(ends, 1);
    // Runs well past the end to show that the callback does not come again.
    Step(2);
    EXPECT_EQ(ends, 1);
}

TEST_F(UIAnimSequencePlayerTest, EveryActionLeadsWhereItSaysAndBack)
{
    SceneObject& target = *m_screen.Find("A");
    // Fade works on the alpha of this group, so the target needs one before the sequence is
    // played.
    ElementGroup& group = target.Add<ElementGroup>();
    const UIAnimSequencePlayer::Sequence sequence = Make({
        MakeStep("A", 0, 1, {.type = ActionType::Scale, .vector = {3, 3}, .direction = Direction::To}),
        MakeStep("A", 0, 1, {.type = ActionType::RotateZ, .amount = 90, .direction = Direction::To}, true),
        MakeStep("A", 0, 1, {.type = ActionType::Fade, .amount = 0, .direction = Direction::To}, true),
        MakeStep("A", 0, 1,
            {.type = ActionType::Fly, .amount = 50, .direction = Direction::To, .travelDirection = UIAnimSequence::TravelDirection::Up}, true),
        MakeStep("B", 0, 1, {.type = ActionType::Hide}, true),
    });
    // The resetting pass has to come first. It leaves the target as it was, so the second pass
    // starts from the same state; the other way round, the scale would start at 3 and not be 2
    // halfway.
    for (const bool reset : {true, false}) {
        m_player->SetResetAfterPlay(reset);
        m_player->PlaySequence(sequence);
        Step(0.5);
        EXPECT_NEAR(target.GetScale().x, 2, 0.01);
        EXPECT_NEAR(target.GetRotation(), 45, 0.1);
        EXPECT_NEAR(group.GetAlpha(), 0.5, 0.01);
        EXPECT_NEAR(target.Get<Element>()->GetAnchoredPosition().y, 25, 0.1);
        // Hide takes effect when its second is over, so halfway through B is still active.
        EXPECT_TRUE(m_screen.Find("B")->IsActiveSelf());
        Step(0.5);
        EXPECT_EQ(target.GetScale().x, reset ? 1 : 3);
        EXPECT_NEAR(target.GetRotation(), reset ? 0 : 90, 0.001);
        EXPECT_EQ(group.GetAlpha(), reset ? 1 : 0);
        EXPECT_NEAR(target.Get<Element>()->GetAnchoredPosition().y, reset ? 0 : 50, 0.001);
        EXPECT_EQ(m_screen.Find("B")->IsActiveSelf(), reset);
    }
}

TEST_F(UIAnimSequencePlayerTest, ThingsComeFromWhereEachActionSays)
{
    using enum UIAnimSequence::TravelDirection;
    SceneObject& target = *m_screen.Find("A");
    // Scale and rotation differ from their defaults to show that the actions lead back to the
    // object's own state and not to 1 and 0.
    target.SetScale(2);
    target.SetRotation(30);
    ElementGroup& group = target.Add<ElementGroup>();
    struct Case {
        UIAnimSequence::TravelDirection from;
        Vec2 away;
    };
    // The direction names the side a thing comes from: with Left it starts 50 to the left of x =
    // 10, at -40, and moves right.
    for (const auto& [from, away] : {Case{Left, {-50, 0}}, Case{Right, {50, 0}}, Case{Up, {0, 50}}, Case{Down, {0, -50}}}) {
        m_player->PlaySequence(Make({
            MakeStep("A", 0, 1, {.type = ActionType::Scale}),
            MakeStep("A", 0, 1, {.type = ActionType::RotateZ, .amount = 90}, true),
            MakeStep("A", 0, 1, {.type = ActionType::Fade, .amount = 0}, true),
            MakeStep("A", 0, 1, {.type = ActionType::Fly, .amount = 50, .travelDirection = from}, true),
        }));
        // The first round checks the state right after PlaySequence, before any frame. Each round
        // then runs half a second, so the shares 0, 0.5 and 1 match the time played.
        for (const float share : {0.0F, 0.5F, 1.0F}) {
            EXPECT_NEAR(target.GetScale().x, 2 * share, 0.01);
            // The turn starts 90 degrees back, at -60, passes -15 halfway and ends at 30.
            EXPECT_NEAR(target.GetRotation(), 30 - 90 * (1 - share), 0.1);
            EXPECT_NEAR(group.GetAlpha(), share, 0.01);
            const Vec2 place = target.Get<Element>()->GetAnchoredPosition() - Vec2{10, 0};
            // Compares what is left of the way: for Left at half time the target should be at
            // (-25, 0) from its place.
            EXPECT_NEAR((place - away * (1 - share)).GetLength(), 0, 0.1);
            Step(0.5);
        }
    }
}

TEST_F(UIAnimSequencePlayerTest, ShakesAroundItsPlace)
{
    m_player->PlaySequence(Make({MakeStep("A", 0, 1, {.type = ActionType::Shake, .vector = {100, 0}, .amount = 3})}));
    float least = 10;
    float most = 10;
    // Eighteen frames make 0.9 seconds, so every sample is taken while the shake is still running.
    for (int i = 0; i < 18; i++) {
        Step(0.05);
        least = std::min(least, GetX("A"));
        most = std::max(most, GetX("A"));
    }
    // The limits are 10 - 50 and 10 + 50, half the vector to each side. The checks against 0 and
    // 20 make sure that it really swings both ways.
    EXPECT_GE(least, -40);
    EXPECT_LT(least, 0);
    EXPECT_GT(most, 20);
    EXPECT_LE(most, 60);
    Step(0.1);
    EXPECT_NEAR(GetX("A"), 10, 0.001);
}

TEST_F(UIAnimSequencePlayerTest, PlaysWhatItsTemplateNames)
{
    Templates templates(m_tree, TEST_FOLDER + "/ui");
    UIAnimSequencePlayer& player = templates.Create<UIAnimSequencePlayer>(TemplateName("ui/playing"), m_screen);
    SceneObject& frame = *player.GetObject().Find("Frame");
    Step(0.05);
    // Prepared, and waiting.
    EXPECT_EQ(frame.GetScale(), Vec2());
    // Full size is there without a frame having run, because starting a sequence also sets its
    // first state.
    player.Play("shrink");
    EXPECT_EQ(frame.GetScale(), (Vec2{1, 1}));
    Step(0.1);
    EXPECT_LT(frame.GetScale().x, 1);
    player.Play("boink");
    // The effect does not begin with the call but some frames into the sequence, so it is idle
    // here and running 0.15 seconds later.
    EXPECT_FALSE(frame.Get<ScaleBoinker>()->IsInProgress());
    Step(0.15);
    EXPECT_TRUE(frame.Get<ScaleBoinker>()->IsInProgress());
    EXPECT_GT(frame.GetScale().x, 1);
    Step(1);
    EXPECT_NEAR(frame.GetScale().x, 1, 0.001);

    // Play is not called for this template: it starts by itself. Linear growth would reach about
    // 0.17 in the time given, so passing 0.25 shows the faster start.
    const SceneObject& appearing = *templates.Create(TemplateName("ui/appearing"), m_screen).Find("Frame");
    Step(0.1);
    // A sixth of the time has passed, and it is fast at first.
    EXPECT_GT(appearing.GetScale().x, 0.25);
    EXPECT_LT(appearing.GetScale().x, 1);
}

TEST_F(UIAnimSequencePlayerTest, AlwaysEndsExactlyOnce)
{
    const UIAnimSequence::SequenceAction fromAfar{.type = ActionType::Move, .vector = {100, 0}};
    const UIAnimSequencePlayer::Sequence good = Make({MakeStep("A", 0, 1, fromAfar)});
    UIAnimSequence::SequenceStep calling = MakeStep("A", 0, 1, {.type = ActionType::Event, .event = "A:Nothing"});
    int ends = 0;
    const Callback<> count{*m_player, [&] { ends++; }};
    LogCapture log;
    // Nothing moves when a part is missing, not even what would fit.
    for (const UIAnimSequencePlayer::Sequence& bad :
        {Make({MakeStep("A", 0, 1, fromAfar), MakeStep("Gone", 0, 1, fromAfar)}), Make({calling}), Make({})}) {
        m_player->PlaySequence(bad, count);
        // The first sequence has a valid step for A that would have put it at 110. It must be left
        // alone because the other target cannot be found.
        EXPECT_EQ(GetX("A"), 10);
        // The callback does not come from within PlaySequence but in one of the next frames.
        // Taking the count also clears it for the next sequence.
        EXPECT_EQ(std::exchange(ends, 0), 0);
        Step(0.1);
        EXPECT_EQ(std::exchange(ends, 0), 1);
    }
    EXPECT_TRUE(log.Has(LogLevel::Error, "'Gone'"));

    // Two screens share one sequence, and the next one ends the last one.
    UIAnimSequencePlayer& other = m_tree.GetRoot().AddChild("Other").Add<UIAnimSequencePlayer>();
    // Each player looks for "A" below its own object, so the two animations do not touch each
    // other.
    other.GetObject().AddChild("A").Add<Element>();
    m_player->PlaySequence(good, count);
    other.PlaySequence(good, count);
    Step(0.5);
    m_player->PlaySequence(good, count);
    // Replacing a running sequence calls its callback at once, without waiting for a frame.
    EXPECT_EQ(ends, 1);
    // A was halfway, at 60. It starts from 110 again and not from 160, so its real place was kept
    // and not taken from the interrupted move.
    EXPECT_EQ(GetX("A"), 110);
    Step(0.5);
    // This is the other player's end, one second after its start. The restarted sequence began at
    // 0.5 and ends at 1.5.
    EXPECT_EQ(ends, 2);
    Step(0.5);
    EXPECT_EQ(ends, 3);
    EXPECT_EQ(GetX("A"), 10);
}

}
