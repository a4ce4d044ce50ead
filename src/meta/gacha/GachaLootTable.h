#pragma once
#include "foundation/definitions/GachaTier.h"
#include "meta/gacha/GachaRewardType.h"
#include <optional>
#include <set>
#include <variant>
#include <vector>

namespace zarn {

class GachaManager;
class IGameRandom;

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

    // Throws for what is no reward.
    BundleItem ToInventoryItem() const { return GachaExtensionMethods::ToInventoryItem(rewardType, amount); }
};
BOOST_DESCRIBE_STRUCT(GachaItem, (WeightedItem), (tier, id, rewardType, amount))

struct GachaItemSet : WeightedItem {
    std::string id = {};
    std::vector<GachaItem> items = {};
    // How many times one of the items is drawn.
    int withdrawCount = 2;
};
BOOST_DESCRIBE_STRUCT(GachaItemSet, (WeightedItem), (id, items, withdrawCount))

// What can fall out of one kind of piñata while the player is in a certain part of the saga.
struct GachaLootTable {
    // One of the things that chance picks from.
    using Alternative = std::variant<const GachaItem*, const GachaItemSet*>;
    using RewardTypes = std::vector<GachaRewardType>;

    std::string tableName = {};
    LootTableCategory category = LootTableCategory::Basic;
    // Levels of the saga; 0 as the last one means no end.
    int levelRangeFrom = 0;
    int levelRangeTo = 0;
    std::vector<GachaItem> items = {};
    std::vector<GachaItemSet> sets = {};
    // Come out one after the other, each as a whole, before anything is drawn.
    std::vector<GachaItemSet> fixedOrderSets = {};

    bool IsWithinLevelRange(int sagaLevel) const;
    // The items, then the sets.
    std::vector<Alternative> GetAllWeightedAlternatives() const;
    // Also those within the sets of both kinds.
    std::vector<const GachaItem*> GetAllItems() const;
    // All whose tokens can come out.
    std::set<CharacterType> GetPossibleCharacters() const;

    // What falls out when the player opens a piñata. The manager remembers which set of fixed order comes next; the count and what is
    // filtered out only matter to what is drawn. It may be less than the count, when nothing is left to draw.
    std::vector<GachaItem> WithdrawItems(int count, GachaManager& gachaManager, const RewardTypes& rewardTypesToFilterOut) const;
    // Chance alone.
    std::vector<GachaItem> WithdrawItems(int count, IGameRandom& random, const RewardTypes& rewardTypesToFilterOut = {}) const;
    // None when everything is filtered out.
    static std::optional<Alternative> GetRandomItem(
        IGameRandom& random, const std::vector<Alternative>& alternatives, const RewardTypes& rewardTypesToFilterOut);
};
BOOST_DESCRIBE_STRUCT(GachaLootTable, (), (tableName, category, levelRangeFrom, levelRangeTo, items, sets, fixedOrderSets))

}
