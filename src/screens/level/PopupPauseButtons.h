#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AudioSettings;
struct GameStateObject;

// One of the two is called, when it has closed.
struct PauseButtonsProperties {
    engine::Callback<> onQuit = {};
    engine::Callback<> onContinue = {};
};

// The level waits: the player goes on or leaves it, and can switch the music and the sounds.
class PopupPauseButtons : public PopupWith<PauseButtonsProperties> {
public:
    void OnQuitLevel();
    void OnContinueGame();
    void OnToggleMusic();
    void OnToggleSFX();
    void OnBackButtonPress() override { OnContinueGame(); }

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;

    struct Switch {
        engine::Ref<engine::Image> icon;
        engine::ImageName on;
        engine::ImageName off;
        BOOST_DESCRIBE_CLASS(Switch, (), (icon, on, off), (), ())

        void Show(bool isOn) const;
    };
    void ShowSwitches() const;

    engine::Ref<engine::Text> m_label;
    Switch m_music;
    Switch m_sounds;
    BOOST_DESCRIBE_CLASS(PopupPauseButtons, (Popup), (), (), (m_label, m_music, m_sounds, OnQuitLevel, OnContinueGame, OnToggleMusic, OnToggleSFX))

    AudioSettings* m_audioSettings = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
};

}
