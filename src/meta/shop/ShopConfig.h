#pragma once
#include "meta/offers/BundleItem.h"
#include "services/config/OrvelConfig.h"
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// Something that the player can buy with money.
struct ShopProduct {
    // By which the store knows it.
    std::string productId = {};
    std::string name = {};
    // Which of the pictures lies behind it.
    int background = 0;
    bool goldenFrame = false;
    // The number of the text on its badge; 0 for none.
    int badge = 0;
    std::vector<BundleItem> bundleItems = {};
    // Sold only as a targeted offer.
    bool offer = false;

    int GetTotalAmount(ItemType itemType) const;
};
BOOST_DESCRIBE_STRUCT(ShopProduct, (), (productId, name, background, goldenFrame, badge, bundleItems, offer))

struct ShopConfigData {
    std::vector<ShopProduct> products = {};
    // The products that the shop shows first. Without any, it shows all that are no offers.
    std::vector<std::string> visible = {};
};
BOOST_DESCRIBE_STRUCT(ShopConfigData, (), (products, visible))

// All that can be bought with money, in the order in which the shop shows it.
class ShopConfig : public ConfigSection<ShopConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Shop Config"; }
    std::string_view GetConfigName() const override { return "ShopConfig"; }

    // Products stay as they are, even when a new configuration comes.
    using Product = std::shared_ptr<const ShopProduct>;
    std::vector<Product> GetAllProducts() const;
    // Without the offers.
    std::vector<Product> GetShopProducts() const;
    // Whether the shop shows only some at first.
    bool GetHasHiddenProducts() const { return !GetData().visible.empty(); }
    // Those that it shows first; all when there is no such choice.
    std::vector<Product> GetVisibleProducts() const;
    // None when there is no such product.
    Product FindProduct(std::string_view productId) const;

private:
    template <class Predicate> std::vector<Product> Select(Predicate isWanted) const;
};

}
