#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

struct GenericMessageProperties {
    std::string title{};
    std::string message{};
    // "OK" in the player's language, if there is none.
    std::optional<std::string> buttonLabel{};
    // As soon as the button is tapped.
    engine::Callback<> onAccepted{};
    // When the message has closed, in whatever way.
    engine::Callback<> onClosed{};
};

// Tells the player something, with one button to go on.
class PopupGenericMessage : public PopupWith<GenericMessageProperties> {
public:
    void DebugOpen() override;

private:
    void UpdateView() override;
    void OnExitClosing() override;
    void OnAccepted();

    engine::OptionalRef<engine::Text> m_title;
    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::Text> m_buttonLabel;
    BOOST_DESCRIBE_CLASS(PopupGenericMessage, (Popup), (), (), (m_title, m_message, m_buttonLabel, OnAccepted))
};

}
