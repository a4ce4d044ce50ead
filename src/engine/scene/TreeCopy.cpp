/*
 * Copies a tree in two passes. The first makes the objects and components and notes which original
 * became which copy; the second lets each copied component lead its references through that list.
 * The second must wait for the end of the first, because a reference can point to something that
 * is copied later.
 */
#include "engine/scene/TreeCopy.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

namespace engine {

TreeCopy::TreeCopy(const SceneObject& source, std::string name)
    : m_root(source.GetTree().Make(std::move(name)))
{
    Copy(source, *m_root);
    // FindTwin searches by halves, so the list has to be sorted by address before the first
    // Follow.
    std::ranges::sort(m_twins, std::less(), &Twins::original);
    for (const CopiedComponent& copied : m_components)
        copied.type->Follow(*copied.component, *this);
}

void TreeCopy::Copy(const SceneObject& source, SceneObject& copy)
{
    copy.SetTag(source.GetTag());
    copy.SetPlacement(source.GetPlacement());
    copy.SetActive(source.IsActiveSelf());
    m_twins.push_back({&source, &copy});
    for (const std::unique_ptr<Component>& component : source.GetComponents()) {
        const AnyComponentType& type = AnyComponentType::Of(*component);
        Component& made = copy.Add(type.Make());
        type.CopyFields(*component, made);
        m_twins.push_back({component.get(), &made});
        m_components.push_back({&type, &made});
    }
    for (const std::unique_ptr<SceneObject>& child : source.GetChildren())
        Copy(*child, copy.AddChild(child->GetName()));
}

Object* TreeCopy::FindTwin(const Object* original) const
{
    // lower_bound also stops at a neighbour; an address from outside the source thus gives null,
    // and Follow leaves that reference as it is.
    const auto found = std::ranges::lower_bound(m_twins, original, std::less(), &Twins::original);
    return found != m_twins.end() && found->original == original ? found->copy : nullptr;
}

SceneObject& Clone(const SceneObject& source, SceneObject& parent) { return parent.Adopt(TreeCopy(source, source.GetName() + "(Copy)").Take()); }

}
