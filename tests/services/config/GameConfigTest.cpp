/*
 * Checks that a new remote configuration changes the sections it names, and that power-ups open by
 * level accordingly.
 */
#include "services/config/GameConfig.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(GameConfig, TakesOverWhatANewConfigurationHasAndKeepsTheRest)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    const GameConfig& config = *player.config;
    const auto rewards = config.GetRewardConfig().GetConfigData();
    // The text has no rewardConfig, so the rewards read before it must still be the same
    // afterwards.
    player.remoteConfig->SetFromJson(R"({"gameConfig": {"featureUnlocks": [{"sagaLevel": 5, "unlockedFeature": "Powerup_Hammer"}]}})");
    EXPECT_EQ(config.GetRewardConfig().GetConfigData(), rewards);

    // A level opens what it promises once it is won.
    EXPECT_FALSE(config.CanUsePowerUp(PowerUp::Hammer, 5));
    // An unlock at sagaLevel 5 is closed at 5 and open from 6. The hammer counts as InLevel, so it
    // opens nothing for PreLevel.
    EXPECT_TRUE(config.CanUsePowerUp(PowerUp::Hammer, 6));
    EXPECT_TRUE(config.AtLeastOnePowerUpUnlocked(PowerUpType::InLevel, 6));
    EXPECT_FALSE(config.AtLeastOnePowerUpUnlocked(PowerUpType::PreLevel, 6));
}

}
