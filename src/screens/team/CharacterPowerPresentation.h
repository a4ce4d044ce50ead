#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Templates;
class Text;
}

namespace zarn {

class CharacterAbilityElement;
class CharacterConfig;
class ILocalization;

// What a character can do: its power, and how good it is at it.
class CharacterPowerPresentation : public engine::Component {
public:
    // The character has just reached this level: what it has become better at gets one more star.
    void Setup(const CharacterConfig& config, int characterLevel, const ILocalization& localization);
    // The character has just come: its power is told in words.
    void Setup(const CharacterConfig& config, const ILocalization& localization);

private:
    void Inject(engine::Container& container) override;
    void ShowAbility(const CharacterConfig& config, int characterLevel, const ILocalization& localization);

    engine::Ref<CharacterAbilityElement> m_abilityElement;
    engine::Ref<engine::SceneObject> m_statsContainer;
    engine::TemplateName m_statElement;
    engine::Ref<engine::Text> m_descriptionText;
    BOOST_DESCRIBE_CLASS(CharacterPowerPresentation, (Component), (), (), (m_abilityElement, m_statsContainer, m_statElement, m_descriptionText))

    engine::Templates* m_templates = nullptr;
};

}
