/*
 * Checks where elements end up through anchors, parents, layout groups and content, and when they
 * are laid out again. A test builds elements under the fixture's canvas, steps a frame so that the
 * layout runs, and compares the places in canvas units. Sign stands in for content such as text:
 * it reports a size and counts how often it is given room.
 */
#include "engine/ui/Element.h"
#include "engine/ui/AspectFitter.h"
#include "engine/ui/LayoutGroup.h"
#include "tests/engine/ui/InterfaceTest.h"

using namespace engine;

namespace {

// Counts how often it is laid out, and wants a size of its own.
class Sign : public Component, public IElementContent {
public:
    Vec2 wanted{300, 50};
    int layouts = 0;

    // Behaves like text that wraps: with a width given it fills that width at twice its height,
    // and with a width of zero it names its natural size.
    Vec2 Measure(Vec2 bounds) const override { return bounds.x > 0 ? Vec2{bounds.x, 2 * wanted.y} : wanted; }
    void SetRoom(const Rect&) override { layouts++; }
};

class ElementTest : public InterfaceTest {
protected:
    // In canvas units from the middle of the window.
    static Rect GetPlace(const Element& element)
    {
        const Rect world = element.GetWorldRect();
        return {world.min / View::CANVAS_UNIT, world.max / View::CANVAS_UNIT};
    }
    static void ExpectPlace(const Element& element, Rect place)
    {
        const Rect real = GetPlace(element);
        EXPECT_NEAR(real.min.x, place.min.x, 0.01F) << element.GetObject().GetName();
        EXPECT_NEAR(real.min.y, place.min.y, 0.01F) << element.GetObject().GetName();
        EXPECT_NEAR(real.max.x, place.max.x, 0.01F) << element.GetObject().GetName();
        EXPECT_NEAR(real.max.y, place.max.y, 0.01F) << element.GetObject().GetName();
    }
};

}

TEST_F(ElementTest, AnchorsHoldOnToTheEdgesOfAnyWindow)
{
    Element& bar = AddElement(GetCanvas(), "Bar", {-40, 120}, {0, -20});
    // Stretched between both upper corners, the size becomes a difference: -40 makes the bar 40
    // narrower than the canvas, here 1080 - 40 = 1040. Its top edge is at 960 - 20 = 940.
    bar.SetAnchors({0, 1}, {1, 1});
    bar.SetPivot({0.5F, 1});
    Element& sign = AddElement(bar.GetObject(), "Sign", {100, 60}, {-10, 0});
    sign.SetAnchors({1, 0.5F}, {1, 0.5F});
    sign.SetPivot({1, 0.5F});
    Step();
    ExpectPlace(bar, {{-520, 820}, {520, 940}});
    ExpectPlace(sign, {{410, 850}, {510, 910}});

    m_view.SetPixelSize({1080, 2340});
    Step();
    ExpectPlace(bar, {{-520, 1030}, {520, 1150}});
    // A wide window keeps the canvas 1920 high and makes it 3840 wide, so the bar ends at 1920 -
    // 20 = 1900.
    m_view.SetPixelSize({1920, 960});
    Step();
    ExpectPlace(bar, {{-1900, 820}, {1900, 940}});
    ExpectPlace(sign, {{1790, 850}, {1890, 910}});
}

TEST_F(ElementTest, AMovedObjectKeepsItsDistanceFromTheAnchors)
{
    Element& sign = AddElement(GetCanvas(), "Sign", {100, 100}, {-50, 0});
    sign.SetAnchors({1, 0.5F}, {1, 0.5F});
    // The layout turns anchors into a position, so it has to run before that position is read and
    // shifted.
    sign.UpdateLayout();
    sign.GetObject().SetPosition(sign.GetObject().GetPosition() + Vec2{-30, 7});
    EXPECT_NEAR(sign.GetAnchoredPosition().x, -80, 0.01F);
    m_view.SetPixelSize({1280, 1920});
    Step();
    EXPECT_NEAR(sign.GetAnchoredPosition().x, -80, 0.01F);
    // The right edge is now at 640, so the middle of the sign is at 640 - 80 = 560.
    ExpectPlace(sign, {{510, -43}, {610, 57}});
}

TEST_F(ElementTest, ANewParentTakesItOverByItsAnchorsOrWhereItStands)
{
    Element& left = AddElement(GetCanvas(), "Left", {200, 200}, {-300, 0});
    Element& right = AddElement(GetCanvas(), "Right", {400, 400}, {300, 0});
    Element& token = AddElement(left.GetObject(), "Token", {20, 20}, {10, 10});
    token.SetAnchors({0, 0}, {0, 0});
    Step();
    ExpectPlace(token, {{-400, -100}, {-380, -80}});

    // Here the place in the world stays, and the distance from the anchors has to be worked out
    // anew for the new parent.
    token.GetObject().SetParentKeepingWorld(right.GetObject());
    Step();
    ExpectPlace(token, {{-400, -100}, {-380, -80}});

    // A plain SetParent carries the anchored position over, so 10 and 10 from the lower left
    // corner lead back to the old place. No frame passes in between, so this must not depend on a
    // layout under the right parent.
    token.SetAnchoredPosition({10, 10});
    token.GetObject().SetParent(left.GetObject());
    Step();
    ExpectPlace(token, {{-400, -100}, {-380, -80}});
}

TEST_F(ElementTest, InactiveChildrenTakeNoRoomInARow)
{
    Element& row = AddElement(GetCanvas(), "Row", {500, 100});
    row.GetObject().Add<LayoutGroup>().SetSpacing({10, 0});
    Element& first = AddElement(row.GetObject(), "First", {100, 50});
    Element& second = AddElement(row.GetObject(), "Second", {50, 50});
    Element& third = AddElement(row.GetObject(), "Third", {100, 50});
    Step();
    // The row takes 100 + 50 + 100 and two gaps of 10, which is 270, so it spans -135 to 135.
    // Without the second it takes 210.
    ExpectPlace(third, {{35, -25}, {135, 25}});
    second.GetObject().SetActive(false);
    Step();
    ExpectPlace(first, {{-105, -25}, {-5, 25}});
    third.GetObject().SetSiblingIndex(0);
    // Asking a child brings the order of the whole row up to date at once, without a frame.
    first.UpdateLayout();
    ExpectPlace(first, {{5, -25}, {105, 25}});
}

TEST_F(ElementTest, SizeFollowsContentThroughAllLevels)
{
    SceneObject& panel = GetCanvas().AddChild("Panel");
    auto read = [&](Element& element) { return GetPlace(element).GetSize(); };
    Element& frame = panel.Add<Element>();
    frame.SetFit(true, true);
    panel.Add<LayoutGroup>().padding = {20, 20, 20, 20};
    Element& text = AddElement(panel, "Text", {200, 0});
    text.SetFit(true, true);
    Sign& sign = text.GetObject().Add<Sign>();
    Step();
    // The width is the natural 300 plus 40 of padding. The height is asked for with that width as
    // a bound, which doubles 50 to 100, and with padding makes 140.
    EXPECT_NEAR(read(frame).x, 340, 0.01F);
    EXPECT_NEAR(read(frame).y, 140, 0.01F);
    sign.wanted.x = 500;
    // The size is a plain field that tells nobody of its change, so the element has to be told.
    Element::MarkContentChanged(text.GetObject());
    Step();
    EXPECT_NEAR(read(frame).x, 540, 0.01F);
}

TEST_F(ElementTest, TextsInAColumnWrapAtItsWidthAndMakeItHigher)
{
    Element& column = AddElement(GetCanvas(), "Column", {200, 0});
    column.SetFit(false, true);
    LayoutGroup& group = column.GetObject().Add<LayoutGroup>();
    group.direction = LayoutDirection::Column;
    group.stretch = true;
    group.padding = {10, 10, 10, 10};
    for (const char* name : {"First", "Second"}) {
        Element& text = AddElement(column.GetObject(), name, {0, 0});
        text.SetFit(false, true);
        text.GetObject().Add<Sign>();
    }
    Step();
    // Padding leaves the texts a width of 180, at which each is 2 * 50 = 100 high. Two of them and
    // 20 of padding make 220.
    ExpectPlace(column, {{-100, -110}, {100, 110}});
    ExpectPlace(column.GetObject().Get<Element>("Second"), {{-90, -100}, {90, 0}});
}

TEST_F(ElementTest, AStillSceneIsNotLaidOut)
{
    Element& still = AddElement(GetCanvas(), "Still");
    Element& moving = AddElement(GetCanvas(), "Moving");
    Sign& sign = still.GetObject().Add<Sign>();
    still.MarkChanged();
    Step();
    // Taken after the first layout, so that only what the sibling's changes cause would count.
    const int before = sign.layouts;
    Step(3);
    moving.GetObject().SetPosition({3, 3});
    moving.SetSize({10, 10});
    Step();
    EXPECT_EQ(sign.layouts, before);
}

TEST_F(ElementTest, AspectFitterKeepsProportions)
{
    Element& picture = AddElement(GetCanvas(), "Picture", {0, 0});
    picture.SetAnchors({0, 0}, {1, 1});
    picture.GetObject().Add<AspectFitter>().SetRatio(1);
    Step();
    // A square within 1080 x 1920 is limited by the width, which gives 540 to each side.
    ExpectPlace(picture, {{-540, -540}, {540, 540}});
}

TEST_F(ElementTest, TellsWhenNoCanvasShowsIt)
{
    const LogCapture log;
    AddElement(GetCanvas(), "Shown");
    EXPECT_TRUE(log.GetLines().empty());
    SceneObject& lost = AddElement(m_tree.GetRoot(), "Lost").GetObject();
    lost.SetActive(false);
    lost.SetActive(true);
    // One line in all, although the object is switched off and on again after it was added.
    ASSERT_EQ(log.GetLines().size(), 1U);
    EXPECT_EQ(log.GetLines()[0].text, "'Lost' stays invisible, because no Canvas is above it");
}
