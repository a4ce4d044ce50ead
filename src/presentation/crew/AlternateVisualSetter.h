#pragma once
#include "engine/scene/SceneObject.h"

namespace zarn {

// A booster's shot that looks different when Navra shoots it, who borrows those of her friends.
class AlternateVisualSetter : public engine::Component {
public:
    void SetAlternate(bool useAlternate);

private:
    engine::Ref<engine::SceneObject> m_defaultStyle;
    engine::Ref<engine::SceneObject> m_alternateStyle;
    BOOST_DESCRIBE_CLASS(AlternateVisualSetter, (Component), (), (), (m_defaultStyle, m_alternateStyle))
};

}
