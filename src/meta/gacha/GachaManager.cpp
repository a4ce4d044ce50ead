#include "meta/gacha/GachaManager.h"
#include "engine/core/Runtime.h"
#include "foundation/signals/GameSignals.h"
#include "services/config/RemoteAppConfig.h"

namespace zarn {

GachaManager::GachaManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped)
    : m_runtime(runtime)
    , m_gachaConfig(shipped.gachaConfig)
{
}

void GachaManager::Initialise()
{
    m_loaded = m_runtime.GetSignals().Get<GameSignals::RemoteConfigsLoaded>().Listen([this](const RemoteAppConfig& config) { LoadConfig(config); });
}

void GachaManager::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    if (!remoteAppConfig.GetGachaConfigInstance().HasConfigData())
        return;
    engine::LogInfo("Updating GachaConfig");
    m_gachaConfig = remoteAppConfig.GetGachaConfigInstance();
}

}
