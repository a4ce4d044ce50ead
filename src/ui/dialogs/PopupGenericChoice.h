#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

struct GenericChoiceProperties {
    std::string title{};
    std::string message{};
    // "OK" in the player's language, if there is none.
    std::optional<std::string> buttonLabel{};
    // One of the two, when the question has closed.
    engine::Callback<> onAccepted{};
    engine::Callback<> onClosed{};
    bool deviceBackButtonTriggersCancel = false;
};

// Asks the player something that can be accepted or canceled.
class PopupGenericChoice : public PopupWith<GenericChoiceProperties> {
public:
    void DebugOpen() override;

private:
    void UpdateView() override;
    void OnExitClosing() override;
    void OnAccepted();

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::Text> m_buttonLabel;
    BOOST_DESCRIBE_CLASS(PopupGenericChoice, (Popup), (), (), (m_title, m_message, m_buttonLabel, OnAccepted))

    bool m_isAccepted = false;
};

}
