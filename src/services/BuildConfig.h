#pragma once
#include "engine/core/Describe.h"
#include <map>
#include <optional>
#include <string>

namespace zarn {

// What was decided when this copy of the game was built. content/build holds the settings for development; a build for players
// packs others in their place.
struct BuildConfig {
    // The name by which the backend knows the game, and what proves it.
    struct OrvelClient {
        std::string id;
        std::string secret;
    };

#ifdef NDEBUG
    static constexpr bool CHEATS_BY_DEFAULT = false;
#else
    static constexpr bool CHEATS_BY_DEFAULT = true;
#endif
    static constexpr const char* UNKNOWN_COMMIT = "unknown";
    static constexpr const char* ConfigFile = "build/gameConfig.json";

    // Three numbers, as in "1.4.2".
    std::string buildVersion = "0.0.0";
    std::string bundleIdentifier = "game.velkor.zarn";
    std::string gitCommit = UNKNOWN_COMMIT;
    std::string buildTimestamp = "0";
    // The store for which it was built.
    std::string orvelDistributionChannel = "velkor";
    std::string provider = "Simulator";
    // "prod", "stage", or anything else for development.
    std::string environment = "dev";
    // Menu, console and cheats of those who make the game.
    bool cheatsEnabled = CHEATS_BY_DEFAULT;
    // The game goes through its screens by itself.
    bool autoRunOddrik = false;

    // Both together with the player's id encrypt the files that hold what the player has reached. A build with other values
    // cannot read them any more.
    std::string playerFileKey = {};
    std::string playerFileSalt = {};

    // The game server's address by environment. Addresses end with a slash.
    std::map<std::string, std::string> gameServers = {};
    std::string gameServerPrivate = {};
    std::string orvelServer = {};
    // By environment too.
    std::map<std::string, OrvelClient> orvelClients = {};

    // Where players find newer versions.
    std::string googlePlayStoreURL = {};
    std::string amazonStoreURL = {};
    // Where they get help, and where testers find the newest build.
    std::string supportURL = {};
    std::string newestBuildURL = {};

    // Without the file everything has its default, and the version is that of the program. Whoever starts the program may decide over cheats.
    static BuildConfig Load(const std::string& file, std::optional<bool> hasCheats = {});

    OrvelClient GetOrvelClient() const;
    // Which of the game's names at the social network is meant.
    int GetEnvironmentFacebookAppIndex() const;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(BuildConfig::OrvelClient, (), (id, secret))
BOOST_DESCRIBE_STRUCT(BuildConfig, (),
    (buildVersion, bundleIdentifier, gitCommit, buildTimestamp, orvelDistributionChannel, provider, environment, cheatsEnabled, autoRunOddrik,
        playerFileKey, playerFileSalt, gameServers, gameServerPrivate, orvelServer, orvelClients, googlePlayStoreURL, amazonStoreURL, supportURL,
        newestBuildURL))

}
