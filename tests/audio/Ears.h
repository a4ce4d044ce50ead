#pragma once
#include "audio/SilentAudio.h"
#include <string>
#include <vector>

namespace zarn {

// Remembers what a player would hear, for tests that make their own services. Those with a CoreInstaller find it in the log.
struct Ears : SilentAudio {
    void PostEvent(std::string_view eventName, engine::SceneObject*, float) override { heard.emplace_back(eventName); }

    std::vector<std::string> heard;
};

}
