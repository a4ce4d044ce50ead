/*
 * Fills one list with the cards of either Tirlos or Grobs and leads from a tapped card to the page
 * of its character. Both tabs go through OpenTab, which rebuilds the list each time, so
 * m_charBoxes knows the cards of the open tab alone. The pages send CharacterUpgraded with the
 * card they were given, and the listener set up in OnCreated redraws that card's progress. An
 * identifier passed to Open waits in m_unlockedCharacter until the popup has opened, and is then
 * celebrated once.
 */
#include "screens/team/PopupCharacterCollection.h"
#include "engine/core/Log.h"
#include "engine/ui/Element.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CollectionCharacter.h"
#include "screens/team/PopupCharacterDetail.h"
#include "screens/team/PopupCharacterUnlock.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ScrollList.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupCharacterCollection> TYPE;

void PopupCharacterCollection::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_templates, m_characterDatabase);
}

void PopupCharacterCollection::OnCreated()
{
    Listen<CharacterUpgraded>([this](CollectionCharacter& card) { card.ShowProgress(*m_characterDatabase); });
    // A tap on the open tab opens it again, as it cannot be switched off.
    Listen(m_tirlosToggle->GetChanged(), [this](bool) { OpenTirlosTab(); });
    Listen(m_grobsToggle->GetChanged(), [this](bool) { OpenGrobsTab(); });
}

void PopupCharacterCollection::Open(const std::string& unlockedCharacter)
{
    // It is stored before opening, as OnEnterOpened looks at it to decide whether there is
    // something to celebrate.
    m_unlockedCharacter = unlockedCharacter;
    Open();
}

void PopupCharacterCollection::DebugOpen() { Open(CharacterTypeMethods::GetId(CharacterType::TirloKavu)); }

void PopupCharacterCollection::OpenTirlosTab() { OpenTab(*m_tirlosToggle, m_characterDatabase->GetTirloCharacters(), m_dummyTirloCards); }

void PopupCharacterCollection::OpenGrobsTab() { OpenTab(*m_grobsToggle, m_characterDatabase->GetGrobCharacters(), m_dummyGrobCards); }

void PopupCharacterCollection::OpenTab(Toggle& tab, const std::vector<const CharacterConfig*>& characters, int dummyCards)
{
    for (Toggle* each : {m_tirlosToggle.Get(), m_grobsToggle.Get()})
        each->SetOn(each == &tab);
    // The first one opens with the screen, whose own button has been heard.
    if (IsOpened())
        PlaySound("sfx/ui/ui_select");
    // Real cards come first and the dummies after them, as FillContent empties the list.
    FillContent(characters);
    AddDummyCards(dummyCards);
    // The end is known only when the cards have their places.
    m_list->GetView().GetContent().UpdateLayout();
    m_list->GetView().SetNormalizedPosition({0, 1});
}

void PopupCharacterCollection::FillContent(const std::vector<const CharacterConfig*>& characters)
{
    // The map holds plain pointers to cards in the list, so it is emptied together with the list.
    // A pointer left over from the other tab would lead to a card that is no longer in it.
    m_charBoxes.clear();
    m_list->Clear();
    // AddDummyCards has left the list with the other row template, so this one has to be set again
    // before any card is added.
    m_list->SetRow(m_card);
    for (const CharacterConfig* character : characters)
        if (character->GetShowInCollection())
            CreateCharacterCard(*character);
}

void PopupCharacterCollection::CreateCharacterCard(const CharacterConfig& character)
{
    auto& card = m_list->AddRow<CollectionCharacter>();
    card.SetClickCallback({*this, [this](const std::string& charId) { UpgradeOrUnlockCharacter(charId); }});
    card.Setup(character);
    card.ShowProgress(*m_characterDatabase);
    // Kept for UpgradeOrUnlockCharacter and the celebration, which know a character only by its
    // identifier. Dummy cards are not entered here.
    m_charBoxes[character.GetCharacterID()] = &card;
}

void PopupCharacterCollection::AddDummyCards(int count)
{
    m_list->SetRow(m_comingSoonCard);
    for (int i = 0; i < count; i++)
        m_list->AddRow();
}

void PopupCharacterCollection::UpgradeOrUnlockCharacter(const std::string& charId)
{
    const CharacterConfig* character = m_characterDatabase->FindById(charId);
    if (!character)
        return LogError("There is no character '" + charId + "'");
    // The card is null when the character is hidden from the collection or belongs to the tab that
    // is not open. The page opens all the same, and then has no card to report to.
    const auto found = m_charBoxes.find(charId);
    CollectionCharacter* card = found != m_charBoxes.end() ? found->second : nullptr;
    if (m_characterDatabase->IsCharacterUnlocked(charId))
        m_popupManager->GetPopup<PopupCharacterDetail>().Open(*character, card);
    else
        m_popupManager->GetPopup<PopupCharacterUnlock>().Open({.character = character, .collectionCharacter = card});
}

void PopupCharacterCollection::TutorialUpgradeCharacter() { UpgradeOrUnlockCharacter(CharacterTypeMethods::GetId(CharacterType::TirloKavu)); }

void PopupCharacterCollection::OnEnterOpened()
{
    if (!m_unlockedCharacter.empty())
        BeginRoutine(CoCelebrateUnlocking());
}

Routine PopupCharacterCollection::CoCelebrateUnlocking()
{
    constexpr float SECONDS = 1.5F;
    const std::shared_ptr<GlobalInputLock> lock = GetInputLock();
    // The exchange empties m_unlockedCharacter while handing its old value to the search, so the
    // same unlocking is not celebrated again the next time the popup opens. If the open tab has no
    // card for it, no effect is created, but the wait below still runs.
    if (const auto found = m_charBoxes.find(std::exchange(m_unlockedCharacter, {})); found != m_charBoxes.end())
        m_templates->Create(m_unlockEffect, found->second->GetObject());
    // The input lock is held over these 1.5 seconds, so nothing can be tapped until the effect has
    // had its time.
    co_await Seconds(SECONDS);
    ReleaseInputLock(lock);
}

}
