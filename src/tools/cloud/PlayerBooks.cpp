/*
 * Keeps one player's state and carries out the operations the player has logged. The public Apply
 * goes through a log in order and hands each new operation to the private one, which changes the
 * inventory, the progress or the profile by its type. GetItem and GetEvent create what they do not
 * find, so the operations need not ask first whether an entry exists.
 */
#include "tools/cloud/PlayerBooks.h"
#include "engine/core/RecordCode.h"
#include "meta/inventory/ZarnInventory.h"
#include <algorithm>

namespace zarn {

namespace {

// Null reads as an empty text, while a missing key makes at() throw.
std::string GetText(const engine::json::object& operation, std::string_view key)
{
    const engine::json::value& text = operation.at(key);
    return text.is_null() ? std::string() : std::string(text.as_string());
}
int GetNumber(const engine::json::object& operation, std::string_view key) { return operation.at(key).to_number<int>(); }

// The keys of type and id are parameters because operations name them differently: "type" and "id"
// within gacha items, "itemType" and "itemId" in deposits and withdrawals. The type is the name of
// an enumerator, and an unknown one throws.
BundleItem ReadItem(const engine::json::object& item, std::string_view type, std::string_view id)
{
    return {engine::FindEnumerator<ItemType>(GetText(item, type)).value(), GetText(item, id), GetNumber(item, "amount")};
}

}

RawInventoryItem& PlayerBooks::GetItem(ItemType type, const std::string& id)
{
    std::vector<RawInventoryItem>& items = state.inventory->items;
    const auto found
        = std::ranges::find_if(items, [&](const RawInventoryItem& item) { return item.type == static_cast<int>(type) && item.id == id; });
    // The reference points into the vector, so it holds only until another item is added.
    return found != items.end() ? *found : items.emplace_back(RawInventoryItem{.type = static_cast<int>(type), .id = id});
}

int& PlayerBooks::GetCount(ItemType type, const std::string& id) { return GetItem(type, id).count; }

void PlayerBooks::Give(const BundleItem& item, std::int64_t time)
{
    // The amount is in minutes. At a server time of 1,000,000, 30 minutes from time 900,000 end at
    // 2,700,000; if lives already run until 2,000,000, they end at 3,800,000. A time ahead of the
    // server's is cut to it. The cast keeps amounts above 35,791 from overflowing an int.
    if (ZarnInventory::IsUnlimitedLives(item.type, item.id))
        state.unlimitedLivesEnd = std::max(state.unlimitedLivesEnd, std::min(time, state.serverTime)) + std::int64_t(item.amount) * 60'000;
    else
        GetCount(item.type, item.id) += item.amount;
}

CalendarEventInfo& PlayerBooks::GetEvent(const std::string& id)
{
    if (!state.eventProgress)
        state.eventProgress.emplace();
    std::vector<CalendarEventInfo>& events = state.eventProgress->events;
    const auto found = std::ranges::find(events, id, &CalendarEventInfo::id);
    return found != events.end() ? *found : events.emplace_back(CalendarEventInfo{.id = id});
}

bool PlayerBooks::Take(ItemType type, const std::string& id, int amount)
{
    int& count = GetCount(type, id);
    // Too small a count is left untouched, so a refused operation costs nothing.
    if (count < amount)
        return false;
    count -= amount;
    return true;
}

void PlayerBooks::Apply(const engine::json::array& operations)
{
    for (const engine::json::value& operation : operations) {
        const std::int64_t id = operation.at("id").to_number<std::int64_t>();
        // Ids must rise within the log. With 5 done last, a log of 4, 5, 6 and 7 starts at 6. If 6
        // is refused, 7 is not tried and 5 stays the last, so the next log can bring 6 again.
        if (id <= state.lastOperationId)
            continue;
        if (!Apply(operation.as_object()))
            return;
        state.lastOperationId = id;
    }
}

// False means refused: an unknown bundle, or too little to withdraw or to level up. An unknown
// type changes nothing and returns true, so its id counts as done and does not hold up the log.
bool PlayerBooks::Apply(const engine::json::object& operation)
{
    const std::string type = GetText(operation, "type");
    const auto time = operation.at("time").to_number<std::int64_t>();
    if (type == "ClaimBundle") {
        KnownItemBundles& bundles = state.inventory->itemBundles;
        const auto found = std::ranges::find(bundles, GetText(operation, "bundleId"), &ItemBundle::id);
        if (found == bundles.end())
            return false;
        // Lives from a bundle begin at the server's time, those from gacha items and deposits at
        // the operation's time.
        for (const BundleItem& item : found->items)
            Give(item, state.serverTime);
        // Erased only after its items are given, as found points to it. A second claim under a new
        // id then finds no bundle and is refused.
        bundles.erase(found);
    } else if (type == "ClaimGachaItems") {
        for (const engine::json::value& item : operation.at("items").as_array())
            Give(ReadItem(item.as_object(), "type", "id"), time);
    } else if (type == "InventoryDeposit") {
        Give(ReadItem(operation, "itemType", "itemId"), time);
    } else if (type == "InventoryWithdraw") {
        const BundleItem item = ReadItem(operation, "itemType", "itemId");
        return Take(item.type, item.id, item.amount);
    } else if (type == "PlayerLevelUp") {
        // The experience is paid first, so a player who lacks it keeps the old level.
        if (!Take(ItemType::Experience, "", GetNumber(operation, "xp")))
            return false;
        state.profile->level = GetNumber(operation, "newLevel");
    } else if (type == "SagaLevel") {
        const std::pair won(GetNumber(operation, "chapterId"), GetNumber(operation, "level"));
        // Pairs compare by chapter, then by level: (3, 1) beats (2, 20). Winning an older level
        // again does not set the progress back.
        std::tie(state.curChapter, state.lastLevel) = std::max(std::pair(state.curChapter, state.lastLevel), won);
    } else if (type == "ClaimStarGacha") {
        state.starGacha = StarGachaResponse{
            GetNumber(operation, "prevStarRequirement"), GetNumber(operation, "curStarRequirement"), GetNumber(operation, "starGachasClaimed")};
    } else if (type == "AddCharacter") {
        GetItem(ItemType::Character, GetText(operation, "characterId")).level = GetNumber(operation, "level");
    } else if (type == "UpgradeCharacter") {
        GetItem(ItemType::Character, GetText(operation, "characterId")).level = GetNumber(operation, "newLevel");
    } else if (countsEvents && type == "EventScore") {
        GetEvent(GetText(operation, "eventId")).score = GetNumber(operation, "score");
    } else if (countsEvents && type == "SpaceRaceLevel") {
        CalendarEventInfo& event = GetEvent(GetText(operation, "eventId"));
        event.level = GetNumber(operation, "level");
        // Adds to the score, whereas EventScore replaces it: 30 and then 50 make 80 here, but 50
        // there.
        event.score += GetNumber(operation, "score");
    } else if (type == "PlayerSetFlag") {
        // Flags are only ever added: 1 and then 4 give 5.
        state.flags |= GetNumber(operation, "flag");
    }
    return true;
}

}
