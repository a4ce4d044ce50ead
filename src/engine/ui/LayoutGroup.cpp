/*
 * Collects the active child elements with their wanted sizes afresh for each measuring and each
 * placing, lets Arrangement work on these sizes, and hands the resulting places back to the
 * elements.
 */
#include "engine/ui/LayoutGroup.h"
#include "engine/scene/ComponentType.h"
#include <limits>

namespace engine {

static const ComponentType<LayoutGroup> TYPE;

void LayoutGroup::SetSpacing(Vec2 to)
{
    spacing = to;
    if (Element* element = GetObject().Get<Element>())
        element->MarkChanged();
}

void LayoutGroup::Gather(float width) const
{
    const bool isGiven = direction == LayoutDirection::Column && stretch && width > 0;
    const float inner = width - padding.left - padding.right;
    m_elements.clear();
    m_items.clear();
    for (const std::unique_ptr<SceneObject>& child : GetObject().GetChildren()) {
        Element* element = child->IsActiveSelf() && !child->IsDestroyed() ? child->Get<Element>() : nullptr;
        if (!element || element->m_stayOutside)
            continue;
        m_elements.push_back(element);
        m_items.push_back({.size = element->GetWantedSize({isGiven ? inner - element->m_size.x : 0, 0}), .grow = element->m_grow});
    }
}

Vec2 LayoutGroup::Measure(Vec2 bounds) const
{
    Gather(bounds.x);
    return Arrangement::Measure(m_items, bounds.x > 0 ? bounds.x : std::numeric_limits<float>::max());
}

void LayoutGroup::SetRoom(const Rect& room)
{
    Gather(room.GetSize().x);
    Arrangement::Place(m_items, room);
    // Gather fills both lists in step, so one index means the same element in each; a child that
    // is skipped must be missing from both.
    for (std::size_t i = 0; i < m_items.size(); i++) {
        const Rect& place = m_items[i].place;
        const Vec2 size = place.GetSize();
        const Vec2 pivot = m_elements[i]->m_pivot;
        // Place takes the pivot's position, not a corner: a place from 10 to 110 with a pivot of
        // 0.25 gives 10 + 100 * 0.25 = 35.
        m_elements[i]->Place(place.min + Vec2{size.x * pivot.x, size.y * pivot.y}, size);
    }
}

}
