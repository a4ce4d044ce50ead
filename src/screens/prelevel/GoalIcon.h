#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Templates;
}

namespace zarn {

// Shows what a level asks for: somebody who moves, if the goal has such a figure, or else a picture.
class GoalIcon : public engine::Component {
public:
    // Without either, the picture of the template stays.
    void Show(engine::TemplateName animatedCharacter, engine::ImageName image);

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::Image> m_goalImage;
    engine::Ref<engine::SceneObject> m_goalAnimationProxy;
    BOOST_DESCRIBE_CLASS(GoalIcon, (Component), (), (), (m_goalImage, m_goalAnimationProxy))

    engine::Templates* m_templates = nullptr;
};

}
