/*
 * Answers queries about the shop catalog by filtering its products in their configured order. The
 * public getters run through Select and differ in the predicate they pass.
 */
#include "meta/shop/ShopConfig.h"
#include <algorithm>

namespace zarn {

int ShopProduct::GetTotalAmount(ItemType itemType) const
{
    int total = 0;
    for (const BundleItem& item : bundleItems)
        if (item.type == itemType)
            total += item.amount;
    return total;
}

template <class Predicate> std::vector<ShopConfig::Product> ShopConfig::Select(Predicate isWanted) const
{
    std::vector<Product> products;
    // Each result points at a product inside the configuration and shares ownership of that whole
    // configuration. Nothing is copied, and a product that is still held keeps its configuration
    // alive after a newer one has replaced it.
    for (const ShopProduct& product : GetData().products)
        if (isWanted(product))
            products.emplace_back(GetConfigData(), &product);
    return products;
}

std::vector<ShopConfig::Product> ShopConfig::GetAllProducts() const
{
    return Select([](const ShopProduct&) { return true; });
}

std::vector<ShopConfig::Product> ShopConfig::GetShopProducts() const
{
    return Select([](const ShopProduct& product) { return !product.offer; });
}

std::vector<ShopConfig::Product> ShopConfig::GetVisibleProducts() const
{
    if (!GetHasHiddenProducts())
        return GetAllProducts();
    // The result follows the order of products, not that of visible. An id in visible that no
    // product has simply yields nothing.
    return Select([this](const ShopProduct& product) { return std::ranges::count(GetData().visible, product.productId) > 0; });
}

ShopConfig::Product ShopConfig::FindProduct(std::string_view productId) const
{
    // If several products share an id, the first in the catalog wins.
    const std::vector<Product> found = Select([&](const ShopProduct& product) { return product.productId == productId; });
    return found.empty() ? nullptr : found.front();
}

}
