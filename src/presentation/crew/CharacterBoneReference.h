#pragma once
#include "engine/scene/SceneObject.h"

namespace zarn {

// The places on a character's figure where something can be shown, for content that needs to name them.
class CharacterBoneReference : public engine::Component {
public:
    const std::vector<engine::Ref<engine::SceneObject>>& GetVisualizationRoots() const { return m_visualizationRoots; }

private:
    std::vector<engine::Ref<engine::SceneObject>> m_visualizationRoots;
    BOOST_DESCRIBE_CLASS(CharacterBoneReference, (Component), (), (), (m_visualizationRoots))
};

}
