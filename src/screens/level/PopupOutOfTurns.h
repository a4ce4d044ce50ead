#pragma once
#include "foundation/signals/ExtraTurnSource.h"
#include "services/levels/GoalConfig.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class CalendarEventManager;
class GameConfig;
class GameManager;
class GameProgress;
class IAds;
class LossesWidget;
class StreakProgressWidget;
class ValuesToText;
class ZarnInventory;
struct GameStateObject;
enum class LevelDifficulty;

struct OutOfTurnsProperties {
    bool willPassLevel = false;
    // Its score brings trophies in place of stars.
    bool isEOCLevel = false;
    // Before the level.
    int currentWinStreakTier = 0;
    int goalTarget = 0;
    int goalAchieved = 0;
    bool giveExtraTurnsForFree = false;
    // One of the two is called, when it has closed.
    engine::Callback<int, ExtraTurnSource> onRestartWithMoreTurns = {};
    engine::Callback<> onFinishLevel = {};
    LevelObjectiveType levelObjectiveType = LevelObjectiveType::None;
    GoalConfig::Goal goalConfig = {};
};

// No turns are left and the goal is not reached: the player takes more of them, or gives up. Whoever would lose something by that is told
// so, and asked once more.
class PopupOutOfTurns : public PopupWith<OutOfTurnsProperties> {
public:
    void OnMoreTurnsWithGemsTapped();
    void OnMoreTurnsWithAdsTapped();
    void OnFinishTapped();
    // A tap beside it must not give up the level.
    void OnBackButtonPress() override { }

private:
    enum class PopupFlowStatus { Opened = 0, CloseRequested = 1 };

    void Inject(engine::Container& container) override;
    void UpdateView() override;

    int GetGemCostThisTime() const;
    int CountStarsOrTrophiesToBeLost() const;
    int CountHeartsToBeLost() const;
    bool IsLossAversionNeeded() const;
    LevelDifficulty FindDifficulty() const;

    void ShowGoal();
    void ShowDifficulty();
    void ShowOffer();
    void ShowLosses();
    void RestartWithMoreTurns(int turns, ExtraTurnSource source);
    void GrantTurnsForGems();

    engine::Ref<engine::SceneObject> m_goals;
    engine::Ref<engine::Image> m_goalImage;
    engine::Ref<ValuesToText> m_infoTextValues;
    // A small goal has a mark for each of its parts.
    std::vector<engine::Ref<engine::Image>> m_goalMarks;
    engine::Ref<engine::SceneObject> m_hardLevel;
    engine::Ref<engine::SceneObject> m_extremeLevel;

    engine::Ref<engine::SceneObject> m_basicLayout;
    engine::Ref<engine::Text> m_movesCountWithGemsText;
    engine::Ref<engine::Text> m_movesCostText;
    engine::Ref<engine::SceneObject> m_movesForFreeText;
    engine::Ref<engine::SceneObject> m_movesWithAdsButton;
    engine::Ref<engine::Text> m_movesCountWithAdsText;
    engine::Ref<engine::SceneObject> m_finishButton;

    engine::Ref<engine::SceneObject> m_lossAversionLayout;
    engine::Ref<LossesWidget> m_lossWidget;
    engine::Ref<engine::SceneObject> m_streakLossAversionLayout;
    engine::Ref<StreakProgressWidget> m_streakWidget;
    BOOST_DESCRIBE_CLASS(PopupOutOfTurns, (Popup), (), (),
        (m_goals, m_goalImage, m_infoTextValues, m_goalMarks, m_hardLevel, m_extremeLevel, m_basicLayout, m_movesCountWithGemsText, m_movesCostText,
            m_movesForFreeText, m_movesWithAdsButton, m_movesCountWithAdsText, m_finishButton, m_lossAversionLayout, m_lossWidget,
            m_streakLossAversionLayout, m_streakWidget, OnMoreTurnsWithGemsTapped, OnMoreTurnsWithAdsTapped, OnFinishTapped))

    IAds* m_ads = nullptr;
    AnalyticsEvents* m_analytics = nullptr;
    const CalendarEventManager* m_calendarEvents = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const GameManager* m_gameManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    ZarnInventory* m_inventory = nullptr;
    PopupFlowStatus m_flowStatus = PopupFlowStatus::Opened;
};

}
