#pragma once
#include "engine/core/Describe.h"
#include <map>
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

    // "prod", "stage", or anything else for development.
    std::string environment = "dev";
    // The game server's address by environment. Addresses end with a slash.
    std::map<std::string, std::string> gameServers;
    std::string gameServerPrivate;
    std::string orvelServer;
};
BOOST_DESCRIBE_STRUCT(BuildConfig, (), (playerFileKey, playerFileSalt, environment, gameServers, gameServerPrivate, orvelServer))

}
