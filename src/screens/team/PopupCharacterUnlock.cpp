/*
 * Shows how many tokens the player has for a character and lets the player unlock it once they
 * suffice. UpdateView derives the hint and the button from the database, so it can be called again
 * after unlocking to show the new state. A successful tap starts CoClose, which shows that state
 * for a moment and leaves, and also announces the card, if there is one, to the collection.
 */
#include "screens/team/PopupCharacterUnlock.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "screens/team/CollectionCharacter.h"
#include "screens/team/PopupCharacterCollection.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupCharacterUnlock> TYPE;

void PopupCharacterUnlock::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_characterDatabase);
}

void PopupCharacterUnlock::DebugOpen() { Open({.character = m_characterDatabase->GetTirloCharacters().back()}); }

void PopupCharacterUnlock::UpdateView()
{
    if (!m_props.character)
        return;
    const CharacterConfig& character = *m_props.character;
    const std::string id = character.GetCharacterID();
    const int tokens = m_characterDatabase->GetTokens(id);
    const bool isUnlocked = m_characterDatabase->IsCharacterUnlocked(id);
    m_characterNameText->SetText(m_localization->GetString(character.GetDisplayNameKey()));
    m_characterImage->SetPicture(character.GetCollectionDetailImage());
    m_tokens->SetValues(tokens, character.GetUnlockPrice());
    // Friends come by themselves as soon as there are enough, so the player only has to know where to look.
    const bool canJoin = isUnlocked || tokens >= character.GetUnlockPrice();
    // There are three cases. With 12 of 50 tokens the hint shows and the button is hidden. With 50
    // of 50 the hint goes and the button can be tapped. Once unlocked, the button stays visible
    // but cannot be tapped, however many tokens are left.
    m_hint->SetActive(!canJoin);
    m_unlockButton->GetObject().SetActive(canJoin);
    m_unlockButton->SetInteractable(!isUnlocked);
}

void PopupCharacterUnlock::OnUnlockPressed()
{
    // If the database refuses, the popup stays open and unchanged.
    if (!m_characterDatabase->UnlockCharacter(*m_props.character, 0))
        return;
    PlaySound("sfx/ui/ui_character_unlock");
    BeginRoutine(CoClose());
    if (m_props.collectionCharacter)
        Dispatch<PopupCharacterCollection::CharacterUpgraded>(*m_props.collectionCharacter);
}

Routine PopupCharacterUnlock::CoClose()
{
    // Long enough to see that the character is here.
    constexpr float SECONDS = 0.8F;
    const std::shared_ptr<GlobalInputLock> lock = GetInputLock();
    // The database already counts the character as unlocked, so this turns the button off while
    // the popup is still on the screen.
    UpdateView();
    co_await Seconds(SECONDS);
    ReleaseInputLock(lock);
    OnBackButtonPress();
}

}
