#pragma once
#include "audio/IAudioWrapper.h"
#include "engine/core/Log.h"
#include <string>

namespace zarn {

// For devices and tests without sound. What would be heard stands in the log, where a LogCapture finds it.
class SilentAudio : public IAudioWrapper {
public:
    void PostEvent(std::string_view eventName, engine::SceneObject*, float) override { engine::LogDebug("sound: " + std::string(eventName)); }
};

}
