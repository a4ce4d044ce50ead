#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

// Explains how the player comes to a piñata. One of the set-ups comes before Open.
class PopupPinataInfoMessage : public Popup {
public:
    void SetupWithBasicPinataInfo();
    void SetupWithStarPinataBasicInfo();
    // The first star piñata is about to be opened. The action follows as soon as the player agrees.
    void SetupForFTUEPinataOpening(engine::Callback<> actionOnClose);
    void DebugOpen() override;

private:
    void Setup(std::string_view titleKey, std::string_view messageKey, bool isStar, engine::Callback<> actionOnClose);
    void OnOKPressed();

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::SceneObject> m_starPictures;
    engine::Ref<engine::SceneObject> m_basicPictures;
    BOOST_DESCRIBE_CLASS(PopupPinataInfoMessage, (Popup), (), (), (m_title, m_message, m_starPictures, m_basicPictures, OnOKPressed))

    engine::Callback<> m_actionOnClose;
};

}
