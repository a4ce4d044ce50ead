#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

class GameConfig;
class LocalizedText;
class Orvel;
struct BuildConfig;

// Tells what the player gets for linking the game with an account in the social network. The button in it does that.
class PopupFacebookConnect : public Popup {
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnTermsAndPrivacyPressed();
    // Hides what there is none of.
    void ShowReward(engine::SceneObject& place, const LocalizedText& text, int amount) const;

    engine::Ref<engine::SceneObject> m_livesContainer;
    engine::Ref<engine::SceneObject> m_gemsContainer;
    engine::Ref<LocalizedText> m_livesText;
    engine::Ref<LocalizedText> m_gemsText;
    engine::Ref<engine::SceneObject> m_privacyButton;
    BOOST_DESCRIBE_CLASS(PopupFacebookConnect, (Popup), (), (),
        (m_livesContainer, m_gemsContainer, m_livesText, m_gemsText, m_privacyButton, OnTermsAndPrivacyPressed))

    const BuildConfig* m_build = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    Orvel* m_orvel = nullptr;
};

// The same button, for players who are connected.
class PopupFacebookDisconnect : public Popup {
    BOOST_DESCRIBE_CLASS(PopupFacebookDisconnect, (Popup), (), (), ())
};

}
