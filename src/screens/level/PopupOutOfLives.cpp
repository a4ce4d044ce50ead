/*
 * Shows the time until the next life and sells a refill for gems. The text is renewed on each
 * update. A tap on refill closes at once if the lives are already full, and otherwise goes through
 * the shop's gem check, whose callback is Refill. A refill ends with onDidRefillLives, the back
 * button with onCancel.
 */
#include "screens/level/PopupOutOfLives.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/shop/PopupShop.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TextSprite.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupOutOfLives> TYPE;

void PopupOutOfLives::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_gameConfig, m_inventory);
}

void PopupOutOfLives::UpdateView()
{
    // The player may also come for more while some are left.
    m_title->SetText(m_localization->GetString(m_inventory->GetLivesItem().count > 0 ? "popup.morelives.title" : "popup.outoflives.title"));
    const std::string price = TextSprite::FormatPrice(ItemType::HardCurrency, m_gameConfig->GetLives().refillCost);
    m_refillButtonText->SetText(FormatText(m_localization->GetString("popup.outoflives.button"), price));
    ShowTimeLeft();
}

void PopupOutOfLives::ShowTimeLeft()
{
    using namespace std::chrono;
    // A time that has already run out counts as 0, and parts of a second are cut off: 65,900 ms
    // become 65 seconds and show as 01:05.
    const hh_mm_ss left(floor<seconds>(std::max(m_inventory->GetTimeTillLiveRefill(), milliseconds(0))));
    const std::string time = FormatText("{0:00}:{1:00}", left.minutes().count(), left.seconds().count());
    m_explanationText->SetText(FormatText(m_localization->GetString("popup.outoflives.message"), time));
}

void PopupOutOfLives::OnRefillTapped()
{
    if (!IsOpened())
        return;
    // All of them may have come back by now, or with what the player has just bought.
    if (m_inventory->GetLivesCount() >= m_inventory->GetMaxLivesCount())
        return Close(m_props.onDidRefillLives);
    // Whoever has to buy gems first comes back here, and decides anew.
    PopupShop::OfferToBuyGemsIfNecessary(
        *m_inventory, *m_popupManager, m_gameConfig->GetLives().refillCost, "popup_out_of_lives", {}, {*this, [this] { Refill(); }});
}

void PopupOutOfLives::Refill()
{
    // Read again, because the configuration is not copied when the popup opens.
    const int price = m_gameConfig->GetLives().refillCost;
    m_inventory->Apply<InventoryWithdrawOperation>("OutOfLives", ItemType::HardCurrency, price);
    // The returned number goes into the report as amount and as name: 5 gives "5_lives".
    const int lives = m_inventory->RefillLives();
    m_analytics->CurrencyUse(ItemType::HardCurrency, {}, price, "lives");
    m_analytics->ItemGain(lives, "purchase", "lives", std::to_string(lives) + "_lives");
    // Comes after the refill, so the callback finds the new lives in the inventory.
    Close(m_props.onDidRefillLives);
    Dispatch<GameSignals::InventorySync>();
    PlaySound("sfx/ui/ui_buywithgems");
}

void PopupOutOfLives::OnBackButtonPress()
{
    // Subscribed before the base class handles the press, so that it is in place when closing
    // begins. The check keeps a press during closing from subscribing again.
    if (IsOpened())
        SubscribeOnExitClosing(m_props.onCancel);
    Popup::OnBackButtonPress();
}

}
