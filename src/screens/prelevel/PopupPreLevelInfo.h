/*
 * Gathers the player's choices before a level. Inject fetches the services, UpdateView fills the
 * screen from the properties, and OnExitOpening then forces free power-ups on the buttons.
 * UpdateView also decides which of the two character selections is in use, and the rest of the
 * class goes through that one reference. A change of character comes back through
 * OnCharacterChanged, which decides anew whether SuperCharge can be used.
 */
#pragma once
#include "screens/prelevel/PrelevelPowerUpButton.h"
#include "services/levels/GameManager.h"
#include "ui/popups/Popup.h"
#include <array>

namespace zarn {

class CharacterDatabase;
class CharacterSelection;
class FeatureUnlockConfig;
class GameConfig;
class GameProgress;
class GoalIcon;
class IChapterDatabase;
class StarRatingWidget;
class TutorialManager;
class ZarnInventory;
enum class LevelDifficulty;

// What the player sees before every level: what it asks for, who comes along, what else may help, and the way in.
class PopupPreLevelInfo : public PopupWith<PreLevelInfoScreen> {
public:
    using FreePowerUpSource = PrelevelPowerUpButton::FreePowerUpSource;

    void OnBackButtonPress() override;
    void DebugOpen() override;

    // The one that the player sees; set once the screen opens.
    CharacterSelection& GetUsedCharacterSelection() const { return *m_usedCharacterSelection; }

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Runs after UpdateView has set the buttons up, since forcing looks for them by type.
    void OnExitOpening() override;

    void ShowGoal();
    void ShowTitle();
    void ShowDifficulty(LevelDifficulty difficulty);
    void SetupPowerUps();
    void OnPlayTapped();
    void OnCharacterChanged();
    // True if at least one of the two active characters is not yet at its maximum.
    bool CanSuperCharge() const;
    void ForceSelect(PowerUp powerUp, FreePowerUpSource source);

    engine::Ref<engine::Text> m_titleText;
    engine::Ref<engine::Text> m_goalText;
    engine::Ref<engine::Text> m_instructionText;
    engine::Ref<GoalIcon> m_goalIcon;
    engine::Ref<StarRatingWidget> m_starRating;
    engine::Ref<engine::SceneObject> m_playIndicator;
    engine::Ref<CharacterSelection> m_freeCharacterSelection;
    engine::Ref<CharacterSelection> m_restrictedCharacterSelection;
    // In order: SuperSwap, ExtraMoves, SuperCharge. SetupPowerUps assigns them by index, so the
    // order of the elements counts.
    std::array<engine::Ref<PrelevelPowerUpButton>, 3> m_preLevelPowerUpButtons;
    engine::Ref<Tooltip> m_powerupTooltip;
    engine::Ref<engine::SceneObject> m_boosterContainer;
    // Shown for exactly this difficulty, so an Extreme level does not show the Hard elements as
    // well.
    std::vector<engine::Ref<engine::SceneObject>> m_hardLevelElements;
    std::vector<engine::Ref<engine::SceneObject>> m_extremeLevelElements;
    BOOST_DESCRIBE_CLASS(PopupPreLevelInfo, (Popup), (), (),
        (m_titleText, m_goalText, m_instructionText, m_goalIcon, m_starRating, m_playIndicator, m_freeCharacterSelection,
            m_restrictedCharacterSelection, m_preLevelPowerUpButtons, m_powerupTooltip, m_boosterContainer, m_hardLevelElements,
            m_extremeLevelElements, OnPlayTapped))

    const IChapterDatabase* m_chapterDatabase = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    GameStateObject* m_gameState = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const GameProgress* m_gameProgress = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    const FeatureUnlockConfig* m_featureUnlockConfig = nullptr;
    TutorialManager* m_tutorialManager = nullptr;
    // Refers to the free or the restricted selection, chosen anew on each UpdateView by whether
    // the feature is unlocked.
    engine::Ref<CharacterSelection> m_usedCharacterSelection;
};

}
