#include "services/gameserver/ServerReplies.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::PlayerProfileResponse>;
template struct engine::Record<zarn::ChapterResponse>;
template struct engine::Record<zarn::PlayerStateResponse>;
template struct engine::Record<zarn::EventRankingInfo>;
template struct engine::Record<zarn::AchievementsResponse>;
template struct engine::Record<zarn::CalendarResponse>;

namespace zarn {

std::string StarGachaResponse::ToString() const
{
    return "[Star Gacha response, previousRequirement:" + std::to_string(prevStarRequirement)
        + ", currentRequirement: " + std::to_string(curStarRequirement) + ", pinatasClaimed: " + std::to_string(starGachasClaimed) + "]";
}

void CheckPlayerState(const PlayerStateResponse& state, std::string_view source)
{
    const engine::JsonPlace place(source);
    const auto require = [&](bool isSound, const char* what) {
        if (!isSound)
            place.Fail(what);
    };
    constexpr std::size_t MOST = 10000;
    require(state.profile && state.inventory, "a player state without profile or inventory");
    require(state.lastOperationId >= 0 && state.serverTime >= 0 && state.unlimitedLivesEnd >= 0, "a negative number or time");
    require(state.profile->level >= 1, "a player below level 1");
    require(state.chapters.size() <= MOST && state.inventory->items.size() <= MOST, "more chapters or items than there can be");
    for (const ChapterUpdated& chapter : state.chaptersUpdated)
        require(chapter.chapter >= 1, "a chapter below 1");
    for (const RawInventoryItem& item : state.inventory->items)
        require(item.count >= 0 && (item.level >= 1 || item.type != static_cast<int>(ItemType::Character)), "an item that is less than nothing");
    for (const ItemBundle& bundle : state.inventory->itemBundles)
        for (const BundleItem& item : bundle.items)
            require(item.amount >= 0, "a bundle that takes something away");
}

}
