#pragma once
#include "foundation/definitions/CurrencyType.h"
#include "foundation/definitions/GachaTier.h"
#include "services/config/OrvelConfig.h"
#include <string>
#include <vector>

namespace zarn {

// Which piñata a loot table serves.
enum class LootTableCategory { Basic = 0, Premium = 1, Star = 2, FreeDailyPinata = 3 };
BOOST_DESCRIBE_ENUM(LootTableCategory, Basic, Premium, Star, FreeDailyPinata)

// What can fall out of a piñata.
enum class GachaRewardType {
    Unknown = 0,
    SoftCurrency = 1,
    HardCurrency = 2,
    UnlimitedLives = 3,
    Lives = 4,
    CharacterTokensTirloKavu = 10,
    CharacterTokensTirloDris = 11,
    CharacterTokensTirloUmbek = 12,
    CharacterTokensTirloQuenna = 13,
    CharacterTokensTirloTriska = 14,
    CharacterTokensTirloPirra = 15,
    CharacterTokensTirloBorum = 16,
    CharacterTokensTirloNavra = 17,
    CharacterTokensGrobTolk = 20,
    CharacterTokensGrobRuvo = 21,
    CharacterTokensGrobHesk = 22,
    CharacterTokensGrobDunmo = 23,
    CharacterTokensGrobBrukk = 24,
    CharacterTokensGrobKaldo = 25,
    CharacterTokensGrobWistro = 26,
    CharacterTokensGrobVorrik = 27,
    BoosterHammer = 30,
    BoosterRainbow = 31,
    BoosterSuperSwap = 32,
    BoosterExtraMoves = 33,
    BoosterSuperCharge = 34,
};
BOOST_DESCRIBE_ENUM(GachaRewardType, Unknown, SoftCurrency, HardCurrency, UnlimitedLives, Lives, CharacterTokensTirloKavu, CharacterTokensTirloDris,
    CharacterTokensTirloUmbek, CharacterTokensTirloQuenna, CharacterTokensTirloTriska, CharacterTokensTirloPirra, CharacterTokensTirloBorum,
    CharacterTokensTirloNavra, CharacterTokensGrobTolk, CharacterTokensGrobRuvo, CharacterTokensGrobHesk, CharacterTokensGrobDunmo,
    CharacterTokensGrobBrukk, CharacterTokensGrobKaldo, CharacterTokensGrobWistro, CharacterTokensGrobVorrik, BoosterHammer, BoosterRainbow,
    BoosterSuperSwap, BoosterExtraMoves, BoosterSuperCharge)

// Something that is drawn the more often, the greater its weight.
struct WeightedItem {
    int weight = 0;
};
BOOST_DESCRIBE_STRUCT(WeightedItem, (), (weight))

struct GachaItem : WeightedItem {
    GachaTier tier = GachaTier::Common;
    // A label for the log.
    std::string id = {};
    GachaRewardType rewardType = GachaRewardType::Unknown;
    int amount = 0;
};
BOOST_DESCRIBE_STRUCT(GachaItem, (WeightedItem), (tier, id, rewardType, amount))

struct GachaItemSet : WeightedItem {
    std::string id = {};
    std::vector<GachaItem> items = {};
    // How many of the items come out together.
    int withdrawCount = 2;
};
BOOST_DESCRIBE_STRUCT(GachaItemSet, (WeightedItem), (id, items, withdrawCount))

struct GachaLootTable {
    std::string tableName = {};
    LootTableCategory category = LootTableCategory::Basic;
    // Levels of the saga; 0 as the last one means no end.
    int levelRangeFrom = 0;
    int levelRangeTo = 0;
    std::vector<GachaItem> items = {};
    std::vector<GachaItemSet> sets = {};
    // Come out one after the other before anything is drawn.
    std::vector<GachaItemSet> fixedOrderSets = {};
};
BOOST_DESCRIBE_STRUCT(GachaLootTable, (), (tableName, category, levelRangeFrom, levelRangeTo, items, sets, fixedOrderSets))

struct Pinata {
    std::string pinataName = {};
    LootTableCategory category = LootTableCategory::Basic;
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
    // How many tokens of a character that cannot grow any more make a gem.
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
};

}
