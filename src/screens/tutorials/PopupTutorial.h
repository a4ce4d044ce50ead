#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

// Somebody says something to the player, who taps anywhere to go on.
class PopupTutorial : public Popup {
public:
    using Popup::Open;
    void Open(std::string_view message);
    void SetMessage(std::string_view message);
    void OnBackButtonPress() override;
    void DebugOpen() override;

private:
    engine::Ref<engine::Text> m_message;
    // The first tap then counts for nothing.
    bool m_isWaitingForTap = false;
    BOOST_DESCRIBE_CLASS(PopupTutorial, (Popup), (), (), (m_message, m_isWaitingForTap))
};

}
