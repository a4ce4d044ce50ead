#pragma once
#include "engine/core/Signal.h"
#include "services/gameserver/GameServerConnection.h"
#include <optional>

namespace engine {
class Container;
}

namespace zarn {

// Owns the connection to the game server, and tells whether there is one.
class NetworkManager {
public:
    explicit NetworkManager(engine::Runtime& runtime);
    void Inject(engine::Container& services);
    void Initialise();

    GameServerConnection& GetConnection() { return *m_connection; }
    ServerRequestHandler& GetRequestHandler() { return *m_requestHandler; }
    bool IsOnline() const;
    bool IsLoggedInAndOnline() const { return IsOnline() && m_connection->IsLoggedIn(); }
    // Another account continues with what is on this device: what was not sent yet goes to it.
    void NewUserReLogin();

private:
    engine::Runtime& m_runtime;
    ServerRequestHandler* m_requestHandler = nullptr;
    std::optional<GameServerConnection> m_connection;
    engine::Connection m_userChanged;
};

}
