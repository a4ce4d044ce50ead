/*
 * Declares the shelf item as a component whose views come from the described fields, while the
 * product and the callback come from Setup. Until Setup has run there is nothing to show or to
 * sell, so it has to come before the first tap.
 */
#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "meta/shop/ShopConfig.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class ILocalization;
class ProductPicture;
class ReceivableItemElement;

// A product on the shop's shelves, with what is in it and its price. A tap anywhere on it begins the purchase.
class ShopItem : public engine::Component {
public:
    using BeginPurchase = engine::Callback<const ShopConfig::Product&>;

    void Setup(ShopConfig::Product product, const std::string& price, BeginPurchase onTapped);

private:
    void Inject(engine::Container& container) override;
    void OnTapped() { m_onTapped(m_product); }
    void ShowBundleItems() const;
    void ShowTitle() const;
    void ShowBadge() const;

    engine::Ref<ProductPicture> m_picture;
    engine::Ref<engine::Image> m_background;
    // The product's background number is an index into this list, so a change of order changes the
    // look of products.
    std::vector<engine::ImageName> m_backgrounds;
    engine::ImageName m_goldenBackground;
    // Small shelves have no title.
    engine::OptionalRef<engine::Text> m_title;
    engine::OptionalRef<engine::Text> m_goldenTitle;
    engine::Ref<engine::SceneObject> m_badge;
    engine::Ref<engine::Text> m_badgeText;
    std::vector<engine::Ref<ReceivableItemElement>> m_bundleItems;
    engine::Ref<engine::Text> m_price;
    // Text and picture fields are listed here, and OnTapped too, which nothing in the class calls
    // itself.
    BOOST_DESCRIBE_CLASS(ShopItem, (Component), (), (),
        (m_picture, m_background, m_backgrounds, m_goldenBackground, m_title, m_goldenTitle, m_badge, m_badgeText, m_bundleItems, m_price, OnTapped))

    const ILocalization* m_localization = nullptr;
    ShopConfig::Product m_product;
    BeginPurchase m_onTapped;
};

}
