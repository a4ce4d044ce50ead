/*
 * Looks up the step from one player level to the next and turns token rewards into the inventory's
 * naming.
 */
#include "meta/profile/PlayerProfileConfig.h"
#include "engine/core/Enumeration.h"
#include "meta/gacha/GachaRewardType.h"
#include <stdexcept>

namespace zarn {

const PlayerLevelConfig& PlayerProfileConfig::GetConfigForNextLevel(int currentLevel) const
{
    if (currentLevel < 1 || currentLevel > static_cast<int>(GetData().levels.size()))
        throw std::out_of_range("no player level follows level " + std::to_string(currentLevel));
    // Level 1 reads entry 0, level 2 entry 1.
    return GetData().levels[static_cast<std::size_t>(currentLevel - 1)];
}

int PlayerProfileConfig::GetRequiredXpForNextLevel(int currentLevel) const
{
    // The table needs at least maxLevel - 1 entries, or the lookup throws below the highest level.
    return currentLevel > 0 && currentLevel < GetMaxPlayerLevel() ? GetConfigForNextLevel(currentLevel).xpRequired : 0;
}

void PlayerProfileConfig::ConvertIds()
{
    // Changes a copy and swaps it in at the end, so holders of the former data see no ids change.
    auto data = std::make_shared<PlayerProfileData>(GetData());
    for (PlayerLevelConfig& level : data->levels)
        for (BundleItem& reward : level.rewards)
            if (const auto type = engine::FindEnumerator<GachaRewardType>(reward.id); type && reward.type == ItemType::CharacterTokens)
                reward.id = GachaExtensionMethods::ToInventoryItem(*type, reward.amount).id;
    SetConfigData(std::move(data));
}

}
