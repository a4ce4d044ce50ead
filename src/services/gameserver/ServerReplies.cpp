/*
 * Reads the game server's replies from JSON into records and checks that their values are
 * possible. Reading forgives one thing: a bundle that cannot be read is logged and left out. The
 * checks do not forgive: a value out of range goes to Fail together with the source.
 * CheckPlayerState hands the levels of each updated chapter to CheckLevels, so both apply the same
 * limits to chapters and levels.
 */
#include "services/gameserver/ServerReplies.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::PlayerProfileResponse>;
template struct engine::Record<zarn::ChapterResponse>;
template struct engine::Record<zarn::PlayerStateResponse>;
template struct engine::Record<zarn::EventRankingInfo>;
template struct engine::Record<zarn::AchievementsResponse>;
template struct engine::Record<zarn::CalendarResponse>;

namespace zarn {

namespace {

// Chapters, levels in one, or kinds of items.
constexpr int MOST = 10000;
// Each has a row on the screen, also a place that is still free.
constexpr int MOST_RIVALS = 1000;
constexpr std::int64_t MOST_OPERATIONS = 1'000'000'000'000;

// The text in what names the fault, not the rule, because it is used only when isSound is false.
void Require(bool isSound, const char* what, std::string_view source)
{
    if (!isSound)
        engine::JsonPlace(source).Fail(what);
}

}

std::string StarGachaResponse::ToString() const
{
    return "[Star Gacha response, previousRequirement:" + std::to_string(prevStarRequirement)
        + ", currentRequirement: " + std::to_string(curStarRequirement) + ", pinatasClaimed: " + std::to_string(starGachasClaimed) + "]";
}

void FromJson(const engine::json::value& from, KnownItemBundles& to, const engine::JsonPlace& place)
{
    to.clear();
    if (from.is_null())
        return;
    // GetArray is called outside the try, so an error from it is not passed over as one from a
    // single bundle is.
    for (std::size_t i = 0; const engine::json::value& item : engine::detail::GetArray(from, place)) {
        try {
            ItemBundle bundle;
            // The index goes up before the bundle is read, so a failed one still counts. If the
            // second of three is bad, the third is still read as place 2, and two bundles are
            // kept.
            engine::ReadValue(item, bundle, place / i++);
            to.push_back(std::move(bundle));
        } catch (const engine::JsonError& error) {
            engine::LogWarning(std::string("A bundle is passed over: ") + error.what());
        }
    }
}

void CheckPlayerState(const PlayerStateResponse& state, std::string_view source)
{
    // Must stay first: the checks below read through profile and inventory.
    Require(state.profile && state.inventory, "a player state without profile or inventory", source);
    // Chapter and level may be 0 here, while an updated chapter and its levels are numbered from
    // 1.
    Require(state.curChapter >= 0 && state.curChapter <= MOST && state.lastLevel >= 0 && state.lastLevel <= MOST, "a place in no saga", source);
    Require(state.lastOperationId >= 0 && state.lastOperationId <= MOST_OPERATIONS, "more operations than there can be", source);
    Require(state.serverTime >= 0 && state.unlimitedLivesEnd >= 0, "a negative time", source);
    Require(state.profile->level >= 1, "a player below level 1", source);
    Require(state.chapters.size() <= MOST && state.inventory->items.size() <= MOST, "more chapters or items than there can be", source);
    for (const ChapterUpdated& chapter : state.chaptersUpdated) {
        Require(chapter.chapter >= 1 && chapter.chapter <= MOST, "a chapter of no saga", source);
        CheckLevels(chapter.levels, source);
    }
    // A count of 0 passes. The level matters only for a Character, which needs at least 1; another
    // item may have level 0.
    for (const RawInventoryItem& item : state.inventory->items)
        Require(
            item.count >= 0 && (item.level >= 1 || item.type != static_cast<int>(ItemType::Character)), "an item that is less than nothing", source);
    // Unlike an unreadable bundle, a negative amount fails the whole state.
    for (const ItemBundle& bundle : state.inventory->itemBundles)
        for (const BundleItem& item : bundle.items)
            Require(item.amount >= 0, "a bundle that takes something away", source);
}

// A level with score 0 and no stars passes, one with 4 stars does not. Order and duplicates are
// not looked at.
void CheckLevels(const std::vector<LevelRecord>& levels, std::string_view source)
{
    for (const LevelRecord& level : levels)
        Require(level.id >= 1 && level.id <= MOST && level.score >= 0 && level.stars >= 0 && level.stars <= 3, "a result that cannot be", source);
}

// The size is a number of its own and is checked apart from the list: 5 players with a size of
// 2000 fail.
void CheckRanking(const EventRankingInfo& ranking, std::string_view source)
{
    Require(ranking.size <= MOST_RIVALS && ranking.players.size() <= MOST_RIVALS, "more players than one ranking can have", source);
}

}
