#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <string_view>

namespace engine {
class Image;
class Text;
}

namespace zarn {

// Says how many bubbles of which kind charge a character, and what it then does.
class CharacterAbilityElement : public engine::Component {
public:
    void Initialize(std::string_view abilityName, engine::ImageName bubbleIcon, engine::ImageName abilityIcon, int bubbleCount, engine::ImageName arrow);

private:
    engine::Ref<engine::Text> m_abilityName;
    engine::Ref<engine::Image> m_bubble;
    engine::Ref<engine::Image> m_ability;
    engine::Ref<engine::Text> m_bubbleCount;
    engine::Ref<engine::Image> m_arrow;
    BOOST_DESCRIBE_CLASS(CharacterAbilityElement, (Component), (), (), (m_abilityName, m_bubble, m_ability, m_bubbleCount, m_arrow))
};

}
