#pragma once
#include "engine/core/Name.h"
#include "meta/events/EventScreens.h"
#include "ui/popups/Popup.h"
#include <map>

namespace engine {
class Image;
class Text;
}

namespace zarn {

class EventTitle;

// Invites the player to an event in which players are ranked.
class PopupEOCWelcome : public PopupWith<EventWelcomeScreen> {
public:
    void OnAccepted();
    void DebugOpen() override { Open({.eventType = CalendarEventType::StarTournament}); }

private:
    // What it says about an event, with the keys of the texts.
    struct Invitation {
        engine::ImageName picture;
        std::string heading;
        std::string message;
        std::string buttonLabel;
        BOOST_DESCRIBE_CLASS(Invitation, (), (picture, heading, message, buttonLabel), (), ())
    };

    void UpdateView() override;

    engine::Ref<EventTitle> m_title;
    engine::Ref<engine::Image> m_illustration;
    engine::Ref<engine::Text> m_heading;
    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::Text> m_buttonLabel;
    std::map<CalendarEventType, Invitation> m_invitations;
    BOOST_DESCRIBE_CLASS(PopupEOCWelcome, (Popup), (), (), (m_title, m_illustration, m_heading, m_message, m_buttonLabel, m_invitations, OnAccepted))
};

}
