/*
 * Pairs each button with a character in described data, from which the popup builds its tap
 * handlers when it is created.
 */
#pragma once
#include "foundation/definitions/CharacterType.h"
#include "ui/popups/Popup.h"

namespace zarn {

class NetworkManager;

// The friends whose picture the player can show beside the name.
class PopupAvatarSelection : public Popup {
public:
    void Select(CharacterType characterType);

private:
    struct AvatarSelectionButton {
        engine::Ref<engine::Button> button;
        CharacterType characterType = CharacterType::None;
        BOOST_DESCRIBE_CLASS(AvatarSelectionButton, (), (button, characterType), (), ())
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;

    // Read only once, in OnCreated, so a pair added later would get no tap handler.
    std::vector<AvatarSelectionButton> m_avatars;
    BOOST_DESCRIBE_CLASS(PopupAvatarSelection, (Popup), (), (), (m_avatars))

    NetworkManager* m_networkManager = nullptr;
};

}
