/*
 * Holds two ready-made cards, of which Initialize shows one, and passes a tap on to the callback
 * given there.
 */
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

// A card with the power of one character. The two peoples have different ones.
class PowerSelectionButton : public engine::Component {
public:
    void Initialize(const CharacterConfig& config, const ILocalization& localization, engine::Callback<> onSelected);
    // Runs what the last Initialize has stored, so that call has to come first.
    void OnPressed() { m_onPressed(); }

private:
    struct PowerCard {
        engine::Ref<engine::SceneObject> container;
        engine::Ref<engine::Image> powerIcon;
        engine::Ref<engine::Image> characterImage;
        engine::Ref<engine::Text> powerText;
        BOOST_DESCRIBE_CLASS(PowerCard, (), (container, powerIcon, characterImage, powerText), (), ())
    };

    PowerCard m_tirloCard;
    PowerCard m_grobCard;
    // Boost.Describe knows just the members listed here; a new one has to be added to be found by
    // reflection.
    BOOST_DESCRIBE_CLASS(PowerSelectionButton, (Component), (), (), (m_tirloCard, m_grobCard, OnPressed))

    engine::Callback<> m_onPressed;
};

}
