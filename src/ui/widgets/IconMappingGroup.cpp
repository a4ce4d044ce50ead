#include "ui/widgets/IconMappingGroup.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::IconMappingGroup>;

namespace zarn {

engine::ImageName IconMappingGroup::GetIcon(std::string_view id) const
{
    const auto found = std::ranges::find(m_icons, id, &IconIdPair::id);
    if (found != m_icons.end())
        return found->icon;
    engine::LogError("Could not fetch icon for ID '" + std::string(id) + "'");
    return {};
}

}
