#pragma once
#include "screens/prelevel/CharacterSelection.h"

namespace zarn {

class FeatureUnlockConfig;
class PopupManager;
class TutorialManager;

// The player may take anybody along. Each side suggests two characters for the level, beside a larger place for the one who comes.
class FreeCharacterSelection : public CharacterSelection {
public:
    void CreateCharacterButtons(const LevelInfoConfig::LevelMetaData& level, bool sameLevelAsLastTime) override;

private:
    // What a side has besides the suggestions.
    struct Place {
        engine::Ref<engine::SceneObject> root;
        engine::Ref<engine::SceneObject> switchIndicator;
        BOOST_DESCRIBE_CLASS(Place, (), (root, switchIndicator), (), ())
    };

    void Inject(engine::Container& container) override;

    // Both places then wait for the player's choice, and a lesson says so. Without lessons nobody would ever have seen it.
    bool IsFirstTime() const;
    void RefreshButtons(Side& side, CharacterType activeCharacter);
    std::vector<CharacterType> GetSuggestions(const Side& side, CharacterType activeCharacter) const;
    CharacterType GetFirstAvailable(const Side& side) const;
    // Somebody else comes along, so the suggestions are others, too.
    void ChooseCharacter(Side& side, CharacterType character);
    void OpenCharacterSelection(Side& side);
    void OnSwapTirloButtonPressed() { OpenCharacterSelection(GetTirlos()); }
    void OnSwapGrobButtonPressed() { OpenCharacterSelection(GetGrobs()); }

    engine::TemplateName m_activeButton;
    Place m_tirloPlace;
    Place m_grobPlace;
    BOOST_DESCRIBE_CLASS(FreeCharacterSelection, (CharacterSelection), (), (),
        (m_activeButton, m_tirloPlace, m_grobPlace, OnSwapTirloButtonPressed, OnSwapGrobButtonPressed))

    PopupManager* m_popupManager = nullptr;
    const FeatureUnlockConfig* m_featureConfig = nullptr;
    const TutorialManager* m_tutorialManager = nullptr;
    LevelInfoConfig::LevelMetaData m_level;
};

}
