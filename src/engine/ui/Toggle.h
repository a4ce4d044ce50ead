#pragma once
#include "engine/ui/Button.h"

namespace engine {

// A button that stays on or off.
class Toggle : public Button {
public:
    bool IsOn() const { return m_isOn; }
    // Changes silently: only the player's taps are announced.
    void SetOn(bool on);
    // Carries whether it is on now.
    Signal<bool>& GetChanged() { return m_changes; }

private:
    void OnCreated() override;
    void OnClicked() override;
    void ShowOn();

    bool m_isOn = false;
    // What is seen only while it is on, or off.
    OptionalRef<SceneObject> m_onLook;
    OptionalRef<SceneObject> m_offLook;
    BOOST_DESCRIBE_CLASS(Toggle, (Button), (), (), (m_isOn, m_onLook, m_offLook))

    Signal<bool> m_changes;
};

}
