/*
 * Shows a targeted offer with its contents, price and remaining time, and sells it. Open looks up
 * the product first and gives up without one, so the later steps can count on m_product. After a
 * purchase the server claims the bundles, then LetGemsFly counts the gems into the status bar and
 * closes the popup. GetPopup picks a derived popup for character tokens, which replaces some of
 * these steps through virtual methods.
 */
#include "screens/shop/PopupSpecialOffer.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferFactory.h"
#include "meta/shop/ShopConfig.h"
#include "screens/shop/PopupCharacterOffer.h"
#include "screens/shop/ProductPicture.h"
#include "screens/shop/SpecialOfferBackground.h"
#include "screens/shop/SpecialOffersNavigation.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/store/IStore.h"
#include "ui/effects/FlyingGems.h"
#include "ui/popups/PopupManager.h"
#include "ui/scene/CountdownTextUpdater.h"
#include "ui/widgets/ReceivableItemElement.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupSpecialOffer> TYPE;

PopupSpecialOffer& PopupSpecialOffer::GetPopup(PopupManager& popupManager, const TargetedOffer& offer)
{
    if (offer.GetInfo().offerType == OfferType::CharacterToken)
        return popupManager.GetPopup<PopupCharacterOffer>();
    return popupManager.GetPopup<PopupSpecialOffer>();
}

void PopupSpecialOffer::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_inventory, m_networkManager, m_templates, m_store, m_offerFactory);
    m_clock = &container.Get<Runtime>().GetClock();
}

void PopupSpecialOffer::Open(Properties properties)
{
    SetProperties(std::move(properties));
    Open();
    // Without a product, Open has just destroyed the popup, so only offers that are really shown
    // are reported.
    if (m_product)
        m_analytics->SpecialOfferShopOpen(m_props.originScreen, m_props.offer->GetOfferID());
}

void PopupSpecialOffer::Open()
{
    m_product = m_props.offer->GetShopProduct();
    if (m_product)
        return Popup::Open();
    LogError("Offer " + m_props.offer->GetIapID() + " could not be found, cannot show purchase popup");
    // Popup::Open has not run, so the object is removed directly instead of being closed.
    GetObject().Destroy();
}

void PopupSpecialOffer::UpdateView()
{
    const std::vector<BundleItem>& items = m_product->bundleItems;
    const auto main = std::ranges::find(items, GetMainItem(), &BundleItem::type);
    // For 500 gems and 200 coins with gems as the main item, 500 stands here and the coins go to
    // ShowOtherItems. A missing main item shows 0. If there were two of the main type, only the
    // first would count, and the second would not appear among the others.
    m_mainAmount->SetValue(main == items.end() ? 0 : main->amount);
    std::vector<BundleItem> others;
    std::ranges::copy_if(items, std::back_inserter(others), [this](const BundleItem& item) { return item.type != GetMainItem(); });
    ShowOtherItems(others);
    m_background->Show(m_props.offer->GetBackgroundID());
    if (m_picture)
        m_picture->Show(*m_product);
    ShowTag();
    ShowPrice();
    BeginRoutine(CoCountDown());
    m_navigation->Init(*this);
}

void PopupSpecialOffer::ShowOtherItems(const std::vector<BundleItem>& items)
{
    m_itemsRoot->SetActive(!items.empty());
    ReceivableItemElement::ShowItems(m_items, items);
}

void PopupSpecialOffer::ShowTag() const
{
    // The tag takes precedence over the discount. With both, only the tag is active; with a
    // discount alone, the discount is; with neither, the badge is hidden.
    const std::string& valueTag = m_props.offer->GetValueTag();
    const std::string discount = m_props.offer->GetDiscountPercentage();
    m_valueTag->SetText(valueTag);
    m_valueTag->GetObject().SetActive(!valueTag.empty());
    m_discount->SetText(discount);
    m_discount->GetObject().SetActive(valueTag.empty());
    m_offerBadge->SetActive(!valueTag.empty() || !discount.empty());
}

void PopupSpecialOffer::ShowPrice() const
{
    const auto getPrice = [this](const std::string& productId) {
        // A product that the store does not know gives an empty text.
        const IStore::Item* item = m_store->FindItem(productId);
        return item ? item->price : std::string();
    };
    const std::string& reference = m_props.offer->GetReferenceIapID();
    m_newPrice->SetText(getPrice(m_props.offer->GetIapID()));
    m_undiscountedPrice->SetText(getPrice(reference));
    m_referencePrice->SetActive(!reference.empty());
}

Routine PopupSpecialOffer::CoCountDown()
{
    // The offer is captured on its own, so the countdown stays with it even if m_props changes.
    Routine countdown = TimeUtils::CountdownTextUpdater([offer = m_props.offer] { return offer->GetTimeLeft(); }, m_countdown, *m_localization);
    co_await countdown;
    // Reached when the countdown has ended. The popup stays open, but its button no longer takes a
    // purchase.
    m_purchaseButton->SetInteractable(false);
}

void PopupSpecialOffer::OnBackButtonPress()
{
    // The popup has to stay while a purchase runs, as its callbacks still work on it.
    if (!m_cover.IsShown())
        Popup::OnBackButtonPress();
}

void PopupSpecialOffer::OnBeginPurchase()
{
    // The cover makes the popup unresponsive, so a second tap cannot start another purchase.
    if (!IsResponsive())
        return;
    m_cover.Show(*m_popupManager);
    // Noted before the purchase, because LetGemsFly works out from it how many gems have arrived.
    m_gemsBefore = m_inventory->GetHardCurrency();
    m_props.offer->Purchase({*this, [this](const ShopProduct& product) { PurchaseSuccessful(product); }}, {*this, [this] { PurchaseFailed(); }});
}

void PopupSpecialOffer::PurchaseFailed() { m_cover.HideAfterFailure(*m_popupManager, *m_localization); }

void PopupSpecialOffer::PurchaseSuccessful(const ShopProduct& product)
{
    // Only the number of gems is needed later, so it is taken now and the product is not kept.
    const auto show = [this, gems = product.GetTotalAmount(ItemType::HardCurrency)] {
        m_cover.Hide();
        // By then all counters have heard of the purchase, and this one can count it again.
        After(0, [this, gems] { LetGemsFly(gems); });
    };
    m_networkManager->GetConnection().ClaimAllBundles({*this, show});
}

// With 40 gems before and 60 bought, 100 are owned now. The counter goes back to 40, and 25 gems
// fly and bring 60 / 25 = 2 each. That makes 90, and the end sets it to the full 100.
void PopupSpecialOffer::LetGemsFly(int gems)
{
    constexpr int MOST_GEMS = 25;
    const int shown = std::min(gems, MOST_GEMS);
    const int after = m_inventory->GetHardCurrency();
    m_popupManager->ShowStatusBarForPopup(*this, {.buttons = StatusBar::Buttons::Gems, .interactive = false, .onTop = true});
    const StatusBar::Counter& counter = m_popupManager->GetStatusBar().GetCounter(ItemType::HardCurrency);
    // The upper limit keeps gems from other bundles out of the count: from 40 to 130 with 60
    // bought, 60 are counted and the number starts at 70. If nothing has arrived yet, 0 are
    // counted and the gems fly without changing the number.
    const Ref<ValueToText> number = counter.number;
    // They are the player's already, but are counted as they arrive. After a lost answer they come later, and so does their number.
    const int counted = std::clamp(after - m_gemsBefore, 0, gems);
    number->SetValue(after - counted);
    // Input stays locked during the flight, and onClosed releases it before the popup closes.
    const auto lock = GetInputLock();
    // An offer without gems makes shown 0, and the maximum with 1 keeps the division valid.
    m_templates->Create<FlyingGems>(m_flyingGems, GetObject())
        .Open({
            .gemsToSpawn = shown,
            .incrementPerGem = counted / std::max(1, shown),
            .source = GetObject().Get<Element>()->GetWorldCenter(),
            .target = counter.place->GetWorldCenter(),
            .onClosed = {*this,
                [this, number, after, lock] {
                    // Makes up for what the whole-number division has left out.
                    number->SetValue(after);
                    ReleaseInputLock(lock);
                    Dispatch<GameSignals::InventorySync>();
                    Close();
                }},
            .onGemReachedTarget = {*this, [number](int worth) { number->SetValue(number->GetValue() + worth); }},
        });
}

void PopupSpecialOffer::DebugOpen()
{
    OpenExample({.offerType = OfferType::HardCurrency, .iapID = "offer_party_040", .backgroundId = "tree-village-day"});
}

// Takes the info by value, since it fills in the id, trigger and duration that every example
// shares.
void PopupSpecialOffer::OpenExample(TargetedOfferInfo info)
{
    info.offerID = "example";
    // It must not begin by itself, and then stay among the player's offers.
    info.triggerType = OfferTriggerType::CompleteLevelFirstTime;
    info.duration = 200'000;
    const std::shared_ptr<TargetedOffer> offer = m_offerFactory->Create(std::move(info));
    offer->SetActive(true);
    // A start one second in the past means that the offer has already begun when the popup asks
    // for the time left.
    offer->SetOfferStart(m_clock->GetUtc() - std::chrono::seconds(1));
    Open({.offer = offer, .originScreen = "debug"});
}

}
