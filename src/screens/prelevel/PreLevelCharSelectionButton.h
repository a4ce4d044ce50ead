#pragma once
#include "screens/prelevel/SelectionButton.h"

namespace engine {
class Text;
}

namespace zarn {

class CharacterConfig;
class CharacterDatabase;
class CharacterUpgradeProgressBar;
class ILocalization;

// A character that could come along into the next level. Of one that the player has not met yet, it shows what is missing.
class PreLevelCharSelectionButton : public SelectionButton {
public:
    void Setup(const CharacterConfig& config, const CharacterDatabase& database, bool recommended, bool showLevel, const ILocalization& localization);
    // Asks the player to choose somebody.
    void SetupEmptyCharacter(bool isTirlo);

private:
    float GetSelectedScale() const override { return 1.1F; }
    void Hide(engine::SceneObject& target, engine::Vec2 scale, float duration, engine::Tween& tween) override;
    void ShowBackground(bool isTirlo, bool isGrob);

    engine::Ref<engine::SceneObject> m_recommendedLabel;
    engine::Ref<engine::Text> m_recommendedText;
    engine::Ref<CharacterUpgradeProgressBar> m_progressBar;
    engine::Ref<engine::Image> m_tirlosBg;
    engine::Ref<engine::Image> m_grobsBg;
    engine::Ref<engine::Image> m_shine;
    engine::Ref<engine::SceneObject> m_tirloSelect;
    engine::Ref<engine::SceneObject> m_grobSelect;
    engine::Color m_inactiveColor{0.5F, 0.5F, 0.5F, 1};
    BOOST_DESCRIBE_CLASS(PreLevelCharSelectionButton, (SelectionButton), (), (),
        (m_recommendedLabel, m_recommendedText, m_progressBar, m_tirlosBg, m_grobsBg, m_shine, m_tirloSelect, m_grobSelect, m_inactiveColor))
};

}
