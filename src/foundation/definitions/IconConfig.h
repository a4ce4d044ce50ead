#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include "foundation/definitions/ItemType.h"
#include "foundation/definitions/PowerUp.h"
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// Which picture stands for which item, wherever the game shows one.
class IconConfig {
public:
    struct IconMapping {
        ItemType itemType = ItemType::Unknown;
        std::string id;
        engine::ImageName sprite;
    };
    struct RewardConfig {
        ItemType itemType = ItemType::Unknown;
        std::string itemId;
        engine::ImageName icon;
    };

    const std::vector<IconMapping>& GetIapIcons() const { return m_iapGraphics; }
    const std::vector<IconMapping>& GetPowerupIcons() const { return m_powerupGraphics; }
    const std::vector<IconMapping>& GetScrollLockIcons() const { return m_scrollLockGraphics; }
    // What appears in a level for the first time.
    const std::vector<IconMapping>& GetNewLevelFeatures() const { return m_newLevelFeatures; }

    // Searches the icons of products, power-ups, scroll locks and new features, in this order. None, with a warning in
    // the log, when there is no such icon.
    const IconMapping* FindIcon(ItemType itemType, std::string_view id) const;
    // Empty when the power-up has no icon.
    engine::ImageName GetIconSprite(PowerUp powerUp) const;
    // None when the item is never shown as a reward.
    const RewardConfig* GetRewardConfig(ItemType itemType, std::string_view itemId) const;

private:
    std::vector<IconMapping> m_iapGraphics;
    std::vector<IconMapping> m_powerupGraphics;
    std::vector<IconMapping> m_scrollLockGraphics;
    std::vector<RewardConfig> m_rewardConfigs;
    std::vector<IconMapping> m_newLevelFeatures;

    BOOST_DESCRIBE_CLASS(IconConfig, (), (), (), (m_iapGraphics, m_powerupGraphics, m_scrollLockGraphics, m_rewardConfigs, m_newLevelFeatures))
};
BOOST_DESCRIBE_STRUCT(IconConfig::IconMapping, (), (itemType, id, sprite))
BOOST_DESCRIBE_STRUCT(IconConfig::RewardConfig, (), (itemType, itemId, icon))

}
