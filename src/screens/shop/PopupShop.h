#pragma once
#include "meta/shop/ShopConfig.h"
#include "screens/shop/PurchaseCover.h"
#include "ui/MenuScreens.h"

namespace engine {
class Templates;
}

namespace zarn {

class AnalyticsEvents;
class IStore;
class NetworkManager;
class ScrollList;
class ShopItem;
class ShopManager;
class ZarnInventory;

// The market stall: all that can be bought with money, above all gems. It is a tab of the map, or stands over everything else with a close
// button.
class PopupShop : public PopupWith<ShopScreen> {
public:
    // For everybody who sells something for gems. With enough of them, onSuccessNoPurchaseNeeded runs at once. Otherwise the shop opens,
    // and onSuccess runs when it has closed, if the player has bought enough. Whoever asks takes the gems away.
    static void OfferToBuyGemsIfNecessary(const ZarnInventory& inventory, PopupManager& popupManager, int requiredGemAmount, std::string_view origin,
        const engine::Callback<>& onSuccess, const engine::Callback<>& onSuccessNoPurchaseNeeded);

    using PopupWith::Open;
    void Open() override;
    void OnBackButtonPress() override;

    // Not while a purchase runs.
    bool IsResponsive() const { return !m_cover.IsShown(); }

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Its cover goes with it.
    void OnDisabled() override { m_cover.Hide(); }
    void OnAddedToHierarchy() override;
    void OnExitClosing() override;

    void ShowAllProducts();
    void Populate(const std::vector<ShopConfig::Product>& products);
    ShopItem& AddItem(bool isLarge);
    void TellThatStoreIsAway();
    // From the map's tab back to the map.
    void Leave();

    void BeginPurchase(const ShopConfig::Product& product);
    void OnPurchaseSuccess(const ShopProduct& product);

    engine::Ref<ScrollList> m_items;
    engine::TemplateName m_largeItem;
    engine::TemplateName m_smallItem;
    engine::TemplateName m_smallShelf;
    engine::TemplateName m_moreButton;
    BOOST_DESCRIBE_CLASS(PopupShop, (Popup), (), (), (m_items, m_largeItem, m_smallItem, m_smallShelf, m_moreButton))

    AnalyticsEvents* m_analytics = nullptr;
    NetworkManager* m_networkManager = nullptr;
    const ShopManager* m_shopManager = nullptr;
    IStore* m_store = nullptr;
    engine::Templates* m_templates = nullptr;
    PurchaseCover m_cover;
    // Small products stand in pairs. None while there is no room beside the last one.
    engine::Ref<engine::SceneObject> m_halfFullShelf;
    bool m_hasPurchased = false;
};

}
