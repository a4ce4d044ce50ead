#include "meta/profile/PlayerProfileConfig.h"
#include <stdexcept>

namespace zarn {

const PlayerLevelConfig& PlayerProfileConfig::GetConfigForNextLevel(int currentLevel) const
{
    if (currentLevel < 1 || currentLevel > static_cast<int>(GetData().levels.size()))
        throw std::out_of_range("no player level follows level " + std::to_string(currentLevel));
    return GetData().levels[static_cast<std::size_t>(currentLevel - 1)];
}

int PlayerProfileConfig::GetRequiredXpForNextLevel(int currentLevel) const
{
    return currentLevel > 0 && currentLevel < GetMaxPlayerLevel() ? GetConfigForNextLevel(currentLevel).xpRequired : 0;
}

}
