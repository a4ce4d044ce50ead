/*
 * Fills the shop with the products that the store's catalog knows and takes a purchase from the
 * tap to its end. BeginPurchase puts up the cover and asks the store, OnPurchaseSuccess has the
 * server claim the bundles, and the success popup leads to Leave. The cover keeps a second
 * purchase from starting meanwhile. m_hasPurchased remembers the success until OnExitClosing,
 * which then tells whoever opened the shop.
 */
#include "screens/shop/PopupShop.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/shop/ShopManager.h"
#include "screens/shop/PopupPurchaseSuccess.h"
#include "screens/shop/ShopItem.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/store/IStore.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ScrollList.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupShop> TYPE;

void PopupShop::OfferToBuyGemsIfNecessary(const ZarnInventory& inventory, PopupManager& popupManager, int requiredGemAmount, std::string_view origin,
    const Callback<>& onSuccess, const Callback<>& onSuccessNoPurchaseNeeded)
{
    if (inventory.HasEnoughCurrency(CurrencyType::HardCurrency, requiredGemAmount))
        return onSuccessNoPurchaseNeeded();
    // A purchase alone is not enough, so the balance is checked again. With 20 gems and 100
    // needed, a pack of 50 makes 70, and onSuccess does not run. The inventory is held by
    // reference and has to outlive the shop's visit.
    const auto continueIfRich = [&inventory, requiredGemAmount, onSuccess] {
        if (inventory.HasEnoughCurrency(CurrencyType::HardCurrency, requiredGemAmount))
            onSuccess();
    };
    popupManager.GetPopup<PopupShop>().Open({
        .properties = {.showCloseButton = true},
        .showPlayerGemsAndCoins = true,
        .originScreen = std::string(origin),
        .onDidPurchase = {popupManager, continueIfRich},
    });
}

void PopupShop::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_networkManager, m_shopManager, m_store, m_templates);
}

void PopupShop::Open()
{
    Popup::SetProperties(m_props.properties);
    // Over another screen it leads nowhere else.
    m_statusBar->interactive = !m_props.properties.showCloseButton;
    Popup::Open();
    m_analytics->IapShopOpen(m_props.originScreen);
}

void PopupShop::UpdateView()
{
    // A purchase from an earlier showing must not count for this one.
    m_hasPurchased = false;
    const ShopConfig& config = m_shopManager->GetConfig();
    if (!config.GetHasHiddenProducts())
        return ShowAllProducts();
    Populate(config.GetVisibleProducts());
    // SetRow chooses what the next AddRow makes, so it comes first. The button stands below the
    // visible products, and a tap on it builds the list anew with all products.
    m_items->SetRow(m_moreButton);
    Listen(m_items->AddRow().GetInChildren<Button>()->GetClicked(), [this] { ShowAllProducts(); });
}

void PopupShop::ShowAllProducts() { Populate(m_shopManager->GetConfig().GetShopProducts()); }

void PopupShop::Populate(const std::vector<ShopConfig::Product>& products)
{
    LogInfo("Building products");
    m_items->Clear();
    // The old shelves have just been cleared away. A remembered one would otherwise receive the
    // first small product.
    m_halfFullShelf = {};
    for (const ShopConfig::Product& product : products) {
        const IStore::Item* item = m_store->FindItem(product->productId);
        // A product with several items in its bundle gets a large place, one with a single item a
        // small one. What the catalog lacks is left out, as there is no price to show.
        if (item)
            AddItem(product->bundleItems.size() > 1).Setup(product, item->price, {*this, [this](const auto& tapped) { BeginPurchase(tapped); }});
        else
            LogWarning("Could not find item in Orvel catalog: " + product->productId);
    }
}

// Small, small, large, small gives three rows: a shelf for the first two, a row for the large one
// and a new shelf for the last. A large item also ends a half full shelf, so that later products
// do not move up above it.
ShopItem& PopupShop::AddItem(bool isLarge)
{
    if (isLarge) {
        m_halfFullShelf = {};
        m_items->SetRow(m_largeItem);
        return m_items->AddRow<ShopItem>();
    }
    // The shelf is handed out and forgotten in one step, so the third small product starts a new
    // one.
    if (m_halfFullShelf)
        return m_templates->Create<ShopItem>(m_smallItem, *std::exchange(m_halfFullShelf, {}));
    m_items->SetRow(m_smallShelf);
    m_halfFullShelf = &m_items->AddRow();
    return m_templates->Create<ShopItem>(m_smallItem, *m_halfFullShelf);
}

void PopupShop::OnAddedToHierarchy()
{
    if (m_store->GetCatalog().empty())
        TellThatStoreIsAway();
    PlaySound("sfx/ui/ui_openshop");
}

void PopupShop::TellThatStoreIsAway()
{
    m_popupManager->GetPopup<PopupGenericMessage>().Open({.title = m_localization->GetString("popup.connectionerror.title"),
        .message = m_localization->GetString("popup.connectionerror.message"),
        .onClosed = {*this, [this] { Leave(); }}});
}

void PopupShop::Leave()
{
    MapMenuBar& menuBar = m_popupManager->GetMapMenuBar();
    // Without a close button the shop is a tab, and the menu bar takes the player back, provided
    // that it is active. In all other cases the popup closes by itself.
    if (!m_props.properties.showCloseButton && menuBar.GetObject().IsActive())
        menuBar.ClosePopupAndOpenMapMenu();
    else
        Close();
}

void PopupShop::OnBackButtonPress()
{
    // During a purchase the button does nothing, so the popup is still there for the answer.
    if (IsResponsive())
        Popup::OnBackButtonPress();
}

void PopupShop::BeginPurchase(const ShopConfig::Product& product)
{
    // Taps that come before the popup is open, or while a purchase runs, are dropped.
    if (!IsOpened() || !IsResponsive())
        return;
    m_cover.Show(*m_popupManager);
    m_store->Purchase(product->productId, {*this, [this, product] { OnPurchaseSuccess(*product); }},
        {*this, [this] { m_cover.HideAfterFailure(*m_popupManager, *m_localization); }});
}

void PopupShop::OnPurchaseSuccess(const ShopProduct& product)
{
    // Waits for the claim, and therefore holds its own copy of the product.
    const auto show = [this, product] {
        m_analytics->ItemGainsFromShopProduct(product);
        m_hasPurchased = true;
        m_cover.Hide();
        auto& success = m_popupManager->GetPopup<PopupPurchaseSuccess>();
        success.Open(product);
        // Whoever waits for the shop goes on when the player has seen everything.
        success.SubscribeOnExitClosing({*this, [this] { Leave(); }});
    };
    m_networkManager->GetConnection().ClaimAllBundles({*this, show});
}

void PopupShop::OnExitClosing()
{
    Popup::OnExitClosing();
    // This runs even if the player bought too little. Whether it was enough is for the callback to
    // find out, as in OfferToBuyGemsIfNecessary.
    if (m_hasPurchased)
        m_props.onDidPurchase();
}

}
