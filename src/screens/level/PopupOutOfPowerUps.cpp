#include "screens/level/PopupOutOfPowerUps.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/GameSignals.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupOutOfPowerUps> TYPE;

void PopupOutOfPowerUps::Inject(Container& container)
{
    PopupGenericChoice::Inject(container);
    m_gameConfig = &container.Get<GameConfig>();
    m_gameStateObject = &container.Get<GameStateObject>();
    m_inventory = &container.Get<ZarnInventory>();
}

void PopupOutOfPowerUps::Open(const Properties& properties)
{
    const GameConfigData::InGameProduct& product = *m_gameConfig->GetInGameProduct(properties.inGameProductId);
    const std::string texts = "popup.outofpowerups." + product.GetItem().id;
    PopupGenericChoice::Open({.title = m_localization->GetString(texts + ".title"),
        .message = m_localization->GetString(texts + ".description"),
        .buttonLabel = FormatText(m_localization->GetString("popup.outofpowerups.button"), std::to_string(product.price.amount)),
        .onAccepted = {*this, [this, properties] { Buy(properties); }}});
}

void PopupOutOfPowerUps::Buy(const Properties& properties)
{
    const GameConfigData::InGameProduct& product = *m_gameConfig->GetInGameProduct(properties.inGameProductId);
    if (m_inventory->GetCount(product.price.type) < product.price.amount)
        return;
    const std::string level = std::to_string(m_gameStateObject->chapterNumber) + "-" + std::to_string(m_gameStateObject->levelNumberInChapter);
    auto payment = std::make_unique<InventoryWithdrawOperation>("Level", product.price.type, product.price.amount);
    payment->desc = level;
    m_inventory->ApplyOperation(std::move(payment));
    auto gain = std::make_unique<InventoryDepositOperation>("Level", product.GetItem().type, product.GetItem().amount, product.GetItem().id);
    gain->desc = level;
    m_inventory->ApplyOperation(std::move(gain));
    properties.onContinueWithMoreBoosters();
    Dispatch<GameSignals::InventorySync>();
}

}
