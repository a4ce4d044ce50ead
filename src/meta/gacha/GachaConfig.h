#pragma once
#include "foundation/definitions/CurrencyType.h"
#include "meta/gacha/GachaLootTable.h"
#include "services/config/OrvelConfig.h"
#include <string>
#include <vector>

namespace engine {
class Runtime;
}

namespace zarn {

// One kind of piñata.
struct Pinata {
    std::string pinataName = {};
    LootTableCategory category = LootTableCategory::Basic;
    // How many times something is drawn when it is opened.
    int itemOrItemSetWithdrawCount = 0;
    std::string animationSkin = {};
    std::string infoText = {};
    std::vector<std::string> infoTextArgs = {};
};
BOOST_DESCRIBE_STRUCT(Pinata, (), (pinataName, category, itemOrItemSetWithdrawCount, animationSkin, infoText, infoTextArgs))

struct PinataOffer {
    CurrencyType currency = CurrencyType::Unknown;
    int cost = 0;
    // Costs nothing while a free piñata waits.
    bool freeGacha = false;
    Pinata pinata = {};
};
BOOST_DESCRIBE_STRUCT(PinataOffer, (), (currency, cost, freeGacha, pinata))

struct GachaConfigData {
    std::vector<GachaLootTable> lootTables = {};
    std::vector<PinataOffer> pinataMenuOffers = {};
    Pinata starPinata = {};
    // The hour of the day at which the free piñata returns.
    int freeGachaRegenerateTime = 0;
    int starPinataInterval = 1;
    int minimumStarPinataIntervalAfterConfigChange = 0;
    // How many tokens of a character that cannot grow any more make a gem; 0 when there are no gems for them.
    int tokensToGemsExchangeRate = 0;
};
BOOST_DESCRIBE_STRUCT(GachaConfigData, (),
    (lootTables, pinataMenuOffers, starPinata, freeGachaRegenerateTime, starPinataInterval, minimumStarPinataIntervalAfterConfigChange,
        tokensToGemsExchangeRate))

class GachaConfig : public ConfigSection<GachaConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Gacha config"; }
    std::string_view GetConfigName() const override { return "GachaConfig"; }

    const std::vector<GachaLootTable>& GetLootTables() const { return GetData().lootTables; }
    // The first that fits; none when there is no such table. It stays as it is, even when a new configuration comes.
    std::shared_ptr<const GachaLootTable> GetLootTable(LootTableCategory category, int sagaLevel) const;

    // For whoever balances the game. Writes into the log how often each reward falls out, when every table whose name contains the filter
    // is drawn from so many times.
    void TestDistribution(engine::Runtime& runtime, int testCount, std::string_view testFilter = {}) const;
    void Export(const std::string& fileName) const;
    // Throws when the file makes no sense; then everything stays as it is.
    void Import(const std::string& fileName);
};

}
