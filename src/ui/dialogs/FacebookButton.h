#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace zarn {

class FacebookManager;
class Orvel;
class Popup;

// Links the player's progress with the account in the social network, or ends that. Which of the two shows, and whether it can be tapped,
// follows what is possible right now.
class FacebookButton : public engine::Component {
public:
    void UpdateStatus();
    bool CanConnect() const;
    bool CanDisconnect() const;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override { BeginRoutine(CoUpdate()); }
    engine::Routine CoUpdate();

    void OnClicked();
    void OnDone(bool isSuccess);

    engine::OptionalRef<engine::Button> m_button;
    // In real seconds.
    float m_updateInterval = 1;
    engine::OptionalRef<engine::SceneObject> m_connectContainer;
    engine::OptionalRef<engine::SceneObject> m_disconnectContainer;
    // Closes when the player has got what it is for.
    engine::OptionalRef<Popup> m_parentPopupForAutomaticClosing;
    BOOST_DESCRIBE_CLASS(FacebookButton, (Component), (), (),
        (m_button, m_updateInterval, m_connectContainer, m_disconnectContainer, m_parentPopupForAutomaticClosing, OnClicked))

    const Orvel* m_orvel = nullptr;
    FacebookManager* m_facebook = nullptr;
    bool m_isFBConnected = false;
    // Somebody is connecting or disconnecting because of this button.
    bool m_isBusy = false;
};

}
