/*
 * Plays a purchase through without payment. Purchase looks the product up, then from a timer
 * either reports failure or lets Grant put a bundle among the unclaimed ones, reports success and
 * claims that bundle. Both steps derive the bundle's id from the same running count.
 */
#include "services/store/LocalStore.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/shop/ShopManager.h"

namespace zarn {

namespace {

std::string GetBundleId(int grantedCount) { return "local-" + std::to_string(grantedCount); }

}

LocalStore::LocalStore(engine::Runtime& runtime, Catalog catalog)
    : Service(runtime)
    , m_catalog(std::move(catalog))
{
}

void LocalStore::Inject(engine::Container& services)
{
    services.Get(m_shopManager, m_inventory);
}

void LocalStore::Purchase(const std::string& productId, engine::Callback<> onGranted, engine::Callback<> onFailed)
{
    // The catalog and the shop's config must both know the product; if either does not, the
    // purchase fails.
    const ShopConfig::Product product = FindItem(productId) ? m_shopManager->GetConfig().FindProduct(productId) : nullptr;
    GetRuntime().GetTweens().AfterReal(*this, 0, [this, product, onGranted = std::move(onGranted), onFailed = std::move(onFailed)] {
        if (!product)
            return onFailed();
        Grant(*product);
        onGranted();
        // Whoever has bought it may be gone by now, and no server would remind the player of it after the next start.
        m_inventory->Claim(GetBundleId(m_grantedCount));
    });
}

void LocalStore::Grant(const ShopProduct& product)
{
    // The inventory is handed a whole list, so bundles that still wait are copied in ahead of the
    // new one.
    std::vector<ItemBundle> bundles;
    for (const auto& [id, bundle] : m_inventory->GetUnclaimedBundles())
        bundles.push_back(bundle);
    // Counted up before use: the first grant makes local-1, and Purchase then claims local-1 from
    // the unchanged count.
    bundles.push_back({.id = GetBundleId(++m_grantedCount), .source = ItemBundleSource::IAP, .items = product.bundleItems, .isLocal = true});
    m_inventory->SetUnclaimedBundles(std::move(bundles));
}

}
