#pragma once
#include "services/levels/GoalConfig.h"
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class CalendarEventManager;
class GoalIcon;
class StreakProgressWidget;

struct InfiniteModeIntroProperties {
    GoalConfig::Goal goalConfig{};
    // In the whole saga.
    int levelNumber = 0;
    bool isSagaLevel = false;
};

// Says at the start of a level what it asks for, and how long the player's win streak is. It leaves by itself after a while.
class PopupInfiniteModeIntro : public PopupWith<InfiniteModeIntroProperties> {
public:
    using Popup::Close;
    void Close() override;
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnEnterOpened() override;
    void ShowWinStreak();

    engine::Ref<engine::SceneObject> m_normalModeTransform;
    engine::Ref<engine::SceneObject> m_streakModeTransform;
    engine::Ref<engine::Text> m_titleText;
    engine::Ref<engine::Text> m_messageText;
    engine::Ref<engine::Text> m_messageTextStreak;
    engine::Ref<engine::Text> m_streakText;
    engine::Ref<GoalIcon> m_goalIcon;
    engine::Ref<StreakProgressWidget> m_streakWidget;
    // In real seconds, counted from when it has opened; if not above 0, it stays until the player closes it.
    float m_disappearTime = 0;
    BOOST_DESCRIBE_CLASS(PopupInfiniteModeIntro, (Popup), (), (),
        (m_normalModeTransform, m_streakModeTransform, m_titleText, m_messageText, m_messageTextStreak, m_streakText, m_goalIcon, m_streakWidget,
            m_disappearTime))

    const CalendarEventManager* m_calendarEventManager = nullptr;
};

}
