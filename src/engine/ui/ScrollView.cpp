/*
 * Scrolls by moving the content's object; how far it has scrolled is not stored but read back from
 * where the content stands. A drag places the content directly, while the frame's update lets one
 * ScrollMotion for each axis measure the finger's speed, glide, roll or spring back, and writes
 * the outcome through SetScrolled. A drag has to begin with OnDragBegin, which notes the finger
 * and the pulled way that OnDrag adds to.
 */
#include "engine/ui/ScrollView.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include <algorithm>

namespace engine {

static const ComponentType<ScrollView> TYPE;

namespace {

// The content's rectangle within the view.
Rect GetShown(const Element& content)
{
    const Placement& place = content.GetObject().GetPlacement();
    const Rect& rect = content.GetRect();
    return {place.position + Vec2{rect.min.x * place.scale.x, rect.min.y * place.scale.y},
        place.position + Vec2{rect.max.x * place.scale.x, rect.max.y * place.scale.y}};
}

}

ScrollView::ScrollView(Element& content)
    : m_content(&content)
{
}

// The view needs an Element on its own object; its rectangle is the window.
Vec2 ScrollView::GetViewSize() const { return GetObject().Get<Element>()->GetRect().GetSize(); }

Vec2 ScrollView::GetRange() const
{
    // Content of 300 in a view of 200 can go 100; content smaller than the view gives 0 rather
    // than a negative range.
    const Vec2 more = GetShown(*m_content).GetSize() - GetViewSize();
    return {std::max(more.x, 0.0F), std::max(more.y, 0.0F)};
}

Vec2 ScrollView::GetScrolled() const
{
    const Rect& view = GetObject().Get<Element>()->GetRect();
    const Rect content = GetShown(*m_content);
    // Sideways this grows as the content goes left, downwards as it goes up: a content top 30
    // above the view's top is 30 scrolled.
    return {view.min.x - content.min.x, content.max.y - view.max.y};
}

void ScrollView::SetScrolled(Vec2 scrolled)
{
    const Vec2 way = scrolled - GetScrolled();
    // Rounding alone shall not set everything below in motion.
    if (way.GetSquaredLength() < 1e-6f)
        return;
    SceneObject& content = m_content->GetObject();
    // Not clamped to the range, since dragging and springing back need places beyond the ends. An
    // axis that is switched off keeps its position, whatever the caller asks for.
    content.SetPosition(content.GetPosition() + Vec2{m_horizontal ? -way.x : 0, m_vertical ? way.y : 0});
}

Vec2 ScrollView::GetNormalizedPosition() const
{
    const Vec2 range = GetRange();
    const Vec2 scrolled = GetScrolled();
    return {range.x > 0 ? scrolled.x / range.x : 0, range.y > 0 ? scrolled.y / range.y : 0};
}

void ScrollView::SetNormalizedPosition(Vec2 position)
{
    // Otherwise a flick or roll still under way would carry the content on from the new place in
    // the next update.
    StopMovement();
    const Vec2 range = GetRange();
    SetScrolled({position.x * range.x, position.y * range.y});
}

void ScrollView::ShowInMiddle(const SceneObject& below)
{
    StopMovement();
    Element& view = *GetObject().Get<Element>();
    // Brings the layout up to date first, as the range and the places below are read from it.
    view.UpdateLayout();
    const Vec2 way = GetObject().GetWorld().GetInverse() * below.GetWorldPosition() - view.GetRect().GetCenter();
    // The y axis points up but scrolling counts down: something 40 below the middle has a way.y of
    // -40, which adds 40 to the scrolled distance.
    const Vec2 scrolled = GetScrolled() + Vec2{way.x, -way.y};
    const Vec2 range = GetRange();
    SetScrolled({std::clamp(scrolled.x, 0.0F, range.x), std::clamp(scrolled.y, 0.0F, range.y)});
}

void ScrollView::StopMovement()
{
    m_across.Stop();
    m_down.Stop();
}

// Roll keeps the speed at 0, so content moved by the wheel does not count as moving here.
bool ScrollView::IsMoving() const { return m_across.GetSpeed() != 0 || m_down.GetSpeed() != 0; }

void ScrollView::OnUpdate()
{
    const Vec2 range = GetRange();
    const Vec2 scrolled = GetScrolled();
    const float seconds = GetClock().GetRealDelta();
    // While a finger holds the content, Step only measures the speed and returns the position
    // unchanged.
    SetScrolled({m_horizontal ? m_across.Step(scrolled.x, range.x, seconds) : scrolled.x,
        m_vertical ? m_down.Step(scrolled.y, range.y, seconds) : scrolled.y});
    ShowShades();
}

void ScrollView::ShowShades()
{
    const auto show = [](SceneObject* shade, float hidden) {
        constexpr float VISIBLE = 2;
        if (shade && shade->IsActiveSelf() != (hidden > VISIBLE))
            shade->SetActive(hidden > VISIBLE);
    };
    // The shades follow one axis only; the vertical one wins when both are on.
    float Vec2::*axis = m_vertical ? &Vec2::y : &Vec2::x;
    const float scrolled = GetScrolled().*axis;
    show(m_beginShade.Get(), scrolled);
    show(m_endShade.Get(), GetRange().*axis - scrolled);
}

bool ScrollView::OnTouchBelow(const PointerEvent&)
{
    // Another finger holds it already.
    if (m_down.IsHeld())
        return true;
    // Has to be asked before StopMovement, which clears the speeds.
    const bool wasMoving = IsMoving();
    StopMovement();
    return wasMoving;
}

bool ScrollView::OnDragBegin(const PointerEvent& event)
{
    const Vec2 way = event.position - event.start;
    // A list that runs the other way may lie around this one.
    const bool isAcross = std::abs(way.x) > std::abs(way.y);
    // The longer part of the way decides: 10 across and 30 down is a drag downwards, which a
    // purely horizontal view refuses. Equal parts count as down.
    if (isAcross ? !m_horizontal : !m_vertical)
        return false;
    const Vec2 range = GetRange();
    const Vec2 scrolled = GetScrolled();
    const Vec2 view = GetViewSize();
    // Content caught while beyond its end is already shown with resistance; turning that back into
    // the finger's way keeps it from jumping at the first OnDrag.
    m_pulled = {ScrollMotion::GetPulled(scrolled.x, range.x, view.x), ScrollMotion::GetPulled(scrolled.y, range.y, view.y)};
    m_across.Hold();
    m_down.Hold();
    m_pointer = event.pointer;
    return true;
}

void ScrollView::OnDrag(const PointerEvent& event)
{
    if (event.pointer != m_pointer)
        return;
    const Vec2 range = GetRange();
    const Vec2 view = GetViewSize();
    const Vec2 way{-event.delta.x, event.delta.y};
    m_pulled += way;
    // Several moves within one frame add up until the next Step makes a speed of them.
    m_across.Follow(way.x);
    m_down.Follow(way.y);
    // In a view of 200, a finger 50 beyond the end shows the content only about 24 beyond it.
    SetScrolled({ScrollMotion::Resist(m_pulled.x, range.x, view.x), ScrollMotion::Resist(m_pulled.y, range.y, view.y)});
}

void ScrollView::OnDragEnd(const PointerEvent& event)
{
    if (event.pointer != m_pointer)
        return;
    // Release keeps the measured speed, so the next Step glides on with it, or springs back from
    // beyond an end.
    m_across.Release();
    m_down.Release();
}

bool ScrollView::OnWheel(const PointerEvent& event)
{
    const Vec2 range = GetRange();
    // Over a row within a list, the wheel moves the list.
    const ScrollView* around = GetObject().GetParent()->GetInParents<ScrollView>();
    // A sideways wheel still moves the row, and so does an upright one when the list around has
    // nothing to scroll.
    const bool isForList = !m_vertical && event.wheel.x == 0 && around && around->m_vertical && around->GetRange().y > 0;
    if (range == Vec2() || isForList)
        return false;
    const Vec2 scrolled = GetScrolled();
    // A wheel that only knows up and down also moves what only goes sideways.
    const float across = event.wheel.x != 0 || m_vertical ? event.wheel.x : -event.wheel.y;
    if (m_horizontal)
        m_across.Roll(scrolled.x, across, range.x);
    // A wheel turned up is positive and goes back towards the beginning, hence the minus.
    if (m_vertical)
        m_down.Roll(scrolled.y, -event.wheel.y, range.y);
    return true;
}

}
