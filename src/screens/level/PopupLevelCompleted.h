#pragma once
#include "services/levels/GoalConfig.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
}

namespace zarn {

class CalendarEventManager;
class GoalIcon;
class StarRatingWidget;
class StreakProgressWidget;
class ValueToText;
struct GameStateObject;

struct LevelCompletedProperties {
    // When it has closed.
    engine::Callback<> onContinue = {};
    int scoreGained = 0;
    int xpGained = 0;
    int coinsGained = 0;
    int starRating = 0;
    GoalConfig::Goal goalConfig = {};
    // The level belongs to the event at the end of the saga, where stars are trophies and nothing is paid.
    bool eocEventMode = false;

    int GetRewardValue() const { return eocEventMode ? starRating : coinsGained; }
};

// The level is won: the score counts up while the stars light, and the player sees what it brought.
class PopupLevelCompleted : public PopupWith<LevelCompletedProperties> {
public:
    void OnContinuePressed();
    void OnBackButtonPress() override { OnContinuePressed(); }
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnEnterOpened() override;
    void OnDestroyed() override { StopCounting(); }

    void ShowWinStreak();
    void GrowWinStreak();
    void ShowScore(float score);
    void StopCounting();

    engine::Ref<StarRatingWidget> m_starRatingWidget;
    engine::Ref<ValueToText> m_scoreValueToText;
    float m_scoreFillDelay = 1;
    engine::Ref<engine::SceneObject> m_rewardsContainer;
    // Coins, or trophies.
    engine::Ref<engine::SceneObject> m_rewardContainer;
    engine::Ref<engine::Image> m_rewardImage;
    engine::Ref<ValueToText> m_coinsValueToText;
    engine::Ref<engine::SceneObject> m_xpContainer;
    engine::Ref<ValueToText> m_xpValueToText;
    engine::Ref<GoalIcon> m_goalIcon;
    engine::Ref<engine::SceneObject> m_eocGlow;
    engine::Ref<engine::SceneObject> m_winStreakTransform;
    engine::Ref<StreakProgressWidget> m_streakWidget;
    BOOST_DESCRIBE_CLASS(PopupLevelCompleted, (Popup), (), (),
        (m_starRatingWidget, m_scoreValueToText, m_scoreFillDelay, m_rewardsContainer, m_rewardContainer, m_rewardImage, m_coinsValueToText,
            m_xpContainer, m_xpValueToText, m_goalIcon, m_eocGlow, m_winStreakTransform, m_streakWidget, OnContinuePressed))

    CalendarEventManager* m_calendarEvents = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    bool m_winStreakActive = false;
    engine::Tween m_counting;
};

}
