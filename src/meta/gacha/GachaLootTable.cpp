/*
 * Decides what falls out of a piñata. Items and sets are gathered as pointers into the table, what
 * is not wanted is filtered out, and one of the rest is picked by weight; a drawn set then starts
 * draws of its own among its items. Sets of fixed order go before all this, and the manager keeps
 * the player's place among them. The pointers are only good while the table lives and its vectors
 * stay unchanged.
 */
#include "meta/gacha/GachaLootTable.h"
#include "engine/core/WeightedPick.h"
#include "foundation/IGameRandom.h"
#include "meta/gacha/GachaManager.h"
#include <algorithm>

namespace zarn {

namespace {

using Alternatives = std::vector<GachaLootTable::Alternative>;

template <class Item> void Append(Alternatives& to, const std::vector<Item>& items)
{
    for (const Item& item : items)
        to.emplace_back(&item);
}

int GetWeight(const GachaLootTable::Alternative& alternative)
{
    return std::visit([](const WeightedItem* item) { return item->weight; }, alternative);
}

// A drawn set uses up one draw but adds as many items as its own count: three draws that give two
// items and a set with a count of 2 fill the basket with four. The recursion ends one level down,
// because sets hold items only.
void Withdraw(IGameRandom& random, const Alternatives& alternatives, int count, std::vector<GachaItem>& basket,
    const GachaLootTable::RewardTypes& rewardTypesToFilterOut)
{
    for (; count > 0; count--) {
        const std::optional<GachaLootTable::Alternative> drawn = GachaLootTable::GetRandomItem(random, alternatives, rewardTypesToFilterOut);
        // Happens when the filter leaves no candidate, for instance within a set whose items are
        // all filtered out. That draw is used up without a reward.
        if (!drawn)
            continue;
        if (const auto* item = std::get_if<const GachaItem*>(&*drawn)) {
            basket.push_back(**item);
            continue;
        }
        const GachaItemSet& set = *std::get<const GachaItemSet*>(*drawn);
        Alternatives itsItems;
        Append(itsItems, set.items);
        Withdraw(random, itsItems, set.withdrawCount, basket, rewardTypesToFilterOut);
    }
}

std::vector<GachaItem> Shuffle(std::vector<GachaItem> items, IGameRandom& random)
{
    std::vector<GachaItem> shuffled;
    while (!items.empty()) {
        // The upper bound has to be exclusive, or the pick could land behind the last item.
        const auto picked = items.begin() + random.Range(0, static_cast<int>(items.size()));
        shuffled.push_back(std::move(*picked));
        items.erase(picked);
    }
    return shuffled;
}

}

bool GachaLootTable::IsWithinLevelRange(int sagaLevel) const
{
    // Both ends belong to the range: 10 to 20 fits level 20 but not 21, and 10 to 0 fits every
    // level from 10 on.
    return levelRangeFrom <= sagaLevel && (levelRangeTo == 0 || sagaLevel <= levelRangeTo);
}

std::vector<GachaLootTable::Alternative> GachaLootTable::GetAllWeightedAlternatives() const
{
    Alternatives all;
    Append(all, items);
    Append(all, sets);
    return all;
}

std::vector<const GachaItem*> GachaLootTable::GetAllItems() const
{
    std::vector<const GachaItem*> all;
    const auto append = [&](const std::vector<GachaItem>& more) {
        for (const GachaItem& item : more)
            all.push_back(&item);
    };
    append(items);
    for (const GachaItemSet& set : sets)
        append(set.items);
    for (const GachaItemSet& set : fixedOrderSets)
        append(set.items);
    return all;
}

std::set<CharacterType> GachaLootTable::GetPossibleCharacters() const
{
    std::set<CharacterType> characters;
    // Weights are not looked at, and a character found in several places is entered once.
    for (const GachaItem* item : GetAllItems())
        if (GachaExtensionMethods::IsCharacterTokens(item->rewardType))
            characters.insert(GachaExtensionMethods::ToCharacterType(item->rewardType));
    return characters;
}

std::vector<GachaItem> GachaLootTable::WithdrawItems(int count, GachaManager& gachaManager, const RewardTypes& rewardTypesToFilterOut) const
{
    const int setCount = static_cast<int>(fixedOrderSets.size());
    const bool leavesNothingToChance = items.empty() && sets.empty();
    // With three sets and also something to draw, progress 0, 1 and 2 hand out the sets, and the
    // stored 3 then leads to chance for good. Without anything to draw, the third set stores 0 and
    // the round starts over.
    int next = gachaManager.GetLootTableProgress(tableName);
    if (setCount == 0 || (next >= setCount && !leavesNothingToChance))
        return WithdrawItems(count, gachaManager.GetRandomGenerator(), rewardTypesToFilterOut);
    // An earlier version may have had more of them.
    if (next >= setCount)
        next = 0;
    const bool beginsAgain = next + 1 == setCount && leavesNothingToChance;
    // Progress is stored before the items are handed back, so the next opening goes on with the
    // following set. Only the order of the items within the set is left to chance.
    gachaManager.SaveLootTableProgress(tableName, beginsAgain ? 0 : next + 1);
    return Shuffle(fixedOrderSets[static_cast<std::size_t>(next)].items, gachaManager.GetRandomGenerator());
}

std::vector<GachaItem> GachaLootTable::WithdrawItems(int count, IGameRandom& random, const RewardTypes& rewardTypesToFilterOut) const
{
    std::vector<GachaItem> basket;
    Withdraw(random, GetAllWeightedAlternatives(), count, basket, rewardTypesToFilterOut);
    return basket;
}

std::optional<GachaLootTable::Alternative> GachaLootTable::GetRandomItem(
    IGameRandom& random, const std::vector<Alternative>& alternatives, const RewardTypes& rewardTypesToFilterOut)
{
    Alternatives candidates;
    // Only loose items are checked here; a set stays a candidate whatever it holds. What is
    // filtered out takes its weight along: of the weights 50, 30 and 20 without the first, 30 and
    // 20 remain, out of 50.
    for (const Alternative& alternative : alternatives) {
        const auto* item = std::get_if<const GachaItem*>(&alternative);
        if (item && std::ranges::count(rewardTypesToFilterOut, (*item)->rewardType))
            continue;
        candidates.push_back(alternative);
    }
    const auto picked = engine::PickByWeight(random, candidates, GetWeight);
    return picked == candidates.end() ? std::nullopt : std::optional(*picked);
}

}
