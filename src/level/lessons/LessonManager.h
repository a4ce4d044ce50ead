#pragma once
#include "meta/tutorials/TutorialManager.h"

namespace zarn {

class GridInput;
class Popup;
class PopupManager;
struct PlayerShot;
enum class CharacterViewEvent;

// Opens each lesson when its time has come: before a level, as it begins, after certain shots, and when something new can be used.
class LessonManager : public TutorialManager {
public:
    using TutorialManager::TutorialManager;
    void Inject(engine::Container& services);
    void Initialize();

    PowerUp ShowPreLevelPopupIfNeeded() override;
    engine::Routine CoShowLevelTutorials() override;
    bool IsCharacterTutorialOpen() const override;

private:
    // As a level begins, in this order.
    engine::Routine ShowSimpleWindowedInLevelPopupIfNeeded();
    void ActivatePreLevelPowerUpTutorialIfNeeded();
    engine::Routine ShowCharacterTutorialIfNeeded();
    void ShowMultiStepTutorialIfNeeded();
    void ShowWindowlessPopupIfNeeded(GridInput& gridInput);

    // Of this level, and not taught yet.
    std::vector<LevelTutorialConfig> GetWaiting(const std::vector<TutorialShowingCondition>& conditions);
    // Ends when the player has closed it, or when it has gone with its scene.
    engine::Routine ShowWindowedPopup(LevelTutorialConfig tutorial);
    engine::Routine ShowCharacterTutorialIfNeeded(CharacterType character, CharacterTutorial tutorial);
    // The level gives away what is taught, and points at it.
    void ActivateTutorial(const LevelTutorialConfig& tutorial) const;

    void OnShotResultReceived(const PlayerShot& shot);
    void OnPlayerShotFinished();
    void ShowWindowedTutorialIfNeeded(const std::vector<TutorialShowingCondition>& conditions);
    engine::Routine CoShowAfterTurn();
    engine::Routine CoShowAfterShot(std::vector<TutorialShowingCondition> conditions);
    void OnCharacterAction(CharacterViewEvent action, int side);
    void OnPopupOpened(const Popup& popup);
    // They end with the level. Whoever only tries it out needs none, and the automatic player could not go on from them.
    void BeginInLevel(engine::Routine routine) const;

    PopupManager& GetPopupManager() const;

    engine::Container* m_services = nullptr;
    // What the shot on its way brings up.
    std::vector<TutorialShowingCondition> m_afterShot;
};

}
