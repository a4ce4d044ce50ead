#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

class CalendarEventManager;
class LossesWidget;
class StreakProgressWidget;
class ZarnInventory;
struct GameStateObject;

// Tells the player what leaving the level costs, before it is too late.
class PopupLevelPaused : public Popup {
public:
    using Popup::Open;
    struct Properties {
        // Its score brings trophies in place of stars.
        bool isEOCLevel = false;
        // Before the level.
        int currentWinStreakTier = 0;
    };

    // One of the two is called, when it has closed.
    void Open(const Properties& properties, engine::Callback<> onQuit, engine::Callback<> onContinue);
    void OnQuitLevel();
    void OnContinueGame();
    void OnBackButtonPress() override { OnContinueGame(); }

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void ShowStreak();
    void ShowLosses();

    engine::Ref<engine::SceneObject> m_lossesContainer;
    engine::Ref<LossesWidget> m_lossWidget;
    engine::Ref<engine::SceneObject> m_streakContainer;
    engine::Ref<StreakProgressWidget> m_streakWidget;
    BOOST_DESCRIBE_CLASS(
        PopupLevelPaused, (Popup), (), (), (m_lossesContainer, m_lossWidget, m_streakContainer, m_streakWidget, OnQuitLevel, OnContinueGame))

    CalendarEventManager* m_calendarEvents = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    Properties m_props;
    engine::Callback<> m_onQuit;
    engine::Callback<> m_onContinue;
};

}
