#include "meta/profile/PlayerProfileConfig.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(PlayerProfileConfig, NamesTokensAsTheInventoryDoes)
{
    const PlayerProfileData data{.levels = {{.rewards = {{ItemType::CharacterTokens, "CharacterTokensGrobTolk", 5},
                                                 {ItemType::CharacterTokens, "tirlo_dris", 5}, {ItemType::PowerUp, "hammer", 1}}}}};
    PlayerProfileConfig config(std::make_shared<const PlayerProfileData>(data));
    config.ConvertIds();
    const std::vector<BundleItem>& rewards = config.GetData().levels[0].rewards;
    EXPECT_EQ(rewards[0].id, "grob_tolk");
    EXPECT_EQ(rewards[1].id, "tirlo_dris");
    EXPECT_EQ(rewards[2].id, "hammer");
}

}
