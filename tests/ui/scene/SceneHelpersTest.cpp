/*
 * Checks small helpers for scenes on a test canvas: delayed calls, copied layout, touch blocking,
 * removal of children and creation with services. Several of them take effect only when a frame is
 * stepped, so the tests look at the state both before and after a step.
 */
#include "engine/core/Log.h"
#include "engine/ui/ElementGroup.h"
#include "tests/engine/ui/InterfaceTest.h"
#include "ui/scene/ComponentExtensions.h"
#include "ui/scene/ContainerExtensions.h"
#include "ui/scene/TransformExtensions.h"
#include "ui/scene/UIUtils.h"

namespace zarn {

using engine::Element;
using engine::SceneObject;
using engine::Vec2;

class SceneHelpersTest : public engine::InterfaceTest { };

TEST_F(SceneHelpersTest, DelayedCallsAreForgottenWithWhatIsSeen)
{
    std::string log;
    SceneObject& seen = GetCanvas().AddChild("Seen");
    SceneObject& hidden = GetCanvas().AddChild("Hidden");
    for (SceneObject* object : {&seen, &hidden}) {
        auto& element = object->Add<Element>();
        ComponentExtensions::DoAfterDelay(
            element, [&] { log += "later "; }, 0.1);
        ComponentExtensions::DoNextFrame(element, [&] { log += "next "; });
        // A null callback is accepted and adds nothing to the log.
        ComponentExtensions::DoNextFrame(element, nullptr);
    }
    const engine::LogCapture errors;
    EXPECT_EQ(log, "");
    Step();
    // One call for each of the two objects; the calls with a delay of 0.1 are not due yet.
    EXPECT_EQ(log, "next next ");
    EXPECT_FALSE(errors.Has(engine::LogLevel::Error, ""));
    // Switched off before its delay is over, this object loses its pending call, so a single
    // "later" follows.
    hidden.SetActive(false);
    Step(10);
    EXPECT_EQ(log, "next next later ");
}

TEST_F(SceneHelpersTest, ElementsTakeOverPlaceAndSize)
{
    Element& source = AddElement(GetCanvas(), "Source", {300, 80}, {50, 20});
    // Stretched anchors and a moved pivot make the source differ from the target in more than
    // place and size, so those must be copied too for the rectangles to agree.
    source.SetAnchors({0, 1}, {1, 1});
    source.SetPivot({0, 1});
    Element& target = AddElement(GetCanvas(), "Target", {10, 10}, {-200, 3});
    Step();
    UIUtils::CopySettings(target, source);
    Step();
    EXPECT_EQ(target.GetWorldRect(), source.GetWorldRect());
    EXPECT_EQ(target.GetAnchoredPosition(), source.GetAnchoredPosition());
}

TEST_F(SceneHelpersTest, DisabledGroupsLetTouchesThrough)
{
    Element& button = AddElement(GetCanvas(), "Button");
    button.GetObject().Add<engine::TouchTarget>();
    auto& group = GetCanvas().Add<engine::ElementGroup>();
    // The group sits on the canvas above the button, so its state decides whether the button
    // catches the touch.
    for (const bool enabled : {false, true}) {
        UIUtils::SetEnabled(group, enabled);
        EXPECT_EQ(group.GetAlpha(), enabled ? 1 : 0);
        Down({0, 0});
        EXPECT_EQ(UIUtils::IsPointerOverEngineUI(m_input), enabled);
        // Ends the touch, so that the next round starts with a fresh one.
        Up({0, 0});
    }
    // The group is still enabled here, so it is the place of the touch, away from the button, that
    // makes the answer false.
    Down({300, 0});
    EXPECT_FALSE(UIUtils::IsPointerOverEngineUI(m_input));
}

TEST_F(SceneHelpersTest, ChildrenGoAtTheEndOfTheFrame)
{
    for (const char* name : {"a", "b", "c"})
        GetCanvas().AddChild(name);
    TransformExtensions::DestroyAllChildren(GetCanvas());
    EXPECT_EQ(GetCanvas().GetChildren().size(), 3U);
    Step();
    EXPECT_TRUE(GetCanvas().GetChildren().empty());
}

TEST_F(SceneHelpersTest, ChildrenMakeRoomAtOnce)
{
    // This reference does not keep the object alive: it turns false once the object is gone, as
    // checked after the step.
    const engine::Ref<SceneObject> old = &GetCanvas().AddChild("row");
    TransformExtensions::DestroyAllChildrenImmediate(GetCanvas());
    GetCanvas().AddChild("row");
    EXPECT_EQ(GetCanvas().GetChildren().size(), 1U);
    // Until the frame ends the old row may still exist, but then it has to be inactive.
    EXPECT_FALSE(old && old->IsActive());
    Step();
    EXPECT_FALSE(old);
    EXPECT_EQ(GetCanvas().GetChildren().size(), 1U);
}

TEST(ContainerExtensions, ObjectsTakeServicesLikeOne)
{
    struct Purse {
        int coins = 7;
    };
    struct Message {
        explicit Message(std::string text)
            : text(std::move(text))
        {
        }
        // Receives the container from the helper; the purse stays null unless this is called.
        void Inject(engine::Container& container) { purse = &container.Get<Purse>(); }
        std::string text;
        Purse* purse = nullptr;
    };
    engine::Container container;
    container.Add<Purse>();
    // The further argument goes to the constructor, and the services come through Inject.
    const auto message = ContainerExtensions::Instantiate<Message>(container, "gift");
    EXPECT_EQ(message->text, "gift");
    EXPECT_EQ(message->purse->coins, 7);
}

}
