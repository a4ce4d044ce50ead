/*
 * Destroys an object's children from last to first.
 */
#include "foundation/scene/TransformExtensions.h"
#include "engine/scene/SceneObject.h"

namespace zarn::TransformExtensions {

void DestroyAllChildren(engine::SceneObject& root)
{
    // Counting down keeps the remaining indexes valid even if children leave the list.
    for (std::size_t left = root.GetChildren().size(); left > 0; --left)
        root.GetChildren()[left - 1]->Destroy();
}

}
