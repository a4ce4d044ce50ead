/*
 * Follows one player's character tokens from the gift to the unlocked and upgraded character. Each
 * gift is deposited in the inventory, and the number of that deposit is handed to the database,
 * which spends the tokens as far as they reach. The steps build on each other: tokens left by one
 * gift count for the next, and the analytics events are read after the first two gifts.
 */
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "tests/services/PlayerServices.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace zarn {

namespace {

const std::string DRIS = "tirlo_dris";

}

TEST(CharacterDatabase, TokensLeadAsFarAsTheyReach)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    player.orvel.isOnline = true;
    CharacterDatabase& characters = *player.characters;
    EXPECT_EQ(characters.GetActiveLeftCharacter(), "tirlo_kavu");
    EXPECT_TRUE(characters.IsCharacterUnlocked("tirlo_kavu"));

    const CharacterConfig& dris = *characters.FindById(DRIS);
    const int price = dris.GetUnlockPrice();
    // Enough for the unlock and for the upgrades from level 1 to 2 and from 2 to 3, with one token
    // to spare. The entry of a level holds the cost of leaving it. With a price of 10 and costs of
    // 20 and 30 this would be 61.
    const int tokens = price + dris.GetLevelConfig(1).UpgradeCost + dris.GetLevelConfig(2).UpgradeCost + 1;
    const auto give = [&](int count) {
        const std::int64_t deposit = player.inventory->Apply<InventoryDepositOperation>("Gift", ItemType::CharacterTokens, count, DRIS);
        std::string steps;
        characters.AutoUpgradeCharacter(
            DRIS, deposit, [&](const CharacterConfig&) { steps += "unlocked "; }, [&](const CharacterConfig&) { steps += "upgraded "; });
        return steps;
    };
    EXPECT_EQ(give(price - 1), "");
    EXPECT_FALSE(characters.IsCharacterUnlocked(DRIS));
    EXPECT_FALSE(characters.HasUpgradeableCharacters());
    // This gift brings the sum of both to exactly the planned number, so it only leads to level 3
    // if the tokens of the first were kept.
    EXPECT_EQ(give(tokens - (price - 1)), "unlocked upgraded upgraded ");
    EXPECT_EQ(characters.GetCharacterLevel(DRIS), 3);
    EXPECT_EQ(characters.GetTokens(DRIS), 1);
    EXPECT_EQ(characters.GetActiveLeftCharacter(), DRIS) << "whoever is new plays next";
    EXPECT_THAT(characters.GetRecentlyUpgradedCharacters(), ElementsAre(DRIS));

    std::vector<std::string> told;
    for (const TestAnalytics::Event& event : player.orvel.analytics.events)
        told.push_back(event.parameters.at("action") + " " + event.parameters.at("action_sub2"));
    // The unlock is reported with the character's id, the upgrades with its type.
    EXPECT_THAT(told, ElementsAre("unlock tirlo_dris_unlock", "lvl_up TirloDris_lvl_up", "lvl_up TirloDris_lvl_up"));

    characters.CheatSetCharacterLevel(DRIS, dris.GetMaxLevel());
    EXPECT_EQ(give(10'000), "");
    EXPECT_FALSE(characters.UnlockCharacter(dris, 0));
    EXPECT_FALSE(characters.HasUpgradeableCharacters()) << "Dris cannot grow any more";

    // A Grob takes the right side, so the Tirlo who plays on the left keeps his place.
    const std::int64_t deposit = player.inventory->Apply<InventoryDepositOperation>("Gift", ItemType::CharacterTokens, 10, "grob_tolk");
    characters.AutoUpgradeCharacter("grob_tolk", deposit);
    EXPECT_EQ(characters.GetActiveRightCharacter(), "grob_tolk");
    EXPECT_EQ(characters.GetActiveLeftCharacter(), DRIS);
}

}
