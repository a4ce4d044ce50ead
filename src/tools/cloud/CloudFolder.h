#pragma once
#include "tools/cloud/GameServer.h"
#include "tools/cloud/LocalCloud.h"

namespace zarn {

struct BuildConfig;

// Takes the backend's place with what stands in a folder, so that the online half of the game can be seen and tried:
//
//     calendar.json    the events, as the backend serves them; their times are seconds from the start of the game
//     rivals.json      who else takes part in them
//     player.json      what the game server knows of a new player
//     rules.json       a configuration with sections as in content/balance; if it is missing, only the quests of the game
//     assets           newer files than those of the game, such as strings.csv, or levels.zip with levels_manifest.json; may be missing
class CloudFolder {
public:
    // What the game server has written down stands with the player's files, and goes with them.
    CloudFolder(const std::string& folder, const std::string& contentFolder, const std::string& userFolder);

    // The game asks no other server than this one.
    void Connect(BuildConfig& build) const;
    LocalCloud& GetLibrary() { return m_cloud; }
    GameServer& GetServer() { return m_server; }
    // Has this ready for the player, who only has to claim it.
    void Grant(ItemBundle bundle) { m_server.Grant(std::move(bundle)); }

private:
    LocalCloud m_cloud;
    GameServer m_server;
};

}
