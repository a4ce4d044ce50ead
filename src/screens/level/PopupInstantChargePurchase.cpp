#include "screens/level/PopupInstantChargePurchase.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "foundation/definitions/CharacterConfig.h"
#include "foundation/signals/GameSignals.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "services/config/GameConfig.h"
#include "ui/widgets/TextSprite.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupInstantChargePurchase> TYPE;

void PopupInstantChargePurchase::Inject(Container& container)
{
    PopupGenericChoice::Inject(container);
    m_gameConfig = &container.Get<GameConfig>();
    m_inventory = &container.Get<ZarnInventory>();
}

void PopupInstantChargePurchase::Open(const Properties& properties)
{
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.instantcharge.title"),
        .message = m_localization->GetString(properties.characterConfig->GetCollectionAbilityDescriptionKey()),
        .buttonLabel = TextSprite::FormatPrice(ItemType::HardCurrency, m_gameConfig->GetData().data.instantChargePrice),
        .onAccepted = {*this, [this, properties] { Buy(properties); }}});
}

void PopupInstantChargePurchase::Buy(const Properties& properties)
{
    const int price = properties.isFree ? 0 : m_gameConfig->GetData().data.instantChargePrice;
    if (!m_inventory->HasEnoughCurrency(CurrencyType::HardCurrency, price))
        return;
    if (price > 0)
        m_inventory->ApplyOperation(std::make_unique<InventoryWithdrawOperation>("Level", ItemType::HardCurrency, price));
    properties.onInstantChargePurchased();
    Dispatch<GameSignals::InventorySync>();
}

}
