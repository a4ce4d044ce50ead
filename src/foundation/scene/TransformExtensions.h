#pragma once

namespace engine {
class SceneObject;
}

namespace zarn::TransformExtensions {

// The last child first; like every object, they work until the frame's destroy step.
void DestroyAllChildren(engine::SceneObject& root);

}
