#pragma once
#include "foundation/definitions/ItemType.h"
#include "meta/offers/OfferMessageHandler.h"
#include "screens/shop/PurchaseCover.h"
#include "ui/popups/Popup.h"

namespace engine {
class Button;
class Clock;
class Templates;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class IStore;
class NetworkManager;
class ProductPicture;
class ReceivableItemElement;
class SpecialOfferBackground;
class SpecialOffersNavigation;
class TargetedOfferFactory;
class ValueToText;
class ZarnInventory;
struct BundleItem;
struct ShopProduct;
struct TargetedOfferInfo;

// Sells a targeted offer: what is in it, for how long, and for how much.
class PopupSpecialOffer : public PopupWith<SpecialOfferScreen> {
public:
    // A new screen of the kind that the offer needs.
    static PopupSpecialOffer& GetPopup(PopupManager& popupManager, const TargetedOffer& offer);

    // An offer whose product the shop does not know is not shown.
    void Open() override;
    void Open(Properties properties);
    void OnBackButtonPress() override;
    void DebugOpen() override;

    const std::shared_ptr<TargetedOffer>& GetCurrentOffer() const { return m_props.offer; }
    // Not while it comes or goes, or while a purchase runs.
    bool IsResponsive() const { return IsOpened() && !m_cover.IsShown(); }

protected:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Its cover goes with it.
    void OnDisabled() override { m_cover.Hide(); }

    // What the offer is about; the rest of the product comes on top.
    virtual ItemType GetMainItem() const { return ItemType::HardCurrency; }
    virtual void ShowOtherItems(const std::vector<BundleItem>& items);
    virtual void OnBeginPurchase();
    virtual void PurchaseSuccessful(const ShopProduct& product);
    virtual void PurchaseFailed();
    void OpenExample(TargetedOfferInfo info);

    AnalyticsEvents* m_analytics = nullptr;
    ZarnInventory* m_inventory = nullptr;
    NetworkManager* m_networkManager = nullptr;
    engine::Templates* m_templates = nullptr;
    // As the offer sold it when the screen opened.
    std::shared_ptr<const ShopProduct> m_product;
    PurchaseCover m_cover;

private:
    void ShowTag() const;
    void ShowPrice() const;
    engine::Routine CoCountDown();
    void LetGemsFly(int gems);

    engine::Ref<ValueToText> m_mainAmount;
    engine::Ref<SpecialOfferBackground> m_background;
    engine::OptionalRef<ProductPicture> m_picture;
    engine::Ref<engine::SceneObject> m_itemsRoot;
    std::vector<engine::Ref<ReceivableItemElement>> m_items;
    engine::Ref<engine::Text> m_newPrice;
    engine::Ref<engine::SceneObject> m_referencePrice;
    engine::Ref<engine::Text> m_undiscountedPrice;
    engine::Ref<engine::Text> m_valueTag;
    engine::Ref<engine::Text> m_discount;
    engine::Ref<engine::SceneObject> m_offerBadge;
    engine::Ref<engine::Text> m_countdown;
    engine::Ref<engine::Button> m_purchaseButton;
    engine::TemplateName m_flyingGems;
    engine::Ref<SpecialOffersNavigation> m_navigation;
    BOOST_DESCRIBE_CLASS(PopupSpecialOffer, (Popup), (), (),
        (m_mainAmount, m_background, m_picture, m_itemsRoot, m_items, m_newPrice, m_referencePrice, m_undiscountedPrice, m_valueTag, m_discount,
            m_offerBadge, m_countdown, m_purchaseButton, m_flyingGems, m_navigation, OnBeginPurchase))

    const engine::Clock* m_clock = nullptr;
    TargetedOfferFactory* m_offerFactory = nullptr;
    const IStore* m_store = nullptr;
    // When the purchase began.
    int m_gemsBefore = 0;
};

}
