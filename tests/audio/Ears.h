#pragma once
#include "audio/IAudioWrapper.h"
#include <string>
#include <vector>

namespace zarn {

// Remembers what a player would hear.
struct Ears : IAudioWrapper {
    void PostEvent(std::string_view eventName, engine::SceneObject*, float) override { heard.emplace_back(eventName); }

    std::vector<std::string> heard;
};

}
