#pragma once
#include "engine/scene/Component.h"
#include <vector>

namespace zarn {

// One tier of a badge, with a mark for each of its levels.
class BadgeTierView : public engine::Component {
public:
    // Shows as many marks.
    void SetSubLevelOrdinal(int ordinal);

private:
    std::vector<engine::Ref<engine::SceneObject>> m_tierSubLevelIndicators;
    BOOST_DESCRIBE_CLASS(BadgeTierView, (Component), (), (), (m_tierSubLevelIndicators))
};

}
