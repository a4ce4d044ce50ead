/*
 * Starts with the shipped shop catalog and, once Initialize has run, lets the RemoteConfigsLoaded
 * signal replace it through LoadConfig.
 */
#include "meta/shop/ShopManager.h"
#include "engine/core/Runtime.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"

namespace zarn {

ShopManager::ShopManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_shopConfig(shipped.shopConfig)
{
}

void ShopManager::Initialize()
{
    engine::LogInfo("Init ShopManager");
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
}

void ShopManager::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    // A remote configuration without shop data must not displace the catalog in force, so that one
    // stays.
    if (!remoteAppConfig.GetShopConfigInstance().HasConfigData())
        return;
    engine::LogInfo("Updating ShopConfig");
    m_shopConfig = remoteAppConfig.GetShopConfigInstance();
}

}
