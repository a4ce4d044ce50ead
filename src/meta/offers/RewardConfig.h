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
    };
    struct RewardBucket {
        std::string name = {};
        // How many of the items make up the reward.
        int count = 0;
        std::vector<RewardItem> items = {};
    };
    std::vector<RewardBucket> buckets = {};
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
