#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class CharacterConfig;
class ILocalization;

// A card with the power of one character.
class PowerSelectionButton : public engine::Component {
public:
    void Initialize(const CharacterConfig& config, const ILocalization& localization, engine::Callback<> onSelected);
    void OnPressed() { m_onPressed(); }

private:
    engine::Ref<engine::Image> m_powerIcon;
    engine::Ref<engine::Image> m_characterImage;
    engine::Ref<engine::Text> m_powerText;
    BOOST_DESCRIBE_CLASS(PowerSelectionButton, (Component), (), (), (m_powerIcon, m_characterImage, m_powerText, OnPressed))

    engine::Callback<> m_onPressed;
};

}
