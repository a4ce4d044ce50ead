#pragma once
#include "engine/core/Describe.h"
#include <string>

namespace zarn {

// What was decided when this copy of the game was built. content/build holds the settings for development; a build for players
// packs others in their place.
struct BuildConfig {
    static constexpr const char* ConfigFile = "build/gameConfig.json";

    // Both together with the player's id encrypt the files that hold what the player has reached. A build with other values
    // cannot read them any more.
    std::string playerFileKey;
    std::string playerFileSalt;
};
BOOST_DESCRIBE_STRUCT(BuildConfig, (), (playerFileKey, playerFileSalt))

}
