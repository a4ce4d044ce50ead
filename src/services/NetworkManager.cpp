#include "services/NetworkManager.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/signals/GameSignals.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/player/GameProgress.h"

namespace zarn {

NetworkManager::NetworkManager(engine::Runtime& runtime)
    : m_runtime(runtime)
{
}

void NetworkManager::Inject(engine::Container& services)
{
    m_requestHandler = &services.Get<ServerRequestHandler>();
    m_connection.emplace(
        m_runtime, *m_requestHandler, services.Get<ZarnInventory>(), services.Get<GameProgress>(), services.Get<RemoteAppConfig>());
}

void NetworkManager::Initialise()
{
    m_connection->Logout();
    m_userChanged = m_runtime.GetSignals().Get<GameSignals::UserChanged>().Listen([this] { m_connection->Logout(); });
}

bool NetworkManager::IsOnline() const { return m_requestHandler->IsOnline(); }

void NetworkManager::NewUserReLogin()
{
    m_connection->Logout();
    m_connection->Login();
}

}
