/*
 * Checks what the loot tables give out and where it goes in the inventory. Chance is replaced by a
 * counter, so that the drawn letters show which numbers belong to which item. Presents of a fixed
 * order are tested with real player services instead, since their progress has to be saved under
 * the name of the table.
 */
#include "engine/core/Enumeration.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/IGameRandom.h"
#include "meta/gacha/GachaManager.h"
#include "tests/services/PlayerServices.h"
#include <gmock/gmock.h>

namespace zarn {

namespace {

// Gives one number after the other.
class CountingRandom : public IGameRandom {
public:
    // The upper bound is excluded, so Range(0, 6) gives 0 to 5 and then starts over. An empty
    // range returns its lower bound, which avoids a division by zero and uses up no number.
    int Range(int min, int max) override { return max <= min ? min : min + m_next++ % (max - min); }

private:
    int m_next = 0;
};

// Each label is one letter.
GachaItem MakeItem(const std::string& label, int weight, GachaRewardType type = GachaRewardType::SoftCurrency)
{
    GachaItem item;
    item.id = label;
    item.weight = weight;
    item.rewardType = type;
    return item;
}

GachaItemSet MakeSet(std::vector<GachaItem> items, int weight = 0, int withdrawCount = 2)
{
    GachaItemSet set;
    set.items = std::move(items);
    set.weight = weight;
    set.withdrawCount = withdrawCount;
    return set;
}

std::string Spell(const std::vector<GachaItem>& basket)
{
    std::string letters;
    for (const GachaItem& item : basket)
        letters += item.id;
    return letters;
}

}

TEST(GachaLootTable, TheLastAlternativeOwnsTheLowestNumbers)
{
    const GachaItem a = MakeItem("a", 1), b = MakeItem("b", 2, GachaRewardType::HardCurrency), c = MakeItem("c", 3);
    const GachaItem never = MakeItem("n", 0, GachaRewardType::Lives);
    const struct {
        std::vector<GachaItem> items;
        GachaLootTable::RewardTypes filteredOut;
        std::string drawn;
    } CASES[] = {
        {{a, b, c}, {}, "cccbba"},
        {{a, b, c}, {GachaRewardType::HardCurrency}, "cccacc"},
        {{never, a}, {}, "aaaaaa"},
        {{never, never}, {}, "nnnnnn"},
        {{never}, {GachaRewardType::Lives}, ""},
    };
    for (const auto& [items, filteredOut, drawn] : CASES) {
        CountingRandom random;
        EXPECT_EQ(Spell(GachaLootTable{.items = items}.WithdrawItems(6, random, filteredOut)), drawn);
    }

    CountingRandom random;
    // Sets follow the items and so own the lower numbers. With weights 1 and 1 the number 0 picks
    // the set, which then gives three items for one withdrawal.
    const GachaLootTable withSet{.items = {a}, .sets = {MakeSet({MakeItem("d", 1)}, 1, 3)}};
    EXPECT_EQ(Spell(withSet.WithdrawItems(1, random)), "ddd");
}

TEST(GachaLootTable, PresentsOfAFixedOrderComeFirstAndAcrossRestarts)
{
    const engine::TemporaryFolder folder;
    const GachaLootTable onlyPresents{
        .tableName = "presents", .fixedOrderSets = {MakeSet({MakeItem("a", 0), MakeItem("b", 0)}), MakeSet({MakeItem("c", 0)})}};
    GachaLootTable thenChance = onlyPresents;
    thenChance.tableName = "chance";
    thenChance.items = {MakeItem("x", 1)};

    std::string first, second;
    for (int opened = 0; opened < 5; opened++) {
        // A new player over the same folder in each round, so the place in the order has to come
        // from saved data.
        PlayerServices player(folder.GetPath());
        // Neither the count nor what is filtered out matters to presents.
        first += Spell(onlyPresents.WithdrawItems(1, *player.gacha, {GachaRewardType::SoftCurrency})) + " ";
        second += Spell(thenChance.WithdrawItems(1, *player.gacha, {})) + " ";
        player.Step();
    }
    // With nothing but presents the two sets take turns without end. With an item in the table,
    // each comes once and then chance takes over.
    EXPECT_THAT(first, testing::MatchesRegex("(ab|ba) c (ab|ba) c (ab|ba) "));
    EXPECT_THAT(second, testing::MatchesRegex("(ab|ba) c x x x "));

    // Earlier versions may have had more of them.
    const PlayerServices player(folder.GetPath());
    // A saved place of 20 is beyond the two sets and must not be used as an index. It leads back
    // to the first set, as 20 is a multiple of 2.
    player.gacha->SaveLootTableProgress("presents", 20);
    EXPECT_THAT(Spell(onlyPresents.WithdrawItems(1, *player.gacha, {})), testing::AnyOf("ab", "ba"));
}

TEST(GachaLootTable, EveryRewardHasItsPlaceInTheInventory)
{
    using namespace GachaExtensionMethods;
    const std::pair<GachaRewardType, BundleItem> CASES[] = {
        {GachaRewardType::SoftCurrency, {ItemType::SoftCurrency, "", 7}},
        {GachaRewardType::Lives, {ItemType::Lives, "", 7}},
        {GachaRewardType::UnlimitedLives, {ItemType::Lives, "unlimited", 7}},
        {GachaRewardType::CharacterTokensGrobTolk, {ItemType::CharacterTokens, "grob_tolk", 7}},
        {GachaRewardType::BoosterSuperSwap, {ItemType::PowerUp, "super_swap", 7}},
    };
    for (const auto& [type, item] : CASES)
        EXPECT_EQ(ToInventoryItem(type, 7), item) << item.id;
    // Converts each character to its reward type and back, leaving out the first enumerator.
    for (const auto& [character, name] : engine::GetEnumerators<CharacterType>().subspan(1))
        EXPECT_EQ(ToCharacterType(ToRewardType(character)), character) << name;

    const auto getError = [](auto call) -> std::string {
        try {
            call();
            // Returned when nothing was thrown, so that a missing error shows up as a wrong text.
            return "none";
        } catch (const std::logic_error& error) {
            return error.what();
        }
    };
    EXPECT_EQ(getError([] { ToCharacterType(GachaRewardType(18)); }), "Reward type 18 is not character");
    EXPECT_EQ(getError([] { ToInventoryItem(GachaRewardType::Unknown, 1); }), "Cannot convert Unknown to inventory type");
}

}
