#pragma once
#include "meta/shop/ShopConfig.h"
#include "ui/popups/Popup.h"

namespace engine {
class Templates;
}

namespace zarn {

class CardOfferConfig;
class ProductPicture;
class ReceivableItemElement;
class ShopManager;

// Shows the player all that was in a product just bought. It only shows: everything has been handed over by then.
class PopupPurchaseSuccess : public PopupWith<ShopProduct> {
public:
    // Shows the party.
    void DebugOpen() override;

private:
    // The place of one kind of item.
    struct FixedElement {
        ItemType type = ItemType::Unknown;
        std::string id;
        engine::Ref<ReceivableItemElement> element;
        BOOST_DESCRIBE_CLASS(FixedElement, (), (type, id, element), (), ())
    };

    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void ShowCharacterTokens(const BundleItem& item);

    engine::Ref<ProductPicture> m_picture;
    engine::Ref<engine::SceneObject> m_itemsContainer;
    std::vector<FixedElement> m_fixedElements;
    engine::TemplateName m_characterTokens;
    BOOST_DESCRIBE_CLASS(PopupPurchaseSuccess, (Popup), (), (), (m_picture, m_itemsContainer, m_fixedElements, m_characterTokens))

    const CardOfferConfig* m_cardOffers = nullptr;
    const ShopManager* m_shopManager = nullptr;
    engine::Templates* m_templates = nullptr;
};

}
