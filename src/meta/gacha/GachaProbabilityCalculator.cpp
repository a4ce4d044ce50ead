/*
 * Works out how likely each category of reward is to come out of one draw from a loot table, given
 * which characters of the player are maxed out. GetDraws turns the weights into chances, with one
 * entry for the loose items and one for each set that can be drawn. GetCalculatedProbabilities
 * joins these into the chance of seeing a category at least once, and where no set draws more than
 * once, it evens out the rounded percentages. FindOnlyCharacter uses the same entries to tell
 * whether a category stands for a single character. Sets of fixed order play no part in the
 * numbers.
 */
#include "meta/gacha/GachaProbabilityCalculator.h"
#include "engine/scene/Container.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/inventory/ZarnInventory.h"
#include <algorithm>
#include <cmath>
#include <set>

namespace zarn {

namespace {

// One draw among alternatives that are asked for in their order.
class Draw {
public:
    explicit Draw(int totalWeight)
        : m_totalWeight(totalWeight)
    {
    }
    // When nothing has any weight, the first one is drawn.
    float GetChance(int weight)
    {
        if (m_totalWeight > 0)
            return static_cast<float>(weight) / static_cast<float>(m_totalWeight);
        // Each call without a total weight uses up the first place, so ask only for what can be
        // drawn, and in the order of the table.
        return std::exchange(m_isFirst, false) ? 1.0F : 0.0F;
    }

private:
    int m_totalWeight;
    bool m_isFirst = true;
};

// As the screen does it: halves go to the even number.
int RoundToPercent(float probability) { return static_cast<int>(std::nearbyint(probability * 100)); }

}

void GachaProbabilityCalculator::Inject(engine::Container& services) { services.Get(m_characterDatabase, m_inventory); }

GachaProbabilityCategory GachaProbabilityCalculator::ToLootTableProbabilityCategory(GachaRewardType type) const
{
    if (GachaExtensionMethods::IsPowerUp(type))
        return GachaProbabilityCategory::PowerUps;
    if (type == GachaRewardType::HardCurrency)
        return GachaProbabilityCategory::Gems;
    if (type == GachaRewardType::Lives || type == GachaRewardType::UnlimitedLives)
        return GachaProbabilityCategory::Lives;
    // This has to come before the lookup, since only token rewards have a character to look for.
    if (!GachaExtensionMethods::IsCharacterTokens(type))
        return GachaProbabilityCategory::None;
    // Tokens of a character that the database does not know get no category, and GetDraws leaves
    // them out of its chances.
    const CharacterConfig* character = m_characterDatabase->FindByType(GachaExtensionMethods::ToCharacterType(type));
    if (!character)
        return GachaProbabilityCategory::None;
    switch (character->GetRarity()) {
    case GachaTier::Common:
        return GachaProbabilityCategory::CommonCharacterTokens;
    case GachaTier::Uncommon:
    case GachaTier::Rare:
        return GachaProbabilityCategory::RareCharacterTokens;
    case GachaTier::Magical:
        return GachaProbabilityCategory::MagicalCharacterTokens;
    case GachaTier::Epic:
        return GachaProbabilityCategory::EpicCharacterTokens;
    case GachaTier::Legendary:
        return GachaProbabilityCategory::LegendaryCharacterTokens;
    }
    return GachaProbabilityCategory::CommonCharacterTokens;
}

bool GachaProbabilityCalculator::IsUnallowedReward(const GachaItem& item, const GachaLootTable::RewardTypes& unallowedRewardTypes)
{
    return std::ranges::count(unallowedRewardTypes, item.rewardType) > 0;
}

GachaProbabilityCategory GachaProbabilityCalculator::GetGachaProbabilityCategory(
    const GachaItem& item, const GachaLootTable::RewardTypes& unallowedRewardTypes, UnallowedRewardTypeHandlingMode handlingMode) const
{
    if (!IsUnallowedReward(item, unallowedRewardTypes))
        return ToLootTableProbabilityCategory(item.rewardType);
    // An unallowed reward counts as gems where it is converted. Otherwise it has no category and
    // disappears from the result.
    return handlingMode == UnallowedRewardTypeHandlingMode::ConversionToGems ? GachaProbabilityCategory::Gems : GachaProbabilityCategory::None;
}

std::vector<GachaProbabilityCalculator::Draws> GachaProbabilityCalculator::GetDraws(const GachaLootTable& lootTable) const
{
    GachaLootTable::RewardTypes unallowed;
    for (const CharacterType character : m_inventory->GetMaxedOutCharacters())
        unallowed.push_back(GachaExtensionMethods::ToRewardType(character));
    const UnallowedRewardTypeHandlingMode mode = GachaExtensionMethods::GetUnAllowedRewardHandlingMode(lootTable.category);
    // Matches the filter of the real draw: maxed-out characters' tokens are only kept out for
    // categories that exclude them. Under conversion they keep their weight and count as gems.
    const auto canBeDrawn = [&](const GachaItem& item) {
        return mode != UnallowedRewardTypeHandlingMode::ExclusionFromLootTable || !IsUnallowedReward(item, unallowed);
    };
    const auto getWeight = [&](const std::vector<GachaItem>& items) {
        int weight = 0;
        for (const GachaItem& item : items)
            weight += canBeDrawn(item) ? item.weight : 0;
        return weight;
    };
    const auto getChances = [&](const std::vector<GachaItem>& items, Draw& draw) {
        std::vector<Chance> chances;
        for (const GachaItem& item : items) {
            // What cannot be drawn must not ask for a chance, or it would take the first place
            // when no weights are set.
            const float chance = canBeDrawn(item) ? draw.GetChance(item.weight) : 0;
            const GachaProbabilityCategory category = GetGachaProbabilityCategory(item, unallowed, mode);
            // A reward without a category is dropped here, but its weight is still in the total,
            // so the chances of a table can add up to less than one.
            if (chance > 0 && category != GachaProbabilityCategory::None)
                chances.push_back({item.rewardType, category, chance});
        }
        return chances;
    };

    int totalWeight = getWeight(lootTable.items);
    // A set counts with its full weight even when some of its items are excluded, because the real
    // draw does not filter sets either.
    for (const GachaItemSet& set : lootTable.sets)
        totalWeight += set.weight;
    // Loose items and sets share this one draw, items first. With a loose item of weight 60 and a
    // set of weight 40 holding weights 1 and 3, the item has 0.6, the set 0.4, and within the set
    // the chances are 0.25 and 0.75.
    Draw first(totalWeight);
    std::vector<Draws> draws{{.chances = getChances(lootTable.items, first)}};
    for (const GachaItemSet& set : lootTable.sets) {
        Draw within(getWeight(set.items));
        draws.push_back({getChances(set.items, within), set.withdrawCount, first.GetChance(set.weight)});
    }
    // A set that never comes up would add nothing to the probabilities, but FindOnlyCharacter
    // would still count its characters.
    std::erase_if(draws, [](const Draws& alternatives) { return alternatives.probability <= 0; });
    return draws;
}

GachaProbabilityCalculator::Probabilities GachaProbabilityCalculator::GetCalculatedProbabilities(const GachaLootTable& lootTable) const
{
    Probabilities probabilities;
    for (const Draws& draws : GetDraws(lootTable)) {
        // Shares are added up by category before the repeated draws are reckoned. Two items of one
        // category at 0.25 each make 0.5, and in two draws 1 - 0.5 * 0.5 = 0.75; reckoned one by
        // one they would give 0.875. The results of the entries can simply be added, because a
        // single draw leads to only one of them.
        Probabilities shares;
        for (const Chance& chance : draws.chances)
            shares[chance.category] += chance.chance;
        // What comes out at least once.
        for (const auto& [category, share] : shares)
            probabilities[category] += (1 - std::pow(1 - share, static_cast<float>(draws.count))) * draws.probability;
    }
    // Of several draws, more than one kind can come out, so their chances need not make a hundred.
    if (std::ranges::none_of(lootTable.sets, [](const GachaItemSet& set) { return set.withdrawCount > 1; }))
        SanitizeToEvenHundred(probabilities);
    return probabilities;
}

std::optional<CharacterType> GachaProbabilityCalculator::FindOnlyCharacter(const GachaLootTable& lootTable, GachaProbabilityCategory category) const
{
    // A set of types, so a character whose tokens stand in several places still counts as one. The
    // character is only told when its tokens belong to this category by themselves, not when they
    // merely count as gems.
    std::set<GachaRewardType> types;
    for (const Draws& draws : GetDraws(lootTable))
        for (const Chance& chance : draws.chances)
            if (chance.category == category)
                types.insert(chance.type);
    // Tokens of those who cannot grow any more may count as gems.
    if (types.size() != 1 || !GachaExtensionMethods::IsCharacterTokens(*types.begin()) || ToLootTableProbabilityCategory(*types.begin()) != category)
        return std::nullopt;
    return GachaExtensionMethods::ToCharacterType(*types.begin());
}

void GachaProbabilityCalculator::SanitizeToEvenHundred(Probabilities& probabilities)
{
    int missing = 100;
    // Three chances of 0.333 round to 33 each, so 1 is missing and numbers are rounded up. With
    // 0.256, 0.256 and 0.488 the sum is 26 + 26 + 49 = 101, so -1 is missing and they are rounded
    // down.
    for (const auto& [category, probability] : probabilities)
        missing -= RoundToPercent(probability);
    const auto roundOtherWay = [&](float probability) { return missing > 0 ? std::ceil(probability * 100) : std::floor(probability * 100); };
    const auto getDistance = [](float probability) { return std::abs(0.5F - probability); };

    // Those nearest to one half give way, so that the change is small beside the number itself.
    std::vector<float*> chosen;
    for (auto& [category, probability] : probabilities) {
        // Skips numbers that would not change. When 1 is missing, 0.336 already shows as 34 and
        // rounding up gives 34 again.
        if (missing == 0 || RoundToPercent(probability) == static_cast<int>(roundOtherWay(probability)))
            continue;
        // No more numbers change than points are missing. In the second example 0.488 pushes out
        // the first 0.256 and becomes 0.48, which makes 26 + 26 + 48. Among equally distant ones
        // the earlier stays, so of three times 0.333 the first becomes 0.34.
        if (static_cast<int>(chosen.size()) == std::abs(missing)) {
            const auto farther = std::ranges::find_if(chosen, [&](const float* other) { return getDistance(*other) > getDistance(probability); });
            if (farther == chosen.end())
                continue;
            chosen.erase(farther);
        }
        chosen.push_back(&probability);
    }
    // Values change only after the choice is made, so that all distances are compared on the
    // original numbers. Each moves by less than one point, so a sum that is far from a hundred
    // stays away from it.
    for (float* probability : chosen)
        *probability = roundOtherWay(*probability) / 100;
}

}
