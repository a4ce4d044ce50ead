#pragma once
#include "engine/core/Signal.h"
#include "meta/shop/ShopConfig.h"

namespace engine {
class Runtime;
}

namespace zarn {

class RemoteAppConfig;
struct RemoteAppConfigData;

// Holds the catalog of the shop that is in force.
class ShopManager {
public:
    ShopManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Initialize();

    const ShopConfig& GetConfig() const { return m_shopConfig; }
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

private:
    engine::Runtime& m_runtime;
    ShopConfig m_shopConfig;
    engine::Connection m_loaded;
};

}
