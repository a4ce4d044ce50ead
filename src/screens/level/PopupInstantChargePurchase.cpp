/*
 * Sells a full charge for a character's power-up, or gives it away when m_props.isFree is set.
 * UpdateView fills the popup from the properties, and a tap on the buy button hands Buy to the
 * shop's gem check as a callback. Buy then pays, reports to analytics and closes with the caller's
 * callback. The gem check and the payment both ask GetGemCostThisTime, so a free offer costs 0 in
 * both.
 */
#include "screens/level/PopupInstantChargePurchase.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Figures.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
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

static const ComponentType<PopupInstantChargePurchase> TYPE;

void PopupInstantChargePurchase::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_characterDatabase, m_figures, m_gameConfig, m_inventory);
}

// The list of characters must not be empty, since front() has no defined result then.
void PopupInstantChargePurchase::DebugOpen() { Open({.characterConfig = m_characterDatabase->GetTirloCharacters().front()}); }

void PopupInstantChargePurchase::UpdateView()
{
    // Only an offer that is both free and forced hides the footer; a free one that may be refused
    // keeps it.
    m_closeFooter->SetActive(!m_props.isFree || !m_props.forceUse);
    m_powerUpExplanationText->SetText(m_localization->GetString(m_props.characterConfig->GetCollectionAbilityDescriptionKey()));
    m_buyButtonText->SetText(
        m_props.isFree ? m_localization->GetString("generic.free") : TextSprite::FormatPrice(ItemType::HardCurrency, GetGemCostThisTime()));
    m_character->SetSkin(m_figures->GetSkin(m_props.characterConfig->GetCharacterLocalizationID()));
    m_character->Loop(ClipName("IDLE_CHARGED"));
}

int PopupInstantChargePurchase::GetGemCostThisTime() const { return m_props.isFree ? 0 : m_gameConfig->GetData().data.instantChargePrice; }

void PopupInstantChargePurchase::OnBuyChargeTapped()
{
    if (!IsOpened())
        return;
    // Whoever has to buy gems first comes back here, and decides anew.
    PopupShop::OfferToBuyGemsIfNecessary(*m_inventory, *m_popupManager, GetGemCostThisTime(), "popup_instant_charge", {}, {*this, [this] { Buy(); }});
}

void PopupInstantChargePurchase::Buy()
{
    const int cost = GetGemCostThisTime();
    // A free charge skips the withdrawal but is still reported below, with a cost of 0.
    if (cost > 0)
        m_inventory->Apply<InventoryWithdrawOperation>("Level", ItemType::HardCurrency, cost);
    const char* charge = CharacterTypeMethods::IsGrob(m_props.characterConfig->GetCharacter()) ? "instant_charge_grob" : "instant_charge_tirlo";
    m_analytics->CurrencyUse(ItemType::HardCurrency, {}, cost, "boost", "powerup", charge);
    m_analytics->ItemGain(1, "purchase", "powerup", charge);
    // Goes straight to the base class, because this class's own Close takes no callback and does
    // nothing under forceUse.
    Popup::Close(m_props.onInstantChargePurchased);
    Dispatch<GameSignals::InventorySync>();
    PlaySound("sfx/ui/ui_buywithgems");
}

void PopupInstantChargePurchase::Close()
{
    if (!m_props.forceUse)
        Popup::Close();
}

void PopupInstantChargePurchase::OnFinishTapped()
{
    Close();
    PlaySound("sfx/ui/ui_back");
}

}
