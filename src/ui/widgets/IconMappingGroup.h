#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include <vector>

namespace zarn {

// A list of pictures that data refers to by an id of its own, such as those of the daily quests.
class IconMappingGroup {
public:
    struct IconIdPair {
        std::string id;
        engine::ImageName icon;
    };

    virtual ~IconMappingGroup() = default;

    // Empty, with an error in the log, when there is none.
    virtual engine::ImageName GetIcon(std::string_view id) const;

protected:
    static engine::ImageName Find(std::string_view id, const std::vector<IconIdPair>& icons);

    std::vector<IconIdPair> m_icons;
    BOOST_DESCRIBE_CLASS(IconMappingGroup, (), (), (m_icons), ())
};
BOOST_DESCRIBE_STRUCT(IconMappingGroup::IconIdPair, (), (id, icon))

}
