/*
 * Looks up reward buckets and works out what a bucket surely gives.
 */
#include "meta/offers/RewardConfig.h"
#include <algorithm>

namespace zarn {

bool RewardConfigData::RewardBucket::GetIsAllItemsConstantAmount() const { return std::ranges::all_of(items, &RewardItem::IsConstantAmount); }

int RewardConfigData::RewardBucket::GetItemTotalCount(ItemType type) const
{
    // One item of varying amount makes the total unknown, even if it is of another type. Fixed
    // items of 50 and 20 of the type, with a count of 2, give 70; no item of the type gives 0.
    if (!GetIsAllItemsGiven() || !GetIsAllItemsConstantAmount())
        return -1;
    int total = 0;
    for (const RewardItem& item : items)
        if (item.itemType == type)
            total += item.minAmount;
    return total;
}

const RewardConfigData::RewardBucket* RewardConfigData::GetBucket(std::string_view name) const
{
    const auto found = std::ranges::find(buckets, name, &RewardBucket::name);
    return found == buckets.end() ? nullptr : &*found;
}

}
