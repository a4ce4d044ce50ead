/*
 * Finds pictures for items by walking through the configured lists, where the first match wins.
 * The pointers handed out lead into this config's own vectors, so they hold only while the config
 * lives and those lists stay unchanged.
 */
#include "foundation/definitions/IconConfig.h"
#include "engine/core/RecordCode.h"
#include "engine/core/TextFormatter.h"

template struct engine::Record<zarn::IconConfig>;

namespace zarn {

const IconConfig::IconMapping* IconConfig::FindIcon(ItemType itemType, std::string_view id) const
{
    // An entry with the same type and id in a later list is hidden by the earlier one.
    for (const auto* icons : {&m_iapGraphics, &m_powerupGraphics, &m_scrollLockGraphics, &m_newLevelFeatures})
        for (const IconMapping& icon : *icons)
            if (icon.itemType == itemType && icon.id == id)
                return &icon;
    engine::LogWarning(engine::FormatText("Icon type={0} id='{1}' not found", engine::GetEnumeratorName(itemType), id));
    return nullptr;
}

engine::ImageName IconConfig::GetIconSprite(PowerUp powerUp) const
{
    const std::string id = PowerUpMethods::GetId(powerUp);
    // Compares the id alone, whatever the entry's item type. A value outside the power-up table
    // doesn't get this far, since GetId throws for it.
    for (const IconMapping& icon : m_powerupGraphics)
        if (icon.id == id)
            return icon.sprite;
    return {};
}

const IconConfig::RewardConfig* IconConfig::GetRewardConfig(ItemType itemType, std::string_view itemId) const
{
    for (const RewardConfig& reward : m_rewardConfigs)
        if (reward.itemType == itemType && reward.itemId == itemId)
            return &reward;
    return nullptr;
}

}
