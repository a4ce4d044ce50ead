#pragma once
#include "audio/IAudioWrapper.h"
#include "engine/scene/SceneObject.h"

namespace zarn {

// What every posted event tells an AudioScript.
struct AudioEventArgs : EventArgs {
    explicit AudioEventArgs(engine::SceneObject* source)
        : sourceObject(source)
    {
    }

    // Whose sound it is.
    engine::Ref<engine::SceneObject> sourceObject;
    // The name under which it was posted.
    std::string mappedEventName;
};

}
