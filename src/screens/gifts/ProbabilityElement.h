#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <string_view>

namespace engine {
class Image;
class Text;
}

namespace zarn {

// One kind of reward, and how likely it is.
class ProbabilityElement : public engine::Component {
public:
    void SetImage(engine::ImageName picture);
    // Something else stands in the picture's place.
    void ReplaceImage(engine::SceneObject& object);
    void SetDescription(std::string_view text);
    // From 0 to 1.
    void SetProbability(float probability);

private:
    engine::Ref<engine::Image> m_image;
    engine::Ref<engine::Text> m_description;
    engine::Ref<engine::Text> m_probability;
    BOOST_DESCRIBE_CLASS(ProbabilityElement, (Component), (), (), (m_image, m_description, m_probability))
};

}
