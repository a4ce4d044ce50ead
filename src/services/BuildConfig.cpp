/*
 * Reads the build's settings from a file or falls back to defaults, lets the caller overrule the
 * cheats, and logs a summary. The getters then choose values by the environment's name.
 */
#include "services/BuildConfig.h"
#include "engine/core/RecordCode.h"
#include <filesystem>

template struct engine::Record<zarn::BuildConfig>;

namespace zarn {

namespace {

constexpr const char* PROGRAM_VERSION = "1.0.0";

}

BuildConfig BuildConfig::Load(const std::string& file, std::optional<bool> hasCheats)
{
    const bool isThere = std::filesystem::exists(file);
    BuildConfig config = isThere ? engine::Record<BuildConfig>::ReadFile(file) : BuildConfig{.buildVersion = PROGRAM_VERSION};
    // An explicit true or false from the caller beats the file; without one, the value read or the
    // default stays.
    config.cheatsEnabled = hasCheats.value_or(config.cheatsEnabled);
    engine::LogInfo(isThere ? "[BuildConfig] Loaded\n" + config.ToString() : "[BuildConfig] No configuration file found");
    return config;
}

BuildConfig::OrvelClient BuildConfig::GetOrvelClient() const
{
    const bool isForPlayers = environment == "prod" || environment == "stage";
    // Any name but "prod" and "stage" looks up "dev": "qa" gets the entry for "dev". Without an
    // entry the client's fields are empty.
    const auto client = orvelClients.find(isForPlayers ? environment : "dev");
    return client == orvelClients.end() ? OrvelClient() : client->second;
}

int BuildConfig::GetEnvironmentFacebookAppIndex() const { return environment == "dev" ? 1 : environment == "stage" ? 2 : 0; }

// Load writes this text to the log, so the keys, the salt and the clients' secrets are left out of
// it.
std::string BuildConfig::ToString() const
{
    const auto say = [](bool flag) { return flag ? "True" : "False"; };
    std::string text;
    for (const auto& [name, value] :
        {std::pair<const char*, std::string>("cheats", say(cheatsEnabled)), {"version", buildVersion}, {"commit", gitCommit},
            {"environment", environment}, {"provider", provider}, {"bundleIdentifier", bundleIdentifier}, {"automated", say(autoRunOddrik)}})
        text += std::string(name) + ": " + value + "\n";
    return text;
}

}
