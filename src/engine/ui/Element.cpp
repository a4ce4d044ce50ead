#include "engine/ui/Element.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/AspectFitter.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include <algorithm>

namespace engine {

static const ComponentType<Element> TYPE;

namespace {

Vec2 Scale(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }

Vec2 At(const Rect& room, Vec2 share) { return room.min + Scale(room.GetSize(), share); }

}

Rect Element::GetWorldRect() const
{
    const Transform& world = GetObject().GetWorld();
    const Vec2 corners[]
        = {world * m_rect.min, world * m_rect.max, world * Vec2{m_rect.min.x, m_rect.max.y}, world * Vec2{m_rect.max.x, m_rect.min.y}};
    Rect around{corners[0], corners[0]};
    for (const Vec2 corner : corners) {
        around.min = {std::min(around.min.x, corner.x), std::min(around.min.y, corner.y)};
        around.max = {std::max(around.max.x, corner.x), std::max(around.max.y, corner.y)};
    }
    return around;
}

Vec2 Element::GetWorldCenter() const { return GetObject().GetWorld() * m_rect.GetCenter(); }

bool Element::Contains(Vec2 world) const { return m_rect.Contains(GetObject().GetWorld().GetInverse() * world); }

Vec2 Element::GetAnchoredPosition() const { return GetObject().GetPosition() - m_origin; }

void Element::SetAnchoredPosition(Vec2 position) { GetObject().SetPosition(m_origin + position); }

void Element::SetSize(Vec2 size)
{
    if (size == m_size)
        return;
    m_size = size;
    MarkChanged();
}

void Element::SetPivot(Vec2 pivot)
{
    m_pivot = pivot;
    MarkChanged();
}

void Element::SetAnchors(Vec2 min, Vec2 max)
{
    m_anchorMin = min;
    m_anchorMax = max;
    MarkChanged();
}

void Element::SetFit(bool width, bool height)
{
    m_fitWidth = width;
    m_fitHeight = height;
    MarkChanged();
}

void Element::MarkChanged()
{
    m_parent = FindParent();
    for (Element* element = this; element; element = element->FindParent())
        element->m_isChanged = true;
}

void Element::MarkContentChanged(const SceneObject& object)
{
    if (Element* element = object.Get<Element>(); element && (element->m_fitWidth || element->m_fitHeight))
        element->MarkChanged();
}

Element* Element::FindParent() const
{
    const SceneObject* above = GetObject().GetParent();
    return above ? above->GetInParents<Element>() : nullptr;
}

void Element::OnCreated()
{
    if (!GetObject().GetInParents<Canvas>())
        LogWarning("'" + GetObject().GetPath() + "' stays invisible, because no Canvas is above it");
}

void Element::OnHierarchyChanged()
{
    if (m_parent)
        m_parent->MarkChanged();
    MarkChanged();
    // Whoever keeps its place in the world sets the position next, and means it from the new anchors.
    const Element* parent = GetObject().GetParent()->Get<Element>();
    if (parent && (m_stayOutside || !GetObject().GetParent()->Get<LayoutGroup>()))
        MoveOrigin(GetAnchor(parent->m_rect));
}

void Element::UpdateLayout()
{
    Element* top = this;
    while (Element* above = top->FindParent())
        top = above;
    top->LayOutAsTop();
}

void Element::LayOutAsTop()
{
    if (m_isChanged)
        LayOut({});
}

void Element::LayOut(const Rect& room)
{
    const Vec2 stretched = Scale(room.GetSize(), m_anchorMax - m_anchorMin);
    Place(GetAnchor(room), GetWantedSize(stretched));
}

Vec2 Element::GetAnchor(const Rect& room) const { return At(room, m_anchorMin + Scale(m_anchorMax - m_anchorMin, m_pivot)); }

Vec2 Element::GetWantedSize(Vec2 stretched) const
{
    Vec2 size = stretched + m_size;
    if (m_fitWidth)
        size.x = MeasureContent({}).x;
    if (m_fitHeight)
        size.y = MeasureContent({size.x, 0}).y;
    if (const AspectFitter* fitter = GetObject().Get<AspectFitter>())
        size = fitter->Fit(size);
    return {std::max(size.x, 0.0F), std::max(size.y, 0.0F)};
}

Vec2 Element::MeasureContent(Vec2 bounds) const
{
    Vec2 largest;
    for (const std::unique_ptr<Component>& component : GetObject().GetComponents()) {
        if (const auto* content = dynamic_cast<const IElementContent*>(component.get())) {
            const Vec2 size = content->Measure(bounds);
            largest = {std::max(largest.x, size.x), std::max(largest.y, size.y)};
        }
    }
    // Whole units, so that rounding never makes a text wrap in a room that was made for it.
    return {std::ceil(largest.x), std::ceil(largest.y)};
}

void Element::MoveOrigin(Vec2 origin)
{
    if (origin == m_origin)
        return;
    GetObject().SetPosition(GetObject().GetPosition() + origin - m_origin);
    m_origin = origin;
}

void Element::Place(Vec2 origin, Vec2 size)
{
    MoveOrigin(origin);
    const Rect rect{-Scale(size, m_pivot), Scale(size, Vec2{1, 1} - m_pivot)};
    if (rect == m_rect && !m_isChanged)
        return;
    m_rect = rect;
    for (const std::unique_ptr<Component>& component : GetObject().GetComponents())
        if (auto* content = dynamic_cast<IElementContent*>(component.get()))
            content->SetRoom(rect);
    LayOutBelow(GetObject(), rect);
    // Last, because setting a room may count as a change.
    m_isChanged = false;
}

void Element::LayOutBelow(const SceneObject& object, const Rect& room)
{
    for (const std::unique_ptr<SceneObject>& child : object.GetChildren()) {
        if (!child->IsActive())
            continue;
        if (Element* element = child->Get<Element>(); !element)
            LayOutBelow(*child, {});
        else if (!element->IsArranged())
            element->LayOut(room);
    }
}

bool Element::IsArranged() const { return !m_stayOutside && GetObject().GetParent()->Get<LayoutGroup>(); }

}
