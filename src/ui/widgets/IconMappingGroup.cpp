/*
 * Looks an icon up by its id, from the front of a list, so of two entries with the same id the
 * first counts.
 */
#include "ui/widgets/IconMappingGroup.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::IconMappingGroup>;

namespace zarn {

engine::ImageName IconMappingGroup::GetIcon(std::string_view id) const
{
    const engine::ImageName icon = Find(id, m_icons);
    // An entry that is there but has an empty icon is reported just like an unknown id.
    if (icon.IsEmpty())
        engine::LogError("Could not fetch icon for ID '" + std::string(id) + "'");
    return icon;
}

engine::ImageName IconMappingGroup::Find(std::string_view id, const std::vector<IconIdPair>& icons)
{
    const auto found = std::ranges::find(icons, id, &IconIdPair::id);
    return found == icons.end() ? engine::ImageName() : found->icon;
}

}
