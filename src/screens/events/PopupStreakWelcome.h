#pragma once
#include "meta/events/EventScreens.h"
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class StreakProgressWidget;

// Which tier of the win streak the player has reached, and how long it still runs.
class PopupStreakWelcome : public PopupWith<WinStreakWelcomeScreen> {
private:
    void UpdateView() override;
    void OnUpdate() override;

    engine::Ref<engine::Text> m_timer;
    engine::Ref<StreakProgressWidget> m_progress;
    BOOST_DESCRIBE_CLASS(PopupStreakWelcome, (Popup), (), (), (m_timer, m_progress))
};

// Tells that the win streak is over. Its template has all that it says.
class PopupStreakEnd : public Popup {
    BOOST_DESCRIBE_CLASS(PopupStreakEnd, (Popup), (), (), ())
};

}
