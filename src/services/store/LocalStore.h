#pragma once
#include "engine/scene/Service.h"
#include "services/store/IStore.h"

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class ShopManager;
class ZarnInventory;
struct ShopProduct;

// Stands in for a store where there is no payment service: everything is to be had, nothing is charged, and the screens say so beside its
// prices. It takes the game server's place too: no server knows the bundles that it makes, so their items are booked as gifts.
class LocalStore : public engine::Service, public IStore {
public:
    LocalStore(engine::Runtime& runtime, Catalog catalog);
    void Inject(engine::Container& services);

    const Catalog& GetCatalog() const override { return m_catalog; }
    bool IsPlayMoney() const override { return true; }
    void Purchase(const std::string& productId, engine::Callback<> onGranted, engine::Callback<> onFailed) override;

private:
    void Grant(const ShopProduct& product);

    Catalog m_catalog;
    ShopManager* m_shopManager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    int m_grantedCount = 0;
};

}
