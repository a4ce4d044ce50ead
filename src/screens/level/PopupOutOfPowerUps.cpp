/*
 * Sells a pack of power-ups for coins or gems in the middle of a level. UpdateView looks the
 * product up by its id and copies it into m_product; the tap handler and Buy work from that copy,
 * so the price shown is the price paid. Gems go through the shop's gem check, while coins are
 * compared here. Buy withdraws the price, deposits the pack, reports both and closes with the
 * caller's callback.
 */
#include "screens/level/PopupOutOfPowerUps.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/shop/PopupShop.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/levels/GameStateObject.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TextSprite.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupOutOfPowerUps> TYPE;

void PopupOutOfPowerUps::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_gameConfig, m_gameStateObject, m_iconConfig, m_inventory);
}

void PopupOutOfPowerUps::DebugOpen() { Open({.inGameProductId = m_gameConfig->GetAdHocPurchaseProductId(PowerUp::Hammer)}); }

void PopupOutOfPowerUps::UpdateView()
{
    // An unknown id gives null and ends in the exception below, before any text is set.
    const GameConfigData::InGameProduct* product = m_gameConfig->GetInGameProduct(m_props.inGameProductId);
    if (!product)
        throw std::invalid_argument("There is no product '" + m_props.inGameProductId + "' to buy power-ups with");
    // The configuration may change while the player looks at it.
    m_product = *product;
    const bool isForCoins = m_product.price.type == ItemType::SoftCurrency;
    // Shows the balance the pack is paid from; a price in anything but SoftCurrency brings up
    // gems.
    m_statusBar = {.buttons = isForCoins ? StatusBar::Buttons::Coins : StatusBar::Buttons::Gems, .interactive = false, .onTop = true};

    const BundleItem& pack = m_product.GetItem();
    // The pack's id is part of the text keys: "hammer" would lead to
    // "popup.outofpowerups.hammer.title" and the matching ".description". A new kind of pack needs
    // both texts.
    const std::string texts = "popup.outofpowerups." + pack.id;
    m_title->SetText(m_localization->GetString(texts + ".title"));
    m_powerUpExplanationText->SetText(m_localization->GetString(texts + ".description"));
    m_powerUpsPerPurchaseText->SetText(FormatText(m_localization->GetString("popup.outofpowerups.powerupsperpurchase"), pack.amount));
    const std::string price = TextSprite::FormatPrice(m_product.price.type, m_product.price.amount);
    m_buyButtonText->SetText(FormatText(m_localization->GetString("popup.outofpowerups.button"), price));
    // Without an icon for the power-up the old picture stays.
    if (const ImageName icon = m_iconConfig->GetIconSprite(PowerUpMethods::GetPowerUp(pack.id)); !icon.IsEmpty())
        m_icon->SetPicture(icon);
}

void PopupOutOfPowerUps::OnMorePowerupsTapped()
{
    if (!IsOpened())
        return;
    // A balance equal to the price is enough: 100 coins buy a pack for 100. Too few coins bring a
    // message, not the shop.
    const GameConfigData::Price& price = m_product.price;
    if (price.type == ItemType::HardCurrency)
        // Whoever has to buy gems first comes back here, and decides anew.
        PopupShop::OfferToBuyGemsIfNecessary(*m_inventory, *m_popupManager, price.amount, "popup_out_of_power_ups", {}, {*this, [this] { Buy(); }});
    else if (m_inventory->GetCount(price.type) >= price.amount)
        Buy();
    else
        m_popupManager->GetPopup<PopupGenericMessage>().Open(
            {.title = m_localization->GetString("popup.outofcoins.title"), .message = m_localization->GetString("popup.outofcoins.message")});
}

void PopupOutOfPowerUps::Buy()
{
    // Relies on OnMorePowerupsTapped for the check of the balance.
    const GameConfigData::Price& price = m_product.price;
    const BundleItem& pack = m_product.GetItem();
    // Built by hand because desc has to be set before the operation is applied. Applying moves it
    // away, so payment must not be used afterwards.
    auto payment = std::make_unique<InventoryWithdrawOperation>("Level", price.type, price.amount);
    payment->desc = m_gameStateObject->GetChapterAndLevel();
    m_inventory->ApplyOperation(std::move(payment));
    auto gain = std::make_unique<InventoryDepositOperation>("Level", pack.type, pack.amount, pack.id);
    gain->desc = m_gameStateObject->GetChapterAndLevel();
    m_inventory->ApplyOperation(std::move(gain));

    const std::string kind = PowerUpMethods::GetAnalyticsActionSub1(PowerUpMethods::GetPowerUp(pack.id));
    m_analytics->CurrencyUse(price.type, {}, price.amount, "boost", kind, pack.id);
    m_analytics->ItemGain(pack.amount, "purchase", kind, pack.id);
    // Both operations are applied by now, so the callback finds the new power-ups in the
    // inventory.
    Close(m_props.onContinueWithMoreBoosters);
    Dispatch<GameSignals::InventorySync>();
    PlaySound("sfx/ui/ui_buywithgems");
}

void PopupOutOfPowerUps::OnFinishTapped()
{
    // Closes without a callback, so the caller's onContinueWithMoreBoosters does not run.
    Close();
    PlaySound("sfx/ui/ui_back");
}

}
