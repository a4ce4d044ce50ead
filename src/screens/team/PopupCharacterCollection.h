#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Popup.h"
#include <map>

namespace engine {
class Templates;
class Toggle;
}

namespace zarn {

class CharacterConfig;
class CharacterDatabase;
class CollectionCharacter;
class ScrollList;

// The map's tab of characters: the Tirlos and, behind a tab of their own, the Grobs. Their cards lead to a page for each.
class PopupCharacterCollection : public Popup {
public:
    // The character of this card has just come along, or grown.
    struct CharacterUpgraded : engine::Signal<CollectionCharacter&> { };

    using Popup::Open;
    // The player has won this character somewhere else, and is shown where it now is.
    void Open(const std::string& unlockedCharacter);
    void DebugOpen() override;

    void OpenTirlosTab();
    void OpenGrobsTab();
    // Opens the page of a character, whether or not its card is shown.
    void UpgradeOrUnlockCharacter(const std::string& charId);
    void TutorialUpgradeCharacter();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void UpdateView() override { OpenTirlosTab(); }
    void OnEnterOpened() override;

    void OpenTab(engine::Toggle& tab, const std::vector<const CharacterConfig*>& characters, int dummyCards);
    void FillContent(const std::vector<const CharacterConfig*>& characters);
    void CreateCharacterCard(const CharacterConfig& character);
    void AddDummyCards(int count);
    engine::Routine CoCelebrateUnlocking();

    engine::TemplateName m_card;
    // Stands for characters that are still to be made.
    engine::TemplateName m_comingSoonCard;
    int m_dummyTirloCards = 0;
    int m_dummyGrobCards = 0;
    engine::Ref<ScrollList> m_list;
    engine::TemplateName m_unlockEffect;
    engine::Ref<engine::Toggle> m_tirlosToggle;
    engine::Ref<engine::Toggle> m_grobsToggle;
    BOOST_DESCRIBE_CLASS(PopupCharacterCollection, (Popup), (), (),
        (m_card, m_comingSoonCard, m_dummyTirloCards, m_dummyGrobCards, m_list, m_unlockEffect, m_tirlosToggle, m_grobsToggle))

    engine::Templates* m_templates = nullptr;
    const CharacterDatabase* m_characterDatabase = nullptr;
    // By the character's identifier.
    std::map<std::string, CollectionCharacter*> m_charBoxes;
    std::string m_unlockedCharacter;
};

}
