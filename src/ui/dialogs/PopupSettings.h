#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AudioSettings;
class Orvel;
struct BuildConfig;

// What players can change about the game on this device, and what support wants to know.
class PopupSettings : public Popup {
public:
    void OnDone();
    void OnBackButtonPress() override { OnDone(); }

protected:
    void Inject(engine::Container& container) override;
    void OnCreated() override;

private:
    void UpdateView() override;
    void UpdateToggleButtonColors();
    void UpdateVersionText();
    void OnToggleMusic();
    void OnToggleSFX();

    engine::Ref<engine::Text> m_versionText;
    engine::Ref<engine::Image> m_musicIcon;
    engine::Ref<engine::Image> m_soundsIcon;
    engine::Colour m_normalColour;
    // Of what is switched off.
    engine::Colour m_pressedColour{0.1F, 0.1F, 0.1F, 1};
    BOOST_DESCRIBE_CLASS(PopupSettings, (Popup), (), (),
        (m_versionText, m_musicIcon, m_soundsIcon, m_normalColour, m_pressedColour, OnToggleMusic, OnToggleSFX, OnDone))

    AudioSettings* m_audioSettings = nullptr;
    const Orvel* m_orvel = nullptr;
    const BuildConfig* m_build = nullptr;
};

}
