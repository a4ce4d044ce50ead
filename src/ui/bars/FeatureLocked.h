#pragma once
#include "engine/scene/NamedCall.h"
#include "engine/ui/Button.h"
#include "foundation/definitions/UnlockableFeature.h"

namespace zarn {

class FeatureUnlockConfig;
class ILocalization;
class PopupManager;
struct GameStateObject;

// Lets a button do its work only when the player has come far enough in the saga. Until then it wears a lock, and a tap tells from which
// level on it opens. The button's own calls stand here, not in the button.
class FeatureLocked : public engine::Component {
public:
    // Looks anew how far the player has come.
    void Refresh();
    bool IsLocked() const { return m_isLocked; }
    // Tells when the feature opens.
    void ShowPopup();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnTapped();
    void OnLevelCompleted();
    void SetLocked(bool locked);

    engine::Ref<engine::Button> m_button;
    UnlockableFeature m_feature = UnlockableFeature::Undefined;
    engine::OptionalRef<engine::SceneObject> m_lockIcon;
    std::vector<engine::NamedCall> m_featureUnlockedAction;
    std::vector<engine::NamedCall> m_featureLockedAction;
    // Keys of texts; the message tells the level.
    std::string m_popupTitle = "feature.locked.title";
    std::string m_popupMessage = "feature.locked.other";
    BOOST_DESCRIBE_CLASS(FeatureLocked, (Component), (), (),
        (m_button, m_feature, m_lockIcon, m_featureUnlockedAction, m_featureLockedAction, m_popupTitle, m_popupMessage, ShowPopup))

    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    const GameStateObject* m_gameState = nullptr;
    const ILocalization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;
    bool m_isLocked = false;
};

}
