#pragma once
#include "meta/offers/BundleItem.h"
#include "services/config/OrvelConfig.h"
#include <vector>

namespace zarn {

struct PlayerLevelConfig {
    int xpRequired = 0;
    std::vector<BundleItem> rewards = {};
};
BOOST_DESCRIBE_STRUCT(PlayerLevelConfig, (), (xpRequired, rewards))

struct PlayerProfileData {
    int maxLevel = 1;
    // For every level of the saga that is won for the first time.
    int xpPerSagaLevelWin = 0;
    // The first entry leads from level 1 to level 2.
    std::vector<PlayerLevelConfig> levels = {};
};
BOOST_DESCRIBE_STRUCT(PlayerProfileData, (), (maxLevel, xpPerSagaLevelWin, levels))

// What each of the player's own levels costs in experience, and what it gives.
class PlayerProfileConfig : public ConfigSection<PlayerProfileData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Player Profile Config"; }
    std::string_view GetConfigName() const override { return "PlayerProfileConfig"; }

    int GetMaxPlayerLevel() const { return GetData().maxLevel; }
    // The step that leaves the current level. Throws when there is none.
    const PlayerLevelConfig& GetConfigForNextLevel(int currentLevel) const;
    // 0 at the highest level.
    int GetRequiredXpForNextLevel(int currentLevel) const;

    // For whoever fills in the table: tokens may be named as in a piñata, such as "CharacterTokensGrobTolk". Afterwards they are named as in
    // the inventory.
    void ConvertIds();
};

}
