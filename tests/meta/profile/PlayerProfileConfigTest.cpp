/*
 * Checks which experience a level asks for, and that token ids from the profile data are turned
 * into the inventory's form.
 */
#include "meta/profile/PlayerProfileConfig.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(PlayerProfileConfig, OnlyLevelsWithAnotherOneAboveCostExperience)
{
    const PlayerProfileConfig config(std::make_shared<const PlayerProfileData>(
        PlayerProfileData{.maxLevel = 3, .levels = {{.xpRequired = 100}, {.xpRequired = 200}, {.xpRequired = 300}}}));
    // Level 1 reads the first entry and level 2 the second. Level 3 is the highest, so its 300 are
    // ignored, and level 0 has no entry.
    for (const auto& [level, xp] : {std::pair(0, 0), {1, 100}, {2, 200}, {3, 0}})
        EXPECT_EQ(config.GetRequiredXpForNextLevel(level), xp) << level;
}

TEST(PlayerProfileConfig, NamesTokensAsTheInventoryDoes)
{
    const PlayerProfileData data{.levels = {{.rewards = {{ItemType::CharacterTokens, "CharacterTokensGrobTolk", 5},
                                                 {ItemType::CharacterTokens, "tirlo_dris", 5}, {ItemType::PowerUp, "hammer", 1}}}}};
    PlayerProfileConfig config(std::make_shared<const PlayerProfileData>(data));
    // Rewrites token ids of the long form; those already converted, and other item types, stay as
    // they are.
    config.ConvertIds();
    const std::vector<BundleItem>& rewards = config.GetData().levels[0].rewards;
    EXPECT_EQ(rewards[0].id, "grob_tolk");
    EXPECT_EQ(rewards[1].id, "tirlo_dris");
    EXPECT_EQ(rewards[2].id, "hammer");
}

}
