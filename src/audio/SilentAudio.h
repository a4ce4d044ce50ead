#pragma once
#include "audio/IAudioWrapper.h"

namespace zarn {

// For devices and tests without sound.
class SilentAudio : public IAudioWrapper {
public:
    void PostEvent(std::string_view, engine::SceneObject*, float) override { }
};

}
