/*
 * Declares the popup opened with UnlockFeatureScreen, whose properties decide between badge and
 * feature content. The scene parts fall into separate groups, namely two images, two text layouts
 * and the badge contents, and the implementation switches whole groups on and off through their
 * roots. The three services at the end are filled in by Inject and must be there before UpdateView
 * runs.
 */
#pragma once
#include "meta/mailbox/MessageScreens.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class BadgeItemView;
class BadgeManager;
class FeatureConfig;
class NetworkManager;

// Something new has opened for the player: a part of the game, a power-up or a badge.
class PopupUnlockFeature : public PopupWith<UnlockFeatureScreen> {
public:
    void OnAccepted() { Close(); }
    void DebugOpen() override { Open({.feature = UnlockableFeature::Quests}); }

private:
    // One of the two ways to put it.
    struct NameAndDescription {
        engine::Ref<engine::SceneObject> root;
        engine::Ref<engine::Text> name;
        engine::Ref<engine::Text> description;
        BOOST_DESCRIBE_CLASS(NameAndDescription, (), (root, name, description), (), ())
    };
    struct Description {
        engine::Ref<engine::SceneObject> root;
        engine::Ref<engine::Text> description;
        BOOST_DESCRIBE_CLASS(Description, (), (root, description), (), ())
    };

    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void ShowFeature();
    // Goes on to ShowFeature when no badge can be found, so the feature in the properties matters
    // even for a badge.
    void ShowBadge();
    void CountProgress(int count, const Badge& badge);

    void SetTitle(std::string_view key);
    void Describe(std::string_view descriptionKey);
    // Each overload hides the other's root, so the two layouts never show together. A feature
    // without config hides both.
    void Describe(std::string_view nameKey, std::string_view descriptionKey);

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Image> m_featureImage;
    engine::Ref<engine::Image> m_powerUpImage;
    NameAndDescription m_nameAndDescription;
    Description m_description;
    engine::Ref<engine::SceneObject> m_badgeContents;
    engine::Ref<engine::Text> m_badgeProgress;
    engine::Ref<BadgeItemView> m_badge;
    BOOST_DESCRIBE_CLASS(PopupUnlockFeature, (Popup), (), (),
        (m_title, m_featureImage, m_powerUpImage, m_nameAndDescription, m_description, m_badgeContents, m_badgeProgress, m_badge, OnAccepted))

    const FeatureConfig* m_featureConfig = nullptr;
    const NetworkManager* m_networkManager = nullptr;
    BadgeManager* m_badgeManager = nullptr;
};

}
