/*
 * Does the work that power-up buttons share. Setup binds the button to one power-up and to the
 * tooltip of its row, then Refresh derives the lock from the player's progress and the count from
 * the inventory. An inventory signal runs Refresh again, while enabling renews just the lock.
 * Derived classes decide in Clicked what a tap does.
 */
#include "screens/level/PowerUpButton.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/level/PopupOutOfPowerUps.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

void PowerUpButton::Inject(Container& container)
{
    container.Get(m_featureUnlockConfig, m_gameConfig, m_gameProgress, m_iconConfig, m_localization, m_popupManager, m_inventory);
}

void PowerUpButton::Setup(PowerUp powerUp, Tooltip& tooltip, float relativeTooltipOffsetFromMiddle)
{
    constexpr float TOOLTIP_SECONDS = 5;
    const UnlockableFeature feature = PowerUpMethods::GetEquivalentUnlockableFeature(powerUp);
    m_powerUp = powerUp;
    m_image->SetPicture(m_iconConfig->GetIconSprite(powerUp));
    m_tooltip = &tooltip;
    // Kept here and not yet put into the tooltip, since other buttons share it. A feature without
    // an unlock level gives 0 in the text.
    m_tooltipData = {.activator = this,
        .text = FormatText(m_localization->GetString(PowerUpMethods::GetUnlockTextKey(powerUp)),
            m_featureUnlockConfig->FindUnlockLevelForFeature(feature).value_or(0)),
        .relativeArrowOffset = relativeTooltipOffsetFromMiddle,
        .maxArrowOffset = GetMaxTooltipArrowOffset(),
        .autoCloseTime = TOOLTIP_SECONDS};
    Listen<GameSignals::InventorySync>([this] { Refresh(); });
    Refresh();
}

void PowerUpButton::OnEnabled()
{
    // Before Setup there is no power-up to look up.
    if (m_powerUp != PowerUp::None)
        RefreshUnlockedness();
}

void PowerUpButton::Refresh()
{
    RefreshUnlockedness();
    UpdateCount();
}

bool PowerUpButton::IsReached() const { return m_gameConfig->CanUsePowerUp(m_powerUp, m_gameProgress->GetHighestSagaLevelNumberReached()); }

void PowerUpButton::RefreshUnlockedness()
{
    m_unlocked = IsReached();
    m_unlockedContainer->SetActive(m_unlocked);
    m_lockIcon->SetActive(!m_unlocked);
}

int PowerUpButton::GetAmount() const { return m_inventory->GetBoostersAmount(PowerUpMethods::GetId(m_powerUp)); }

void PowerUpButton::UpdateCount()
{
    const int amount = GetAmount();
    const bool isInfinite = HasInfiniteAmount();
    // With 0 left the plus shows, with 3 the number, and with an infinite amount the container
    // without a number.
    m_plusIcon->SetActive(amount == 0 && !isInfinite);
    m_countContainer->SetActive(amount != 0 || isInfinite);
    m_count->GetObject().SetActive(amount > 0 && !isInfinite);
    m_count->SetText(std::to_string(amount));
}

void PowerUpButton::OfferToPurchaseMore()
{
    // When the player continues with more boosters, Clicked runs again, as if the button had been
    // tapped anew.
    m_popupManager->GetPopup<PopupOutOfPowerUps>().Open(
        {.onContinueWithMoreBoosters = {*this, [this] { Clicked(); }}, .inGameProductId = m_gameConfig->GetAdHocPurchaseProductId(m_powerUp)});
}

void PowerUpButton::ToggleOrOpenTooltip()
{
    // If this button filled the tooltip last, a tap toggles it. Otherwise the tooltip first takes
    // this button's data, and then opens.
    if (m_tooltip->GetData().activator.Get() == this) {
        m_tooltip->Toggle();
        return;
    }
    m_tooltip->SetData(m_tooltipData);
    m_tooltip->Open();
}

}
