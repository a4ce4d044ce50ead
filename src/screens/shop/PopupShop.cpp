#include "screens/shop/PopupShop.h"
#include "engine/core/Log.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupShop> TYPE;

void PopupShop::OfferToBuyGemsIfNecessary(const ZarnInventory& inventory, PopupManager& popupManager, int requiredGemAmount, std::string_view origin,
    const Callback<>& onSuccess, const Callback<>& onSuccessNoPurchaseNeeded)
{
    if (inventory.HasEnoughCurrency(CurrencyType::HardCurrency, requiredGemAmount))
        return onSuccessNoPurchaseNeeded();
    LogInfo("Shop opened from " + std::string(origin));
    auto& shop = popupManager.GetPopup<PopupShop>();
    const auto continueIfRich = [&inventory, requiredGemAmount, onSuccess] {
        if (inventory.HasEnoughCurrency(CurrencyType::HardCurrency, requiredGemAmount))
            onSuccess();
    };
    shop.Open({.title = shop.m_localization->GetString("popup.outofgems.title"),
        .message = shop.m_localization->GetString("popup.outofgems.message"),
        .onClosed = {popupManager, continueIfRich}});
}

}
