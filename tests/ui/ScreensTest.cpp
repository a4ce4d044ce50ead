/*
 * Opens the game's screens and small widgets on a headless stage and checks what a player would
 * find there. Every ScreensTest case gets a fresh Stage with the core services installed, takes
 * popups from the shared PopupManager and sends keys or taps through the stage's input. Results
 * are read after Step has run some frames, or at once where a widget must answer without one.
 * Texts are found by object path, so those paths have to match the templates. The last two tests
 * need no stage and check icon lookup and price texts directly.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Record.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/Variables.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/Localization.h"
#include "services/ServiceSignals.h"
#include "tests/Folders.h"
#include "ui/PopupSignals.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/effects/ScaleBoinker.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tooltip.h"
#include "ui/widgets/TextSprite.h"
#include "ui/widgets/ValueToText.h"
#include "ui/widgets/ValuesToText.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

// The screens as players see them.
class ScreensTest : public testing::Test {
protected:
    ScreensTest()
    {
        // The manager is one of the services that Install puts in place, so it can be fetched only
        // after this call.
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_manager = &m_stage.GetServices().Get<PopupManager>();
        Step(0.1);
    }

    void Step(double seconds)
    {
        // The margin of 0.001 keeps rounding in the sum from adding a frame: Step(0.1) runs at 0
        // and 0.05 and then stops, which makes two frames, and Step(1) makes twenty.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }
    void Press(Key key) { m_stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = key}); }
    void Tap(std::string_view button) { m_stage.GetInput().TapButton(button); }

    static std::string GetText(const Popup& popup, const std::string& path)
    {
        return popup.GetObject().Find("Frame/" + path)->Get<Text>()->GetText();
    }

    Stage m_stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    PopupManager* m_manager = nullptr;
};

}

TEST_F(ScreensTest, EveryScreenOpensAndCloses)
{
    const LogCapture log;
    // Without a lower bound the loop below would pass on an empty list.
    EXPECT_GE(m_manager->GetScreens().size(), 2U);
    for (const std::string& screen : m_manager->GetScreens()) {
        SCOPED_TRACE(screen);
        // The popup may be destroyed while frames run, so it is held by a Ref that can be tested
        // again after each Step, not by a plain reference.
        const Ref<Popup> popup = &m_manager->GetPopup(screen);
        popup->DebugOpen();
        Step(1);
        if (!popup) {
            ADD_FAILURE() << "has gone by itself";
            // There is nothing left to close here, but the remaining screens still get their turn.
            continue;
        }
        EXPECT_TRUE(popup->IsOpened());
        popup->Close();
        // Some let things fly to their place first.
        for (int i = 0; i < 6 && popup && popup->GetObject().IsActive(); i++)
            Step(1);
        // Both ends are fine: the popup has been destroyed, or it is still there but inactive.
        // After six more seconds an active one counts as stuck.
        EXPECT_FALSE(popup && popup->GetObject().IsActive());
    }
    // The capture has run since before the first screen opened, so a warning from any of them
    // fails the test, with its text in the message.
    for (const LogLine& line : log.GetLines())
        EXPECT_LT(line.level, LogLevel::Warning) << line.text;
}

TEST_F(ScreensTest, MessageAndQuestionSayWhatTheyAreGiven)
{
    m_stage.GetServices().Get<Localization>().SetLocale("zh-S");
    // Title and message must come through exactly as given, while the label of the accept button
    // follows the locale.
    const auto expect = [&](const Popup& popup, const char* accept) {
        EXPECT_EQ(GetText(popup, "Header/Title"), "Look");
        EXPECT_EQ(GetText(popup, "Message"), "A Grob!");
        EXPECT_EQ(GetText(popup, "Buttons/Accept/Label"), accept);
    };
    PopupGenericMessage& message = m_manager->GetPopup<PopupGenericMessage>();
    message.Open({.title = "Look", .message = "A Grob!"});
    expect(message, "好的");
    PopupGenericChoice& question = m_manager->GetPopup<PopupGenericChoice>();
    question.Open({.title = "Look", .message = "A Grob!"});
    expect(question, "好的");
    EXPECT_EQ(GetText(question, "Buttons/Cancel/Label"), "取消");
}

TEST_F(ScreensTest, MessageAndQuestionReportEachAnswerOnce)
{
    std::string log;
    // The text is captured as a pointer, which holds because the callers pass string literals. The
    // log is captured by reference, so all callbacks write to the same string in the order they
    // are called.
    const auto note = [&](const char* what) { return Callback<>(*m_manager, [&log, what] { log += what; }); };
    const auto say = [&] { m_manager->GetPopup<PopupGenericMessage>().Open({.onAccepted = note("accepted "), .onClosed = note("closed ")}); };
    // The question reports its refusal through onClosed. Accepting must therefore log "accepted "
    // alone, whereas the message logs "accepted closed " for the same tap.
    const auto ask = [&](bool backCancels) {
        m_manager->GetPopup<PopupGenericChoice>().Open(
            {.onAccepted = note("accepted "), .onClosed = note("canceled "), .deviceBackButtonTriggersCancel = backCancels});
    };
    const auto expect = [&](const char* answer) {
        Step(1);
        // Taking the log empties it, so every answer is compared without the ones before it.
        EXPECT_EQ(std::exchange(log, {}), answer);
        EXPECT_FALSE(m_manager->IsAnyPopupOpen());
    };
    say();
    Step(1);
    Tap("Accept");
    // No frame runs between the two taps, so the second one reaches a message that has already
    // been answered and must add nothing.
    Tap("Accept");
    expect("accepted closed ");
    say();
    Step(1);
    Tap("Close");
    expect("closed ");
    ask(false);
    Step(1);
    // With deviceBackButtonTriggersCancel off, the key must neither close the question nor log
    // anything. Accept still works a second later.
    Press(Key::Back);
    Step(1);
    Tap("Accept");
    expect("accepted ");

    // The back key counts only when the question is there.
    ask(true);
    // Pressed before a single frame has run since opening, so this key must be ignored. The two
    // presses further down come when the question is fully there, and together they give one
    // "canceled ".
    Press(Key::Back);
    Step(1);
    EXPECT_EQ(log, "");
    EXPECT_TRUE(m_manager->IsAnyPopupOpen());
    Press(Key::Back);
    Press(Key::Back);
    expect("canceled ");
}

TEST_F(ScreensTest, StatusBarFollowsWhatThePlayerHas)
{
    auto& inventory = m_stage.GetServices().Get<ZarnInventory>();
    m_manager->ShowStatusBarForScene(StatusBar::Buttons::Gems, false);
    inventory.Apply<InventoryDepositOperation>("test", ItemType::HardCurrency, 12);
    // The deposit changes the inventory, and this signal tells the bar to show it.
    m_stage.GetRuntime().GetSignals().Get<GameSignals::InventorySync>().Dispatch();
    SceneObject& gems = *m_manager->GetStatusBar().GetObject().Find("Middle/Gems");
    EXPECT_EQ(gems.Find("Count")->Get<Text>()->GetText(), "12");
    // Passing false to ShowStatusBarForScene leaves the gems visible but takes away the button for
    // getting more, which must be hidden and disabled as well.
    EXPECT_FALSE(gems.Find("More")->IsActive());
    EXPECT_FALSE(gems.Find("More")->Get<Button>()->IsEnabled());
    EXPECT_FALSE(m_manager->GetStatusBar().GetObject().Find("Middle/Coins")->IsActive());
}

TEST_F(ScreensTest, NumbersShowInTheirFormat)
{
    // Both number widgets are put on the same object and write to its one Text, so the text shows
    // whichever of them was set last.
    SceneObject& object = m_manager->GetPopupRoot().AddChild("Number");
    const Text& text = object.Add<Text>();
    ValueToText& number = object.Add<ValueToText>();
    int changes = 0;
    const Connection counting = number.Changed.Listen([&] { changes++; });
    number.SetValue(40);
    EXPECT_EQ(text.GetText(), "40");
    number.SetFormat("{0}/100");
    EXPECT_EQ(text.GetText(), "40/100");
    number.SetValue(40);
    // Three calls have been made: the value, the format, and the same value again. Setting an
    // unchanged number counts as a change too.
    EXPECT_EQ(changes, 3);

    ValuesToText& numbers = object.Add<ValuesToText>();
    numbers.SetValue1(3);
    numbers.SetValue2(5);
    EXPECT_EQ(text.GetText(), "3/5");
    numbers.SetFormatString("{0} of {1}");
    EXPECT_EQ(text.GetText(), "3 of 5");

    // German groups thousands with a dot. The locale is set before the formats and values, which
    // then render with it.
    m_stage.GetServices().Get<Localization>().SetLocale("de-DE");
    number.SetFormat("{0:N0}");
    number.SetValue(45320);
    EXPECT_EQ(text.GetText(), "45.320");
    // Each placeholder has its own format: N0 groups the first number, while the second stays a
    // plain 5.
    numbers.SetFormatString("{0:N0} von {1}");
    numbers.SetValue1(45320);
    EXPECT_EQ(text.GetText(), "45.320 von 5");
}

TEST_F(ScreensTest, WidgetsFollowTheirVariables)
{
    Templates templates(m_stage.GetTree(), TEST_FOLDER + "/ui");
    SceneObject& bound = templates.Create(TemplateName("ui/bound"), m_manager->GetPopupRoot());
    Variables& variables = m_stage.GetServices().Get<Variables>();
    variables.GetInt(VariableName("stars")) = 3;
    variables.GetInt(VariableName("goal")) = 5;
    variables.GetFloat(VariableName("share")) = 1;
    Step(0.05);
    EXPECT_EQ(bound.Get<Text>()->GetText(), "3/5");
    // The fills are not the bare 3/5 = 0.6 and 1, so they depend on more than the variables set
    // above.
    EXPECT_FLOAT_EQ(bound.Get<Image>()->GetFill(), 0.3F);
    EXPECT_FLOAT_EQ(bound.Find("Share")->Get<Image>()->GetFill(), 0.25F);
}

TEST_F(ScreensTest, CounterAnswersOnlyWhenThereIsMore)
{
    Templates templates(m_stage.GetTree(), TEST_FOLDER + "/ui");
    SceneObject& counter = templates.Create(TemplateName("ui/answering"), m_manager->GetPopupRoot());
    counter.Get<ValueToText>()->SetValue(4);
    // Setting 4 must leave the effect idle, while 5 starts it. One frame later the scale is above
    // 1.1, and it has to end at exactly 1 again.
    EXPECT_FALSE(counter.Get<ScaleBoinker>()->IsInProgress());
    counter.Get<ValueToText>()->SetValue(5);
    Step(0.05);
    EXPECT_GT(counter.GetScale().x, 1.1F);
    Step(0.6);
    EXPECT_EQ(counter.GetScale(), Vec2(1, 1));
}

TEST_F(ScreensTest, TooltipPointsAtWhatItExplains)
{
    using enum Tooltip::ToolTipLocation;
    // Multiplying heights by side mirrors the lower case, so one set of comparisons serves both.
    // With Bottom, an arrow at -10 and a middle at -30 become 10 and 30, and the bubble must lie
    // farther out than its arrow.
    for (const auto& [location, side] : {std::pair(Top, 1), std::pair(Bottom, -1)}) {
        Tooltip& tooltip = m_stage.GetTemplates().Create<Tooltip>(TemplateName("ui/tooltip"), m_manager->GetPopupRoot());
        tooltip.SetData({.text = "A Grob!", .relativeArrowOffset = 1, .location = location});
        tooltip.PlaceAtAnchor();
        Step(1);
        SceneObject& bubble = tooltip.GetObject();
        EXPECT_EQ(bubble.Find("Text")->Get<Text>()->GetText(), "A Grob!");
        EXPECT_FALSE(bubble.Find("Image")->IsActive());
        const float middle = bubble.Get<Element>()->GetWorldCenter().y * side;
        const Vec2 arrow = bubble.Find("Arrow")->Get<Element>()->GetWorldCenter();
        EXPECT_GT(arrow.y * side, 0);
        EXPECT_GT(middle, arrow.y * side);
        // World positions are divided by CANVAS_UNIT to get canvas units. A relative arrow offset
        // of 1 puts the arrow at 160 of them.
        EXPECT_NEAR(arrow.x / View::CANVAS_UNIT, 160, 1);
    }
}

TEST_F(ScreensTest, TooltipStaysInTheWindow)
{
    for (const float place : {-412.0F, 412.0F}) {
        SceneObject& explained = m_manager->GetPopupRoot().AddChild("Explained");
        explained.Add<Element>().SetAnchoredPosition({place, 0});
        auto& tooltip = m_stage.GetTemplates().Create<Tooltip>(TemplateName("ui/tooltip"), explained);
        tooltip.SetData({.text = "A Grob!"});
        tooltip.PlaceAtAnchor();
        m_stage.GetRuntime().GetSignals().Get<GameSignals::ShowTooltip>().Dispatch(tooltip);
        Step(1);
        const Rect bubble = tooltip.GetObject().Get<Element>()->GetWorldRect();
        // Takes the edge that lies farther from the centre: a bubble from -530 to -100 gives 530,
        // which is still inside 540.
        EXPECT_LT(std::max(-bubble.min.x, bubble.max.x) / View::CANVAS_UNIT, 540);
        // The bubble may be pushed inwards, but its arrow has to stay on the thing it explains.
        EXPECT_NEAR(tooltip.GetObject().Find("Arrow")->Get<Element>()->GetWorldCenter().x / View::CANVAS_UNIT, place, 1);
    }
}

TEST(IconMappingGroup, SaysWhichPictureIsMissing)
{
    const auto icons = Record<IconMappingGroup>::ReadText(R"({"icons": [{"id": "pop", "icon": "ui/icon-star"}]})", "icons");
    const LogCapture log;
    EXPECT_EQ(icons.GetIcon("pop"), ImageName("ui/icon-star"));
    // Ids are compared with their case, so "Pop" finds nothing. The caller gets an empty name and
    // the log gets an error that names the id.
    EXPECT_TRUE(icons.GetIcon("Pop").IsEmpty());
    EXPECT_TRUE(log.Has(LogLevel::Error, "Could not fetch icon for ID 'Pop'"));
}

TEST(TextSprite, PricesCarryTheIconOfTheirCurrency)
{
    EXPECT_EQ(TextSprite::FormatPrice(ItemType::HardCurrency, 50), "<sprite name=gem> 50");
    EXPECT_EQ(TextSprite::FormatPrice(ItemType::SoftCurrency, 7), "<sprite name=coin> 7");
    // Lives have no icon in a price, so the bare number is left without a leading space.
    EXPECT_EQ(TextSprite::FormatPrice(ItemType::Lives, 3), "3");
    EXPECT_EQ(TextSprite::GetSprite(ItemType::Experience), "<sprite name=experience>");
    EXPECT_EQ(TextSprite::FormatPrice(CurrencyType::HardCurrency, 50), "<sprite name=gem> 50");
}

}
