#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <string>

namespace engine {
class Button;
class ClipPlayer;
class Figure;
class Image;
class Particles;
class Templates;
class Text;
}

namespace zarn {

class AssetBundle;
class AssetBundleManager;
class CardRarityDecorator;
class CharacterConfig;
class CharacterDatabase;
class CharacterUpgradeProgressBar;
class IAudioWrapper;
class ILocalization;
class ValueToText;

// A character's card, as every screen shows it. Whoever shows it says how far the character has come; the card can let that happen before
// the player's eyes.
class CollectionCharacter : public engine::Component {
public:
    void Setup(const CharacterConfig& config);
    // The card can also show the figure, which comes in the character's bundle.
    void Setup(const CharacterConfig& config, AssetBundleManager& assetBundleManager);
    // None before Setup.
    const CharacterConfig* GetCharacter() const { return m_character; }

    // The player has not met the character yet.
    void Lock(bool useDarkOverLay);
    void SetLevel(int level);
    // Comes after one of these two, which say how many tokens are needed.
    void UpdateMaterialCount(int materialsCollected);
    // All of this as the player has the character now.
    void ShowProgress(const CharacterDatabase& characterDatabase);

    void ShowPlusCount(int count);
    void HidePlusCount();
    void ShowPlusCountPreview(int count);
    void HidePlusCountPreview();
    void SetUnlockTextVisible(bool visible);
    void SetLevelUpTextVisible(bool visible);
    void SetProgressInfoVisible(bool visible);

    // From what the card shows now to this level and this many tokens.
    engine::Routine CoAnimateProgression(int level, int materialsCount);
    // Lets the digits of the count turn one after the other, so many steps a second.
    engine::Routine CoAnimateMaterialsCount(int materialsCount, float speed);
    void StartIdleAnimation();
    // A card without a figure keeps its picture, and the clip counts as finished at once.
    void StartCharacterAnimation(engine::ClipName clip, bool loop, std::function<void()> onCompleted = {});

    // From now on the card can be tapped; the call takes the character's identifier.
    void SetClickCallback(engine::Callback<std::string> callback);

    engine::ClipPlayer& GetAppearAnimation() const { return *m_appearAnimation; }
    CharacterUpgradeProgressBar& GetUpgradeBar() const { return *m_upgradeBar; }

private:
    void Inject(engine::Container& container) override;
    void OnDestroyed() override;

    void OnPointerClick();
    void SetShaded(bool shaded);
    bool IsAtMaxLevel() const;
    bool CreateFigure();
    // The way to the next level: the bar fills, the character rejoices, and the badge shows its new number.
    engine::Routine CoLevelUp(int level);
    void CountMaterialsTo(int materialsCount, float seconds);
    void Celebrate(engine::ClipName clip, const std::string& sound);

    engine::Ref<ValueToText> m_levelValue;
    engine::Ref<engine::SceneObject> m_levelBadge;
    engine::Ref<engine::ClipPlayer> m_levelAnimation;
    engine::Ref<engine::Particles> m_levelParticles;
    engine::Ref<engine::Image> m_charImage;
    engine::OptionalRef<CardRarityDecorator> m_rarityDecorator;
    engine::Ref<CharacterUpgradeProgressBar> m_upgradeBar;
    // Lies behind the picture, which sticks out of the card and is shaded for itself.
    engine::Ref<engine::SceneObject> m_darkLayer;
    engine::Color m_shadedColor;
    engine::Ref<engine::SceneObject> m_lockIcon;
    // In real seconds, before and after the way to another level.
    float m_appearanceDelay = 0;
    float m_upgradeTextDelay = 0;
    engine::Ref<engine::ClipPlayer> m_appearAnimation;
    engine::Ref<engine::SceneObject> m_animationRoot;
    engine::Ref<engine::Text> m_plusCountText;
    engine::Ref<engine::Text> m_plusCountPreviewText;
    engine::Ref<engine::Text> m_unlockText;
    engine::Ref<engine::Text> m_unlockPreviewText;
    engine::Ref<engine::Text> m_levelUpText;
    engine::Ref<engine::Text> m_levelUpPreviewText;
    engine::Ref<engine::SceneObject> m_previewTextPlaceholder;
    engine::Ref<engine::Button> m_raycaster;
    engine::TemplateName m_windEffect;
    BOOST_DESCRIBE_CLASS(CollectionCharacter, (Component), (), (),
        (m_levelValue, m_levelBadge, m_levelAnimation, m_levelParticles, m_charImage, m_rarityDecorator, m_upgradeBar, m_darkLayer, m_shadedColor,
            m_lockIcon, m_appearanceDelay, m_upgradeTextDelay, m_appearAnimation, m_animationRoot, m_plusCountText, m_plusCountPreviewText,
            m_unlockText, m_unlockPreviewText, m_levelUpText, m_levelUpPreviewText, m_previewTextPlaceholder, m_raycaster, m_windEffect,
            OnPointerClick))

    engine::Templates* m_templates = nullptr;
    const ILocalization* m_localization = nullptr;
    IAudioWrapper* m_audio = nullptr;
    const CharacterConfig* m_character = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    engine::Ref<const AssetBundle> m_characterBundle;
    engine::Ref<engine::Figure> m_figure;
    // What the figure plays, and who waits for its end.
    int m_playing = 0;
    std::function<void()> m_onCompleted;
    engine::Ref<engine::SceneObject> m_currentWindEffect;
    engine::Tween m_counting;
    engine::Callback<std::string> m_callback;
};

}
