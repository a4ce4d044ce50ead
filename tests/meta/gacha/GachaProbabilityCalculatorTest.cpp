/*
 * Compares the odds shown to players with the weights in the loot tables and with real draws.
 * Small hand-made tables go through the calculator and come out as one line of text in whole
 * percent; the last test draws from the tables of the manager's own config instead. Where tokens
 * should lose their use, the character is raised to its limit first.
 */
#include "meta/gacha/GachaProbabilityCalculator.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/services/PlayerServices.h"
#include <cmath>
#include <gtest/gtest.h>

namespace zarn {

namespace {

using enum GachaRewardType;

// The odds as the player reads them, in whole percent.
class GachaProbabilityCalculatorTest : public testing::Test {
protected:
    GachaProbabilityCalculatorTest() { calculator.Inject(player.services); }

    static std::vector<GachaItem> MakeItems(const std::vector<std::pair<GachaRewardType, int>>& weights)
    {
        std::vector<GachaItem> items;
        for (const auto& [type, weight] : weights) {
            GachaItem& item = items.emplace_back();
            item.rewardType = type;
            item.weight = weight;
        }
        return items;
    }
    std::string Show(const GachaLootTable& table) const
    {
        std::string text;
        for (const auto& [category, probability] : calculator.GetCalculatedProbabilities(table))
            text += std::string(engine::GetEnumeratorName(category)) + " " + std::to_string(std::lrint(probability * 100)) + ", ";
        return text;
    }
    void GrowUp(const char* characterId) { player.characters->CheatSetCharacterLevel(characterId, 1000); }

    const engine::TemporaryFolder folder;
    PlayerServices player{folder.GetPath()};
    GachaProbabilityCalculator calculator;
};

}

TEST_F(GachaProbabilityCalculatorTest, WholePercentagesMakeAHundred)
{
    // Gems take up what rounding leaves over. Thirds give 33 each and 99 in all, so gems show 34;
    // an eighth and seven eighths, 12.5 and 87.5, show as 12 and 88. Coins alone give no entry.
    const std::pair<std::vector<std::pair<GachaRewardType, int>>, std::string> CASES[] = {
        {{{HardCurrency, 1}, {Lives, 1}, {BoosterHammer, 1}}, "Gems 34, Lives 33, PowerUps 33, "},
        {{{HardCurrency, 1}, {Lives, 7}}, "Gems 12, Lives 88, "},
        // 17, 17, 17 and 50 would be one too many.
        {{{HardCurrency, 1}, {Lives, 1}, {BoosterHammer, 1}, {CharacterTokensTirloKavu, 3}},
            "Gems 16, Lives 17, PowerUps 17, CommonCharacterTokens 50, "},
        {{{SoftCurrency, 5}}, ""},
    };
    for (const auto& [weights, shown] : CASES)
        EXPECT_EQ(Show({.items = MakeItems(weights)}), shown);
}

TEST_F(GachaProbabilityCalculatorTest, TokensOfThoseWhoCannotGrowAreGemsOrAreNotThere)
{
    GachaLootTable table{.items = MakeItems({{CharacterTokensTirloKavu, 2}, {HardCurrency, 4}, {BoosterHammer, 4}})};
    GrowUp("tirlo_kavu");
    // The token weight of 2 joins the gems: 6 of 10 against 4 of 10. As Premium the tokens leave
    // the table, and 4 against 4 remain.
    EXPECT_EQ(Show(table), "Gems 60, PowerUps 40, ");
    table.category = LootTableCategory::Premium;
    EXPECT_EQ(Show(table), "Gems 50, PowerUps 50, ");

    // Behind the guest stand those who come when he has grown up.
    table.items = MakeItems({{CharacterTokensTirloKavu, 100}, {BoosterHammer, 0}, {HardCurrency, 0}});
    // With the tokens gone both remaining weights are 0, and the whole hundred goes to the first
    // of them.
    EXPECT_EQ(Show(table), "PowerUps 100, ");
}

TEST_F(GachaProbabilityCalculatorTest, OfASetItCountsWhatComesOutAtLeastOnce)
{
    GachaItemSet set;
    set.weight = 1;
    set.withdrawCount = 2;
    set.items = MakeItems({{HardCurrency, 1}, {Lives, 1}});
    // The set comes up half the time. Two draws both miss the gems with 1/2 * 1/2 = 1/4, so gems
    // appear in 3/4 of the sets: 0.5 * 0.75 is 37.5 percent, shown as 38. The sum exceeds 100
    // because one set can hold both rewards.
    EXPECT_EQ(Show({.items = MakeItems({{BoosterHammer, 1}}), .sets = {set}}), "PowerUps 50, Gems 38, Lives 38, ");
}

// Whoever opens many of the game's own piñatas gets what the odds promise.
TEST_F(GachaProbabilityCalculatorTest, TheGameDrawsAsItPromises)
{
    constexpr int DRAWS = 20000;
    GrowUp("tirlo_kavu");
    for (const GachaLootTable& table : player.gacha->GetConfig().GetLootTables()) {
        if (!table.fixedOrderSets.empty())
            continue;
        SCOPED_TRACE(table.tableName);
        const GachaLootTable::RewardTypes filteredOut = player.gacha->GetRewardTypesToFilterOut(table.category);
        std::map<GachaProbabilityCategory, int> counts;
        for (const GachaItem& item :
            player.gacha->ExchangeMaxedOutCharacterTokens(table.WithdrawItems(DRAWS, player.gacha->GetRandomGenerator(), filteredOut)))
            ++counts[calculator.ToLootTableProbabilityCategory(item.rewardType)];
        const GachaProbabilityCalculator::Probabilities promised = calculator.GetCalculatedProbabilities(table);
        // Has to come before the loop, where counts[category] would add a missing category with 0.
        // It also catches a category that was drawn but not promised.
        EXPECT_EQ(counts.size(), promised.size());
        for (const auto& [category, probability] : promised)
            EXPECT_NEAR(static_cast<double>(counts[category]) / DRAWS, probability, 0.015) << engine::GetEnumeratorName(category);
    }
}

}
