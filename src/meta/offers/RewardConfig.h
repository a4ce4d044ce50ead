#pragma once
#include "foundation/definitions/ItemType.h"
#include "services/config/OrvelConfig.h"
#include <string>
#include <vector>

namespace zarn {

// Named groups of rewards from which some are drawn.
struct RewardConfigData {
    struct RewardItem {
        int weight = 0;
        ItemType itemType = ItemType::Unknown;
        std::string id = {};
        int minAmount = 0;
        int maxAmount = 0;

        bool IsConstantAmount() const { return minAmount == maxAmount; }
    };
    struct RewardBucket {
        std::string name = {};
        // How many of the items make up the reward.
        int count = 0;
        std::vector<RewardItem> items = {};

        bool GetIsAllItemsGiven() const { return count == static_cast<int>(items.size()); }
        bool GetIsAllItemsConstantAmount() const;
        // -1 when that is left to chance.
        int GetItemTotalCount(ItemType type) const;
    };
    std::vector<RewardBucket> buckets = {};

    // None when no bucket has this very name.
    const RewardBucket* GetBucket(std::string_view name) const;
};
BOOST_DESCRIBE_STRUCT(RewardConfigData::RewardItem, (), (weight, itemType, id, minAmount, maxAmount))
BOOST_DESCRIBE_STRUCT(RewardConfigData::RewardBucket, (), (name, count, items))
BOOST_DESCRIBE_STRUCT(RewardConfigData, (), (buckets))

class RewardConfig : public ConfigSection<RewardConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Reward Config"; }
    std::string_view GetConfigName() const override { return "RewardConfig"; }
};

}
