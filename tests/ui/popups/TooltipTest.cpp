/*
 * Checks the bubble that explains a button: where it stands, what closes it and what happens when
 * it is opened again too soon. The fixture hangs a spawner from a template under a button on the
 * popup root. The tests call SpawnTooltip on it and look the bubble up by name after some time has
 * passed, because it comes and goes on its own.
 */
#include "engine/ui/Element.h"
#include "tests/ui/PopupTest.h"
#include "ui/popups/TooltipSpawner.h"

using namespace engine;

namespace zarn {

class TooltipTest : public PopupTest {
protected:
    TooltipTest()
    {
        SceneObject& button = m_manager->GetPopupRoot().AddChild("Button");
        button.Add<Element>().SetAnchoredPosition({200, 300});
        std::unique_ptr<SceneObject> spawner = m_templates.Make(TemplateName("ui/explained"));
        // The pointer is taken before the button adopts the object. Moving the unique_ptr hands
        // over ownership and leaves the object where it is.
        m_spawner = spawner->Get<TooltipSpawner>();
        button.Adopt(std::move(spawner));
        Step(0.1);
    }

    // Gives null when no tooltip exists, which the tests use to see that it is gone.
    Tooltip* Find()
    {
        SceneObject* object = m_tree.Find("tooltip(Copy)");
        return object ? object->Get<Tooltip>() : nullptr;
    }

    void ExpectToStayInTheWindowAndPoint()
    {
        // Position and size are compared only after the opening has had time to finish.
        Step(0.5);
        const Rect bubble = Find()->GetObject().Get<Element>()->GetWorldRect();
        const Rect window = m_manager->GetPopupRoot().Get<Element>()->GetWorldRect();
        EXPECT_TRUE(window.Contains(bubble.min) && window.Contains(bubble.max));
        // The arrow has to follow the button even where the bubble is pushed aside to fit into the
        // window.
        EXPECT_NEAR(m_tree.Find("Arrow")->GetWorldPosition().x, m_spawner->GetObject().GetWorldPosition().x, 0.01);
    }

    TooltipSpawner* m_spawner = nullptr;
};

TEST_F(TooltipTest, StandsOverWhatItExplainsAndAboveEverything)
{
    m_manager->GetPopup<PlainPopup>().Open();
    m_spawner->SpawnTooltip();
    Step(1);
    EXPECT_TRUE(GetOrder().starts_with("StatusBar PlainPopup OverlayInvisible tooltip")) << GetOrder();
    // Divided by CANVAS_UNIT, the distance is in canvas units: straight above the button by 75.
    const Vec2 offset = (Find()->GetObject().GetWorldPosition() - m_spawner->GetObject().GetWorldPosition()) / View::CANVAS_UNIT;
    EXPECT_NEAR(offset.x, 0, 0.1);
    EXPECT_NEAR(offset.y, 75, 0.1);

    Tap({0, -900});
    Step(1);
    EXPECT_FALSE(Find());
    // The tap takes only the tooltip away and the dialog below it stays. The back key does the
    // same further down.
    EXPECT_TRUE(m_manager->IsAnyPopupOpen());

    m_spawner->SpawnTooltip();
    Step(1);
    m_input.Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
    Step(1);
    EXPECT_FALSE(Find());
    EXPECT_TRUE(m_manager->IsAnyPopupOpen());
}

TEST_F(TooltipTest, WithoutAnOverlayAnyTouchClosesIt)
{
    Tooltip& hint = m_templates.Create<Tooltip>(TemplateName("ui/hint"), m_manager->GetPopupRoot());
    Step(1);
    EXPECT_TRUE(hint.IsOpen());
    EXPECT_EQ(hint.GetObject().GetScale(), (Vec2{1, 1}));
    m_input.Push({.kind = InputEvent::Kind::Down});
    Step(1);
    // This one is only switched off and not destroyed, so Toggle can open it again.
    EXPECT_FALSE(hint.GetObject().IsActive());
    m_input.Push({.kind = InputEvent::Kind::Up});
    hint.Toggle();
    Step(1);
    EXPECT_TRUE(hint.IsOpen());
    hint.Toggle();
    EXPECT_FALSE(hint.IsOpen());
}

TEST_F(TooltipTest, StaysClosedAfterTwoQuickTaps)
{
    m_spawner->SpawnTooltip();
    // The tap comes before a single frame has passed. The opening must not run on afterwards and
    // bring the tooltip back.
    Find()->OnOverlayTapped();
    Step(1);
    EXPECT_FALSE(Find());
}

TEST_F(TooltipTest, StaysInTheWindowAndPointsToWhatItExplains)
{
    m_spawner->GetObject().GetParent()->Get<Element>()->SetAnchoredPosition({500, 930});
    m_spawner->SetData({});
    m_spawner->SpawnTooltip();
    ExpectToStayInTheWindowAndPoint();
    Find()->Close();
    Step(0.1);
    // The second bubble is asked for shortly after the first was closed, and has to find its place
    // just as well.
    m_spawner->SpawnTooltip();
    ExpectToStayInTheWindowAndPoint();
}

TEST_F(TooltipTest, OpeningItAgainCancelsItsClosing)
{
    m_spawner->SetData({.autoCloseTime = 1});
    m_spawner->SpawnTooltip();
    Step(1.1);
    const Ref<Tooltip> tooltip = Find();
    // After 1.1 seconds the closing has begun, but the object still exists, so the next call can
    // take it up again.
    EXPECT_FALSE(tooltip->IsOpen() || IsActive("OverlayInvisible"));
    m_spawner->SpawnTooltip();
    Step(0.9);
    // The handle still points to the same tooltip. Had the old closing gone on, it would be empty
    // by now.
    ASSERT_TRUE(tooltip);
    EXPECT_TRUE(tooltip->IsOpen());
    EXPECT_EQ(tooltip->GetObject().GetScale(), (Vec2{1, 1}));
    EXPECT_GT(tooltip->GetObject().GetWorldPosition().y, m_spawner->GetObject().GetWorldPosition().y);
    // The time of one second counts from the second opening: still open after 0.9, gone after 1.9.
    Step(1);
    EXPECT_FALSE(tooltip);
    EXPECT_FALSE(IsActive("OverlayInvisible"));

    // It goes with what it explains.
    m_spawner->SpawnTooltip();
    Step(0.1);
    m_spawner->GetObject().Destroy();
    Step(0.1);
    EXPECT_FALSE(Find());
    EXPECT_FALSE(IsActive("OverlayInvisible"));
}

}
