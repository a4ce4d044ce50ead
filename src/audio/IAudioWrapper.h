#pragma once
#include <string_view>

namespace engine {
class SceneObject;
}

namespace zarn {

// Everything that is heard is asked for here, by the name of an event such as "sfx/ui/ui_select".
class IAudioWrapper {
public:
    virtual ~IAudioWrapper() = default;

    // The sound comes from where the object is; without one it is just heard.
    virtual void PostEvent(std::string_view eventName, engine::SceneObject* source = nullptr, float delay = 0) = 0;
};

}
