#pragma once
#include "engine/scene/Service.h"
#include "meta/shop/ShopConfig.h"

namespace engine {
class Runtime;
}

namespace zarn {

class RemoteAppConfig;
struct RemoteAppConfigData;

// Holds the catalog of the shop that is in force.
class ShopManager : public engine::Service {
public:
    ShopManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Initialize();

    const ShopConfig& GetConfig() const { return m_shopConfig; }
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

private:
    ShopConfig m_shopConfig;
};

}
