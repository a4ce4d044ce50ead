/*
 * Drives the input system with fingers, keys and the wheel, and checks who hears what, in which
 * order. Most tests place Ears, which write each call into a string, send events in canvas units
 * from the middle of the window, and compare the string. Others watch buttons, scroll views, or
 * the reasons that TapButton gives for refusing. Events take effect when a frame is stepped, so
 * several sent before one step meet in the same frame.
 */
#include "engine/ui/Input.h"
#include "engine/core/Json.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/ui/InterfaceTest.h"
#include <boost/json.hpp>

using namespace engine;

namespace {

// Writes down what it hears.
class Ear : public TouchTarget {
public:
    std::string heard;
    bool takesDrag = false;
    bool takesPress = true;

    // The comma writes the call down first and then answers. With takesPress off, the ear hears of
    // the press but leaves it to those above it in the tree.
    bool OnPointerDown(const PointerEvent&) override { return heard += "down ", takesPress; }
    void OnPointerUp(const PointerEvent&) override { heard += "up "; }
    bool OnPointerClick(const PointerEvent&) override { return heard += "click ", takesPress; }
    void OnPointerExit(const PointerEvent&) override { heard += "exit "; }
    // A refused drag is not written down, so "drag" in the record means that this ear took it.
    bool OnDragBegin(const PointerEvent&) override { return takesDrag ? heard += "drag ", true : false; }
    // Sums up the deltas, so it shows the way covered since the drag began and not since the
    // finger came down.
    void OnDrag(const PointerEvent& event) override { way += event.delta; }
    void OnDragEnd(const PointerEvent&) override { heard += "drop "; }

    Vec2 way;
};

class InputTest : public InterfaceTest {
protected:
    static Ear& AddEar(SceneObject& parent, std::string name, Vec2 size = {100, 100}, Vec2 position = {})
    {
        return AddElement(parent, std::move(name), size, position).GetObject().Add<Ear>();
    }
    // Why the button was not tapped; empty when it was.
    std::string GetRefusal(std::string_view button)
    {
        // TapButton reports a refusal by throwing, so the message of the exception is the reason.
        try {
            m_input.TapButton(button);
            return {};
        } catch (const std::exception& error) {
            return error.what();
        }
    }
};

}

TEST_F(InputTest, TheLastDrawnTargetIsTouchedAndPassesOnWhatItDoesNotHandle)
{
    Ear& behind = AddEar(GetCanvas(), "Behind", {400, 400});
    Ear& panel = AddEar(GetCanvas(), "Panel", {400, 400});
    Ear& icon = AddEar(panel.GetObject(), "Icon", {50, 50});
    AddElement(GetCanvas(), "Decoration", {900, 900});
    icon.takesPress = false;
    Step();
    Tap({});
    // The icon refuses both press and click, so each goes on to its parent. It never held the
    // finger and hears neither up nor exit. The panel's sibling behind is not asked, and the
    // decoration on top has no target that could be in the way.
    EXPECT_EQ(icon.heard, "down click ");
    EXPECT_EQ(panel.heard, "down up click exit ");
    EXPECT_EQ(behind.heard, "");

    behind.GetObject().SetAsLastSibling();
    Tap({});
    EXPECT_EQ(behind.heard, "down up click exit ");

    // A canvas on a higher layer lies above, wherever it stands in the tree.
    Canvas& top = m_tree.GetRoot().AddChild("Top").Add<Canvas>();
    // First among the root's children, so that only its layer can put it on top.
    top.GetObject().SetSiblingIndex(0);
    Ear& upper = AddEar(top.GetObject(), "Upper");
    top.SetLayer(1, 0);
    Step();
    Tap({});
    EXPECT_EQ(upper.heard, "down up click exit ");
}

TEST_F(InputTest, OnlyAFingerThatStaysClicks)
{
    Ear& button = AddEar(GetCanvas(), "Button");
    Step();
    Down({});
    // The button reaches 50 to each side, so 90 is outside. That ends the press for good, and
    // neither the return nor the release is heard.
    Move({90, 0});
    Move({0, 0});
    Up({0, 0});
    EXPECT_EQ(button.heard, "down exit ") << "it left, and does not become a click by coming back";

    button.heard.clear();
    Down({});
    SceneObject& cover = AddEar(GetCanvas(), "Cover").GetObject();
    // The cover needs a frame to be laid out before the finger is lifted over it.
    Step();
    Up({});
    EXPECT_EQ(button.heard, "down up exit ") << "something came between";
    // Out of the way again, or the next press would land on the cover.
    cover.SetActive(false);

    button.heard.clear();
    Down({});
    Send(InputEvent::Kind::Cancel, {}), Step();
    EXPECT_EQ(button.heard, "down up exit ");
}

TEST_F(InputTest, ADragTakesTheFingerFromTheButtonUnderIt)
{
    Ear& list = AddEar(GetCanvas(), "List", {500, 500});
    Ear& button = AddEar(list.GetObject(), "Button", {200, 200});
    list.takesDrag = true;
    Step();
    Down({});
    // Too short a way to be a drag, so the button still holds the finger.
    Move({10, 0});
    EXPECT_EQ(list.heard, "") << "a finger always trembles";
    // Now the drag begins. The button does not take it, so it goes up to the list, and the button
    // loses the finger without a click.
    Move({40, 0});
    Move({60, 30});
    Up({60, 30});
    EXPECT_EQ(button.heard, "down exit ");
    EXPECT_EQ(list.heard, "drag drop ");
    // Only the way from (40, 0) to (60, 30) counts. The movement that started the drag is not part
    // of it.
    EXPECT_NEAR(list.way.x, 20, 0.01F);
    EXPECT_NEAR(list.way.y, 30, 0.01F);
}

TEST_F(InputTest, ALockIsFoundByTheSecondTapOfAFrame)
{
    bool isLocked = false;
    Button& first = AddElement(GetCanvas(), "First", {100, 100}, {-200, 0}).GetObject().Add<Button>();
    Button& second = AddElement(GetCanvas(), "Second", {100, 100}, {200, 0}).GetObject().Add<Button>();
    int clicks = 0;
    // The first click sets the lock while the second finger's release is still waiting in the same
    // frame.
    const Connection heard[] = {first.GetClicked().Listen([&] { ++clicks, isLocked = true; }), second.GetClicked().Listen([&] { clicks++; })};
    m_input.AddLock([&] { return isLocked; });
    Step();
    Send(InputEvent::Kind::Down, {-200, 0}, 0);
    Send(InputEvent::Kind::Down, {200, 0}, 1);
    Send(InputEvent::Kind::Up, {-200, 0}, 0);
    Send(InputEvent::Kind::Up, {200, 0}, 1);
    Step();
    // The lock is asked again for the second finger, so its click is dropped. Asking once per
    // frame would let it through.
    EXPECT_EQ(clicks, 1);
    // A finger whose click was refused must be let go all the same.
    EXPECT_FALSE(m_input.IsTouched());
    isLocked = false;
    Tap({200, 0});
    EXPECT_EQ(clicks, 2);
}

TEST_F(InputTest, GroupsCatchTouchesOrLetThemThrough)
{
    Ear& behind = AddEar(GetCanvas(), "Behind", {500, 500});
    Ear& button = AddEar(GetCanvas(), "Button");
    ElementGroup& group = button.GetObject().Add<ElementGroup>();
    Step();
    // Caught swallows the touch, so that neither the button nor what lies behind it hears of it.
    // Ignored acts as if the group were not there.
    group.SetTouches(GroupTouches::Caught);
    Tap({});
    EXPECT_EQ(button.heard + behind.heard, "");
    group.SetTouches(GroupTouches::Ignored);
    Tap({});
    EXPECT_EQ(button.heard, "");
    EXPECT_EQ(behind.heard, "down up click exit ");
}

TEST_F(InputTest, WorldObjectsAreTouchedWhereTheLevelCameraShowsThem)
{
    SceneObject& tile = m_tree.GetRoot().AddChild("Tile");
    Ear& ear = tile.Add<Ear>();
    ear.SetTouchArea({1, 1}, 0);
    // With the camera 2 to the left, the tile at the origin appears 2 to the right of the middle.
    // A tap takes canvas units, hence the division below.
    m_view.GetCamera(CameraKind::Level).position = {-2, 0};
    Tap({});
    EXPECT_EQ(ear.heard, "");
    Tap(Vec2{2, 0} / View::CANVAS_UNIT);
    EXPECT_EQ(ear.heard, "down up click exit ");
}

TEST_F(InputTest, ACanvasOfTheLevelIsTouchedWhereItIsSeenAndBelowTheInterface)
{
    // Made outside the tree, so that camera and layer are set before the canvas enters it.
    auto made = m_tree.Make("Scenery");
    auto& scenery = made->Add<Canvas>();
    AnyComponentType::Of(scenery).Read(boost::json::parse(R"({"camera": "Level", "layer": 5})"), scenery, JsonPlace("the scenery"));
    Ear& sign = AddEar(m_tree.GetRoot().Adopt(std::move(made)), "Sign");
    Ear& button = AddEar(GetCanvas(), "Button", {100, 100}, {300, 0});
    // Shifts the sign to 260 on the screen, where it spans 210 to 310. The button spans 250 to
    // 350, so 230 meets the sign alone and 280 meets both. There the button wins, although the
    // scenery has layer 5.
    m_view.GetCamera(CameraKind::Level).position = Vec2{-260, 0} * View::CANVAS_UNIT;
    Step();
    Tap({0, 0});
    EXPECT_EQ(sign.heard, "");
    Tap({230, 0});
    EXPECT_EQ(sign.heard, "down up click exit ");
    Tap({280, 0});
    EXPECT_EQ(button.heard, "down up click exit ") << "the interface covers the sign here";
}

TEST_F(InputTest, WhoLooksOnceAFrameSeesTheFirstFinger)
{
    AddEar(GetCanvas(), "Button");
    Step();
    Send(InputEvent::Kind::Down, {300, 0});
    Send(InputEvent::Kind::Up, {300, 0});
    Step();
    // Down and up fell into one frame, and neither may hide the other. The point is beside the
    // button, so nobody took the finger.
    EXPECT_TRUE(m_input.GetPrimaryTouch().wentDown && m_input.GetPrimaryTouch().wentUp && !m_input.GetPrimaryTouch().isTaken);
    Down({});
    Move({300, 0});
    EXPECT_TRUE(m_input.GetPrimaryTouch().isDown && m_input.GetPrimaryTouch().isTaken) << "it began on a button and belongs there";
    EXPECT_FALSE(m_input.GetPrimaryTouch().wentDown);
}

TEST_F(InputTest, TheBackKeyGoesToTheNewestThatRunsAndWantsIt)
{
    std::string heard;
    Ear* ears[] = {&AddEar(GetCanvas(), "A"), &AddEar(GetCanvas(), "B"), &AddEar(GetCanvas(), "C")};
    m_input.ListenToBack(*ears[0], [&] { return heard += "A", true; });
    m_input.ListenToBack(*ears[1], [&] { return heard += "B", true; });
    // C answers false and so passes the key on to B, which keeps it from A.
    m_input.ListenToBack(*ears[2], [&] { return heard += "C", false; });
    const auto press = [&] {
        m_input.Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Step();
    };
    press();
    EXPECT_EQ(heard, "CB");
    EXPECT_TRUE(m_input.IsPressed(Key::Back));
    // One listener is gone and one merely inactive. Both must be skipped without being removed by
    // hand, which leaves A.
    ears[1]->GetObject().Destroy();
    ears[2]->GetObject().SetActive(false);
    Step();
    press();
    EXPECT_EQ(heard, "CBA");
}

TEST_F(InputTest, AListScrollsUnderFingerAndWheelAndClipsWhatSticksOut)
{
    SceneObject& view = AddElement(GetCanvas(), "List", {400, 500}).GetObject();
    view.Add<ClipArea>();
    Element& content = AddElement(view, "Content", {0, 1500});
    content.SetAnchors({0, 1}, {1, 1});
    content.SetPivot({0.5F, 1});
    ScrollView& list = view.Add<ScrollView>(content);
    // The middle of this ear is 1450 below the top of the content. Positions count from its
    // middle, hence the 750, half of its height.
    Ear& last = AddEar(content.GetObject(), "Last", {400, 100}, {0, -1450 + 750});
    Step();
    Tap({0, -600});
    EXPECT_EQ(last.heard, "") << "it is not to be seen there";

    Down({0, 0});
    for (int i = 1; i <= 10; i++)
        Move({0, 30.0F * static_cast<float>(i)});
    // Ten moves of 30 make 300, less the first 30.
    EXPECT_NEAR(list.GetScrolled().y, 270, 0.1F) << "all of the way but the first step, which decides that it is a drag";
    Up({0, 300});
    Step(10);
    EXPECT_GT(list.GetScrolled().y, 350) << "it glides on";
    Step(300);
    const float rest = list.GetScrolled().y;
    Step();
    // Compared exactly: a list at rest must not creep on by fractions.
    EXPECT_EQ(list.GetScrolled().y, rest);

    // Far more than the 1500 - 500 = 1000 that can be scrolled, so the list has to stop at its
    // end.
    m_input.Push({.kind = InputEvent::Kind::Wheel, .screen = m_view.GetPixelSize() / 2, .wheel = {0, -5000}});
    Step(100);
    EXPECT_NEAR(list.GetNormalizedPosition().y, 1, 0.001F);
    // Scrolled by 1000, the last ear has come up from -1200 to -200, within the view.
    Tap({0, -200});
    EXPECT_EQ(last.heard, "down up click exit ");

    // Half of 1000 before the beginning. The list accepts this and then springs back to zero by
    // itself.
    list.SetNormalizedPosition({0, -0.5F});
    EXPECT_NEAR(list.GetScrolled().y, -500, 0.1F);
    Step(200);
    EXPECT_NEAR(list.GetScrolled().y, 0, 0.1F);
}

TEST_F(InputTest, ATapOnAMovingListOnlyHaltsIt)
{
    SceneObject& view = AddElement(GetCanvas(), "List", {400, 500}).GetObject();
    // At -2250 the upper edge of the content meets that of the view: -2250 + 2500 = 250.
    Element& content = AddElement(view, "Content", {400, 5000}, {0, -2250});
    ScrollView& list = view.Add<ScrollView>(content);
    Ear& row = AddEar(content.GetObject(), "Row", {400, 5000});
    Step();
    Down({0, 0});
    for (int i = 1; i <= 5; i++)
        Move({0, 40.0F * static_cast<float>(i)});
    Up({0, 200});
    // Forgets the drag, so that only the taps are compared.
    row.heard.clear();
    EXPECT_TRUE(list.IsMoving());
    Tap({});
    EXPECT_FALSE(list.IsMoving());
    // The tap that halts the list is heard as a press without a click. Only the next one, on a
    // list at rest, clicks.
    EXPECT_EQ(row.heard, "down up exit ");
    Tap({});
    EXPECT_EQ(row.heard, "down up exit down up click exit ");
}

TEST_F(InputTest, OnlyTheLastOfSeveralFingersMovesAList)
{
    SceneObject& view = AddElement(GetCanvas(), "List", {400, 500}).GetObject();
    ScrollView& list = view.Add<ScrollView>(AddElement(view, "Content", {400, 5000}, {0, -2250}));
    Step();
    for (const int finger : {0, 1}) {
        Send(InputEvent::Kind::Down, {0, 0}, finger);
        // Far enough to begin a drag, so both fingers ask for the list and the second takes it
        // over.
        Send(InputEvent::Kind::Move, {0, 30}, finger);
    }
    Step();
    for (const int finger : {0, 1})
        Send(InputEvent::Kind::Move, {0, 130}, finger);
    Step();
    // Both fingers moved by 100, but the list follows one of them and so does not reach 200.
    EXPECT_NEAR(list.GetScrolled().y, 100, 0.1F);
    Send(InputEvent::Kind::Up, {0, 130}, 0);
    // The first finger was lifted just before, and that must not end the drag of the second.
    Send(InputEvent::Kind::Move, {0, 180}, 1);
    Step();
    EXPECT_NEAR(list.GetScrolled().y, 150, 0.1F);
}

TEST_F(InputTest, ARowWithinAListGoesSidewaysAndLeavesTheRestToTheList)
{
    SceneObject& view = AddElement(GetCanvas(), "List", {400, 500}).GetObject();
    Element& rows = AddElement(view, "Rows", {400, 5000}, {0, -2250});
    ScrollView& list = view.Add<ScrollView>(rows);
    SceneObject& rowView = AddElement(rows.GetObject(), "Row", {400, 5000}).GetObject();
    // At 800 the left edge of the cards meets that of the view: 800 - 1000 = -200.
    ScrollView& row = rowView.Add<ScrollView>(AddElement(rowView, "Cards", {2000, 5000}, {800, 0}));
    AnyComponentType::Of(row).Read(boost::json::parse(R"({"horizontal": true, "vertical": false})"), row, JsonPlace("the row"));
    Step();
    // One way along each axis. The first 30 decide who takes the drag, and the next 100 move only
    // the view that scrolls along that axis.
    for (const Vec2 way : {Vec2{0, 1}, Vec2{-1, 0}}) {
        Down({0, 0});
        Move(way * 30);
        Move(way * 130);
        EXPECT_NEAR(list.GetScrolled().y, 100 * way.y, 0.1F);
        EXPECT_NEAR(row.GetScrolled().x, -100 * way.x, 0.1F);
        Up(way * 130);
        // Both start from the beginning again, so that the next way is measured by itself.
        list.SetNormalizedPosition({});
        row.SetNormalizedPosition({});
    }
    // The wheel turns over the same spot both times, and its direction decides which view moves.
    for (const Vec2 way : {Vec2{0, -100}, Vec2{100, 0}}) {
        m_input.Push({.kind = InputEvent::Kind::Wheel, .screen = m_view.GetPixelSize() / 2, .wheel = way});
        Step(100);
    }
    EXPECT_NEAR(list.GetScrolled().y, 100, 0.1F);
    EXPECT_NEAR(row.GetScrolled().x, 100, 0.1F);
}

TEST_F(InputTest, ButtonsAreTappedByNameOrPath)
{
    for (const int row : {1, 2})
        AddEar(AddElement(GetCanvas(), "Row " + std::to_string(row), {}, {0, 200.0F * row}).GetObject(), "Buy");
    Ear& buy = GetCanvas().Get<Ear>("Row 2/Buy");
    Step();
    m_input.TapButton("Row 2/Buy");
    Step();
    EXPECT_EQ(buy.heard, "down up click exit ");
    buy.GetObject().GetParent()->SetActive(false);
    EXPECT_EQ(GetRefusal("Row 3/Buy"), "there is no 'Row 3/Buy'");
    EXPECT_EQ(GetRefusal("Row 2/Buy"), "'Row 2/Buy' is hidden");
    EXPECT_EQ(GetRefusal("Row 1"), "'Row 1' is no button");
    // The type of the exception sets a name that is no button apart from refusals that may pass
    // with time.
    EXPECT_THROW(m_input.TapButton("Row 1"), std::invalid_argument) << "nothing that may still come";
}

TEST_F(InputTest, OfSeveralButtonsWithOneNameTheUppermostIsTapped)
{
    std::vector<Ear*> buttons;
    std::vector<SceneObject*> dialogs;
    for (const char* name : {"Shop", "Question", "Closed"}) {
        dialogs.push_back(&AddEar(GetCanvas(), name, {400, 400}).GetObject());
        buttons.push_back(&AddEar(AddElement(*dialogs.back(), "Frame", {400, 400}).GetObject(), "Close"));
    }
    // The last dialog would lie on top, but a hidden one must not be chosen while others can be
    // seen.
    dialogs[2]->SetActive(false);
    Step();
    // Question lies above Shop and is tapped first. Once it is hidden, the same path leads to
    // Shop, and when both are gone the refusal speaks of a hidden button.
    for (const std::size_t top : {1U, 0U}) {
        EXPECT_EQ(GetRefusal("Frame/Close"), "");
        Step();
        EXPECT_EQ(buttons[top]->heard, "down up click exit ");
        dialogs[top]->SetActive(false);
    }
    EXPECT_EQ(GetRefusal("Frame/Close"), "'Frame/Close' is hidden");
}

TEST_F(InputTest, NoButtonIsTappedThatAFingerCouldNotTap)
{
    AddElement(GetCanvas(), "Gray", {}, {0, 200}).GetObject().Add<Button>().SetInteractable(false);
    AddEar(GetCanvas(), "Off", {100, 100}, {0, -200}).SetEnabled(false);
    // Half the canvas is 540 wide, so 2000 is well beyond the window.
    AddEar(GetCanvas(), "Far", {100, 100}, {2000, 0});
    AddEar(GetCanvas(), "Below");
    // The same size and place as the one before, but drawn later, so it covers it.
    Ear& lid = AddEar(GetCanvas(), "Lid");
    Step();
    EXPECT_EQ(GetRefusal("Gray"), "'Gray' is disabled");
    EXPECT_EQ(GetRefusal("Off"), "'Off' is disabled");
    EXPECT_EQ(GetRefusal("Far"), "'Far' is outside of the window");
    EXPECT_EQ(GetRefusal("Below"), "'Below' is covered by '" + lid.GetObject().GetPath() + "'");
    EXPECT_EQ(GetRefusal("Lid"), "");
    lid.GetObject().Add<ElementGroup>().SetTouches(GroupTouches::Caught);
    EXPECT_EQ(GetRefusal("Lid"), "'Lid' is out of reach");
    m_input.AddLock([] { return true; });
    // It still lies under the lid, yet the lock is named, so the lock is looked at before what
    // covers a button.
    EXPECT_EQ(GetRefusal("Below"), "'Below' has to wait, because input is locked");
}

TEST_F(InputTest, AButtonForgetsItsClicksAndCanBeDisabled)
{
    Button& button = AddElement(GetCanvas(), "Button").GetObject().Add<Button>();
    std::string heard;
    const Connection old = button.GetClicked().Listen([&] { heard += "old "; });
    Step();
    Tap({});
    // Drops the listener although its connection is still held. Listeners added afterwards are
    // heard as usual.
    button.ForgetClicks();
    const Connection fresh = button.GetClicked().Listen([&] { heard += "new "; });
    Tap({});
    button.SetInteractable(false);
    Tap({});
    EXPECT_EQ(heard, "old new ");
    Step(60);
    EXPECT_EQ(button.GetObject().GetScale(), Vec2(1, 1)) << "it comes back from under the finger";
}
