#pragma once
#include "meta/offers/BundleItem.h"
#include "services/gameserver/JsonText.h"
#include <optional>
#include <vector>

namespace zarn {

// Why the server gave a bundle.
enum class ItemBundleSource {
    IAP = 0,
    SagaProgress = 1,
    Gift = 2,
    Donation = 3,
    VideoAdReward = 4,
    FacebookConnect = 5,
    EventReward = 6,
};
BOOST_DESCRIBE_ENUM(ItemBundleSource, IAP, SagaProgress, Gift, Donation, VideoAdReward, FacebookConnect, EventReward)

// What the server has granted and the player has not taken yet.
struct ItemBundle {
    std::string id = {};
    ItemBundleSource source = ItemBundleSource::IAP;
    // What more there is to know, in a form that depends on the source.
    JsonText sourceData = {};
    std::vector<BundleItem> items = {};
    // Made on this device, so no server knows it.
    bool isLocal = false;
};
BOOST_DESCRIBE_STRUCT(ItemBundle, (), (id, source, sourceData, items))

// Sent with the reward for a place in an event.
struct EventRewardSourceData {
    std::string id = {};
    // The event's template, such as "StarTournament".
    std::string type = {};
    int score = 0;
    int rank = 0;
};
BOOST_DESCRIBE_STRUCT(EventRewardSourceData, (), (id, type, score, rank))

// None for a bundle that is no such reward.
std::optional<EventRewardSourceData> ReadEventReward(const ItemBundle& bundle);

}
