#pragma once
#include "engine/core/Callback.h"
#include "meta/gacha/GachaConfig.h"
#include "meta/inventory/ZarnInventory.h"

namespace zarn {

// What a piñata costs; one that stars pay for costs neither coins nor gems.
struct PinataPrice {
    CurrencyType currency = CurrencyType::Unknown;
    int cost = 0;
    // The free one of the day.
    bool isFree = false;
    // Stars have paid for it.
    engine::Callback<> onStarPinataOpened = {};
};

// A piñata that the player opens. What falls out is drawn, paid for and booked in one frame, before anything is seen of it. All of this
// happens on the device, and needs no network.
class PinataDraw {
public:
    PinataDraw(engine::Runtime& runtime, Pinata pinata, PinataPrice price);
    void Inject(engine::Container& services);

    // Nobody pays for nothing: without a fitting loot table, nothing happens.
    ZarnInventory::Gains WithdrawFromLootTable(const GrowthCalls& calls = {});

private:
    std::vector<GachaItem> Withdraw();
    void Pay();
    static std::vector<GachaItem> CombineItemsByType(const std::vector<GachaItem>& basket);
    // Tells the makers of everything, and returns what the server is to hear of.
    std::vector<BundleItem> ProcessItemsToDeposit(const std::vector<GachaItem>& rewards);

    engine::Runtime& m_runtime;
    const Pinata m_pinata;
    const PinataPrice m_price;
    AnalyticsEvents* m_analytics = nullptr;
    GachaManager* m_gachaManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
