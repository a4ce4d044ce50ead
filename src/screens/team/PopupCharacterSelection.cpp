/*
 * Creates a card for each requested character that has a configuration, and reports the one that
 * the player picks. The request, with its title, characters and callback, arrives as m_props. A
 * tap on an unlocked character calls the callback and closes the popup, while a locked one only
 * brings up a tooltip and leaves the choice open.
 */
#include "screens/team/PopupCharacterSelection.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CollectionCharacter.h"
#include "services/ILocalization.h"
#include "ui/popups/Tooltip.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupCharacterSelection> TYPE;

void PopupCharacterSelection::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_templates, m_characterDatabase);
}

void PopupCharacterSelection::DebugOpen()
{
    Properties properties{.title = "popup.characterselection.selecttirlo"};
    for (const CharacterConfig* config : m_characterDatabase->GetTirloCharacters())
        properties.characters.push_back(config->GetCharacter());
    Open(std::move(properties));
}

void PopupCharacterSelection::UpdateView()
{
    m_title->SetText(m_localization->GetString(m_props.title));
    // A type that the database does not know is passed over, so there may be fewer cards than
    // requested characters.
    for (const CharacterType character : m_props.characters)
        if (const CharacterConfig* config = m_characterDatabase->FindByType(character))
            AddCard(*config);
}

void PopupCharacterSelection::AddCard(const CharacterConfig& config)
{
    auto& card = m_templates->Create<CollectionCharacter>(m_card, *m_collectionRoot);
    card.Setup(config);
    // The lambda keeps a reference to the configuration and therefore ignores the identifier it is
    // given. The configuration has to live as long as the card can be tapped.
    card.SetClickCallback({*this, [this, &config](const std::string&) { OnCardTapped(config); }});
    card.ShowProgress(*m_characterDatabase);
}

void PopupCharacterSelection::OnCardTapped(const CharacterConfig& config)
{
    constexpr float TOOLTIP_SECONDS = 3.5F;
    if (m_characterDatabase->IsCharacterUnlocked(config.GetCharacterID())) {
        // The choice is handed over before the popup begins to close.
        m_props.onCharacterSelected(config.GetCharacter());
        Close();
        return;
    }
    m_tooltip->SetData({.text = m_localization->GetString("popup.tooltip.openpinatas"),
        .autoCloseTime = TOOLTIP_SECONDS,
        .location = Tooltip::ToolTipLocation::Bottom});
    m_tooltip->Open();
}

}
