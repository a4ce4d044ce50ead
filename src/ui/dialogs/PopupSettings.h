#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AudioSettings;
class FacebookManager;
class GameProgress;
class NetworkManager;
class Orvel;
class IScenes;
class ZarnInventory;
struct BuildConfig;

// What players can change about the game on this device, and what support wants to know.
class PopupSettings : public Popup {
public:
    void OnDone();
    void OnBackButtonPress() override { OnDone(); }

protected:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override;

private:
    void UpdateView() override;
    void UpdateToggleButtonColors();
    void UpdateVersionText();
    void OnToggleMusic();
    void OnToggleSFX();
    void OnConnectFacebookPressed();
    void OnSupportPressed();
    void OnTermsAndPrivacyPressed();
    void OnCreditsPressed();
    // The newest build, for those who test the game.
    void OnUpdatePressed();
    void OnResetDataTapped();
    void ResetData();

    engine::Ref<engine::Text> m_versionText;
    engine::Ref<engine::Image> m_musicIcon;
    engine::Ref<engine::Image> m_soundsIcon;
    engine::Ref<engine::SceneObject> m_facebookConnectButton;
    // Buttons that some builds lack: pages without an address, and what only those who make the game may do.
    engine::Ref<engine::SceneObject> m_supportButton;
    engine::Ref<engine::SceneObject> m_privacyButton;
    engine::Ref<engine::SceneObject> m_updateButton;
    engine::Ref<engine::SceneObject> m_resetButton;
    engine::Color m_normalColor;
    // Of what is switched off.
    engine::Color m_pressedColor{0.1F, 0.1F, 0.1F, 1};
    BOOST_DESCRIBE_CLASS(PopupSettings, (Popup), (), (),
        (m_versionText, m_musicIcon, m_soundsIcon, m_facebookConnectButton, m_supportButton, m_privacyButton, m_updateButton, m_resetButton,
            m_normalColor, m_pressedColor, OnToggleMusic, OnToggleSFX, OnConnectFacebookPressed, OnSupportPressed, OnTermsAndPrivacyPressed,
            OnCreditsPressed, OnUpdatePressed, OnResetDataTapped, OnDone))

    AudioSettings* m_audioSettings = nullptr;
    const BuildConfig* m_build = nullptr;
    FacebookManager* m_facebook = nullptr;
    GameProgress* m_gameProgress = nullptr;
    ZarnInventory* m_inventory = nullptr;
    NetworkManager* m_network = nullptr;
    Orvel* m_orvel = nullptr;
    IScenes* m_scenes = nullptr;
};

}
