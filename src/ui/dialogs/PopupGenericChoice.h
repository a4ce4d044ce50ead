#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Input;
class Text;
}

namespace zarn {

// Asks the player something that can be accepted or cancelled.
class PopupGenericChoice : public Popup {
public:
    struct Properties {
        std::string title{};
        std::string message{};
        // "OK" if there is none.
        std::optional<std::string> buttonLabel{};
        // One of the two, when the question has closed.
        engine::Callback<> onAccepted{};
        engine::Callback<> onClosed{};
        bool deviceBackButtonTriggersCancel = false;
    };

    using Popup::Open;
    void Open(Properties properties);
    void SetProperties(Properties properties) { m_properties = std::move(properties); }
    void DebugOpen() override;

protected:
    void Inject(engine::Container& container) override;

private:
    void UpdateView() override;
    void OnAddedToHierarchy() override;
    void OnExitClosing() override;
    void OnAccepted();

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::Text> m_buttonLabel;
    BOOST_DESCRIBE_CLASS(PopupGenericChoice, (Popup), (), (), (m_title, m_message, m_buttonLabel, OnAccepted))

    engine::Input* m_input = nullptr;
    Properties m_properties;
    bool m_isAccepted = false;
};

}
