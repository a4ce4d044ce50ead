/*
 * Clears the children of an object, or puts it and them on a layer.
 */
#include "ui/scene/TransformExtensions.h"
#include "engine/draw/ILayered.h"
#include "engine/scene/SceneTree.h"

namespace zarn::TransformExtensions {

void DestroyAllChildren(engine::SceneObject& root)
{
    // Counts down instead of waiting for an empty list, because a destroyed child stays in it
    // until the destroy step.
    for (std::size_t left = root.GetChildren().size(); left > 0; left--)
        root.GetChildren()[left - 1]->Destroy();
}

void DestroyAllChildrenImmediate(engine::SceneObject& root)
{
    // Their memory waits for the destroy step, because one of them may be the caller.
    for (std::size_t left = root.GetChildren().size(); left > 0; left--) {
        engine::SceneObject& child = *root.GetChildren()[left - 1];
        child.SetActive(false);
        child.Destroy();
        // Under the tree's root the child has left this list at once. Going from the end keeps the
        // indexes of the others right.
        child.SetParent(root.GetTree().GetRoot());
    }
}

void ChangeLayersRecursively(engine::SceneObject& object, int layer)
{
    // One object may have several drawn components, and each is told. The cast gives null for
    // those that are not drawn.
    const auto change = [layer](const engine::SceneObject& changed) {
        for (const auto& component : changed.GetComponents())
            if (auto* drawn = dynamic_cast<engine::ILayered*>(component.get()))
                drawn->SetLayer(layer);
    };
    change(object);
    for (const auto& child : object.GetChildren())
        change(*child);
}

}
