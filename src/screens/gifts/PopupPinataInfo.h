#pragma once
#include "meta/gacha/GachaConfig.h"
#include "meta/gacha/GachaProbabilityCalculator.h"
#include "ui/popups/Popup.h"

namespace engine {
class Figure;
class Figures;
class Templates;
class Text;
}

namespace zarn {

class CharacterDatabase;
class GachaManager;
class IconConfig;

struct PinataInfoProperties {
    Pinata offer{};
    // It is the free one of the day, which has other presents.
    bool isFree = false;
    // When it has closed, in whatever way.
    engine::Callback<> onClose{};
};

// Tells what can be in a piñata, and how likely it is.
class PopupPinataInfo : public PopupWith<PinataInfoProperties> {
public:
    void DebugOpen() override;

private:
    // How one kind of reward is shown. Kinds without a row are not.
    struct ProbabilityElementConfig {
        GachaProbabilityCategory category = GachaProbabilityCategory::None;
        engine::ImageName sprite;
        // Takes the picture's place, if there is one.
        engine::TemplateName sceneObject;
        std::string localizationKey;
        BOOST_DESCRIBE_CLASS(ProbabilityElementConfig, (), (category, sprite, sceneObject, localizationKey), (), ())
    };

    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnExitClosing() override;
    void AddRow(const ProbabilityElementConfig& config, float probability, std::optional<CharacterType> character);

    std::vector<ProbabilityElementConfig> m_configs;
    engine::Ref<engine::Text> m_pinataName;
    engine::TemplateName m_row;
    engine::Ref<engine::SceneObject> m_rows;
    engine::Ref<engine::Figure> m_pinata;
    BOOST_DESCRIBE_CLASS(PopupPinataInfo, (Popup), (), (), (m_configs, m_pinataName, m_row, m_rows, m_pinata))

    const CharacterDatabase* m_characters = nullptr;
    const IconConfig* m_icons = nullptr;
    engine::Templates* m_templates = nullptr;
    engine::Figures* m_figures = nullptr;
    const GachaManager* m_gachaManager = nullptr;
    const GachaProbabilityCalculator* m_calculator = nullptr;
};

}
