#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Popup.h"

namespace engine {
class Button;
class Figure;
class Image;
class Templates;
class Text;
}

namespace zarn {

class AssetBundleManager;
class CharacterAbilityElement;
class CharacterConfig;
class CharacterDatabase;
class CharacterPowerPresentation;
class CharacterUpgradeProgressBar;
class CollectionCharacter;
class TooltipSpawner;
class ValueToText;

// A character's own page: what it can do, how good it is at it, and how far it is from its next level.
class PopupCharacterDetail : public Popup {
public:
    using Popup::Open;
    // The card is told when the character grows here; there may be none.
    void Open(const CharacterConfig& character, CollectionCharacter* collectionCharacter);
    // Another character each time.
    void DebugOpen() override;

private:
    // The character as it is when the page opens.
    struct Model {
        std::string characterName{};
        int characterLevel = 0;
        int characterMaxLevel = 0;
        int materialsCollectedForUpgrade = 0;
        int materialsRequiredForUpgrade = 0;
        const CharacterConfig* character = nullptr;
        std::string abilityName{};
        engine::ImageName abilityImage{};
        engine::ImageName bubbleImage{};
        int bubbleCount = 0;
        engine::ImageName arrow{};
    };

    void Inject(engine::Container& container) override;
    void UpdateView() override;

    Model MakeModel(const CharacterConfig& character) const;
    void ShowProgress();
    // What has become better since that level gets one more star.
    void ShowStats(int levelBefore);
    void ShowCharacter();
    // The figure takes the place of the picture as soon as it can be had.
    void SetCharacterImage();
    void OnUpgradeTapped();

    engine::Ref<engine::Text> m_levelLabel;
    engine::Ref<engine::Text> m_characterNameText;
    engine::Ref<ValueToText> m_characterLevelText;
    engine::Ref<CharacterUpgradeProgressBar> m_upgradeBar;
    engine::Ref<CharacterAbilityElement> m_abilityElement;
    engine::Ref<engine::SceneObject> m_backgroundProxy;
    engine::TemplateName m_tirloBackground;
    engine::TemplateName m_grobBackground;
    engine::Ref<engine::Image> m_characterImage;
    engine::Ref<engine::SceneObject> m_characterAnimationRoot;
    engine::Ref<engine::SceneObject> m_statsContainer;
    engine::TemplateName m_statElement;
    engine::Ref<TooltipSpawner> m_abilityTooltip;
    engine::Ref<engine::Button> m_upgradeButton;
    BOOST_DESCRIBE_CLASS(PopupCharacterDetail, (Popup), (), (),
        (m_levelLabel, m_characterNameText, m_characterLevelText, m_upgradeBar, m_abilityElement, m_backgroundProxy, m_tirloBackground,
            m_grobBackground, m_characterImage, m_characterAnimationRoot, m_statsContainer, m_statElement, m_abilityTooltip, m_upgradeButton,
            OnUpgradeTapped))

    engine::Templates* m_templates = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    engine::Ref<CollectionCharacter> m_collectionCharacter;
    engine::Ref<engine::Figure> m_figure;
    Model m_model;
};

}
