#include "screens/level/PopupOutOfLives.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/GameSignals.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "services/config/GameConfig.h"
#include "ui/widgets/TextSprite.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupOutOfLives> TYPE;

void PopupOutOfLives::Inject(Container& container)
{
    PopupGenericChoice::Inject(container);
    m_gameConfig = &container.Get<GameConfig>();
    m_inventory = &container.Get<ZarnInventory>();
}

void PopupOutOfLives::Open(const Properties& properties)
{
    const std::string price = TextSprite::FormatPrice(ItemType::HardCurrency, m_gameConfig->GetLives().refillCost);
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.outoflives.title"),
        .buttonLabel = FormatText(m_localization->GetString("popup.outoflives.button"), price),
        .onAccepted = {*this, [this, properties] { Refill(properties); }},
        .onClosed = properties.onCancel});
}

void PopupOutOfLives::Refill(const Properties& properties)
{
    const int price = m_gameConfig->GetLives().refillCost;
    if (!m_inventory->HasEnoughCurrency(CurrencyType::HardCurrency, price))
        return properties.onCancel();
    m_inventory->ApplyOperation(std::make_unique<InventoryWithdrawOperation>("OutOfLives", ItemType::HardCurrency, price));
    m_inventory->RefillLives();
    Dispatch<GameSignals::InventorySync>();
    properties.onDidRefillLives();
}

}
