#pragma once
#include "engine/scene/Service.h"
#include "services/store/IStore.h"

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class CloudFolder;
class NetworkManager;
class ShopManager;

// Sells for play money what the game server of a folder then has ready for the player.
class CloudStore : public engine::Service, public IStore {
public:
    CloudStore(engine::Runtime& runtime, CloudFolder& cloud, Catalog catalog);
    void Inject(engine::Container& services);

    const Catalog& GetCatalog() const override { return m_catalog; }
    bool IsPlayMoney() const override { return true; }
    void Purchase(const std::string& productId, engine::Callback<> onGranted, engine::Callback<> onFailed) override;

private:
    CloudFolder& m_cloud;
    Catalog m_catalog;
    ShopManager* m_shopManager = nullptr;
    NetworkManager* m_networkManager = nullptr;
};

}
