#pragma once

namespace engine {
class SceneObject;
}

namespace zarn::TransformExtensions {

// The last child first; like every object, they work until the frame's destroy step.
void DestroyAllChildren(engine::SceneObject& root);
// The same for whoever fills the object anew right away: they stop at once, and the object has no children any more.
void DestroyAllChildrenImmediate(engine::SceneObject& root);

// Puts the object, and those right below it, on this layer of the world. What lies deeper stays.
void ChangeLayersRecursively(engine::SceneObject& object, int layer);

}
