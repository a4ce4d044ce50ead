#pragma once
#include "engine/core/Signal.h"
#include "tools/console/RemoteDebugging.h"
#include <string>
#include <vector>

namespace zarn {

// Lets a developer give commands to the running game:
//
//     ./play --console /tmp/zarn
//     nc -U /tmp/zarn
//
// It listens on a file, not on the network, and only the player's own account may open it.
class RemoteConsole {
public:
    // Throws std::runtime_error when nobody can listen there.
    RemoteConsole(engine::Stage& stage, std::string socketFile);
    RemoteConsole(const RemoteConsole&) = delete;
    RemoteConsole& operator=(const RemoteConsole&) = delete;
    ~RemoteConsole();

private:
    struct Client {
        int socket = -1;
        std::string received = {};
        std::string toSend = {};
    };

    // Once per frame; the game never waits for a slow console.
    void Tick();
    void Accept();
    // False when the client has gone.
    bool Serve(Client& client) const;

    const RemoteDebugging m_debugging;
    const std::string m_socketFile;
    int m_listener = -1;
    std::vector<Client> m_clients;
    engine::Connection m_ticking;
};

}
