/*
 * Carries out a purchase without payment: it grants the product's items on the local game server,
 * then has the connection send its queue, whose answer delivers them. Inject must come before the
 * first purchase, as both managers are null until then.
 */
#include "tools/cloud/CloudStore.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/StringUtils.h"
#include "meta/shop/ShopManager.h"
#include "services/NetworkManager.h"
#include "tools/cloud/CloudFolder.h"

namespace zarn {

CloudStore::CloudStore(engine::Runtime& runtime, CloudFolder& cloud, Catalog catalog)
    : Service(runtime)
    , m_cloud(cloud)
    , m_catalog(std::move(catalog))
{
}

void CloudStore::Inject(engine::Container& services) { services.Get(m_shopManager, m_networkManager); }

void CloudStore::Purchase(const std::string& productId, engine::Callback<> onGranted, engine::Callback<> onFailed)
{
    // An id missing from the catalog gives no product, which is reported as a failure below.
    const ShopConfig::Product product = FindItem(productId) ? m_shopManager->GetConfig().FindProduct(productId) : nullptr;
    // Success and failure are both reported from this delayed step, never directly by Purchase.
    // The connection is checked here as well.
    GetRuntime().GetTweens().AfterReal(*this, 0, [this, product, onGranted = std::move(onGranted), onFailed = std::move(onFailed)] {
        if (!product || !m_networkManager->IsOnline())
            return onFailed();
        // Must come before the queue is sent, or the answer could not contain the bundle.
        m_cloud.Grant({.id = StringUtils::MakeGuid(), .source = ItemBundleSource::IAP, .items = product->bundleItems});
        // Its answer brings the bundle.
        m_networkManager->GetConnection().SendOperationQueueToServer(onGranted);
    });
}

}
