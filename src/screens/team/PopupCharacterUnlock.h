#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace zarn {

class CharacterConfig;
class CharacterDatabase;
class CharacterUpgradeProgressBar;
class CollectionCharacter;

// Whom the player may invite, and the card that is to show it; there may be none.
struct CharacterUnlockModel {
    const CharacterConfig* character = nullptr;
    engine::Ref<CollectionCharacter> collectionCharacter{};
};

// A character that the player has not met yet, and can invite as soon as there are enough of its tokens.
class PopupCharacterUnlock : public PopupWith<CharacterUnlockModel> {
public:
    // The last one that is still to come.
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnUnlockPressed();
    engine::Routine CoClose();

    engine::Ref<engine::Text> m_characterNameText;
    engine::Ref<engine::Image> m_characterImage;
    engine::Ref<CharacterUpgradeProgressBar> m_tokens;
    engine::Ref<engine::SceneObject> m_hint;
    engine::Ref<engine::Button> m_unlockButton;
    BOOST_DESCRIBE_CLASS(
        PopupCharacterUnlock, (Popup), (), (), (m_characterNameText, m_characterImage, m_tokens, m_hint, m_unlockButton, OnUnlockPressed))

    CharacterDatabase* m_characterDatabase = nullptr;
};

}
