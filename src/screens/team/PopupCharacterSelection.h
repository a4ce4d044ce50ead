/*
 * Describes a request for a choice of characters and the popup that answers it. The popup draws
 * its cards from the request and tells the choice through the callback in it.
 */
#pragma once
#include "engine/core/Name.h"
#include "foundation/definitions/CharacterType.h"
#include "ui/popups/Popup.h"

namespace engine {
class Templates;
class Text;
}

namespace zarn {

class CharacterConfig;
class CharacterDatabase;
class Tooltip;

struct CharacterSelectionProperties {
    // Receives the type of the chosen character, which is always an unlocked one.
    engine::Callback<CharacterType> onCharacterSelected{};
    // Cards appear in this order. Locked characters may be among them.
    std::vector<CharacterType> characters{};
    // The key of its text.
    std::string title{};
};

// Lets the player choose one of several characters by their cards.
class PopupCharacterSelection : public PopupWith<CharacterSelectionProperties> {
public:
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void AddCard(const CharacterConfig& config);
    void OnCardTapped(const CharacterConfig& config);

    // Parent of the created cards.
    engine::Ref<engine::SceneObject> m_collectionRoot;
    engine::TemplateName m_card;
    engine::Ref<Tooltip> m_tooltip;
    engine::Ref<engine::Text> m_title;
    BOOST_DESCRIBE_CLASS(PopupCharacterSelection, (Popup), (), (), (m_collectionRoot, m_card, m_tooltip, m_title))

    engine::Templates* m_templates = nullptr;
    const CharacterDatabase* m_characterDatabase = nullptr;
};

}
