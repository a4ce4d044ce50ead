#pragma once
#include "engine/scene/Component.h"
#include "meta/events/CalendarEvents.h"

namespace zarn {

// A ribbon with the name of an event in which players are ranked.
class EventTitle : public engine::Component {
public:
    void Show(CalendarEventType eventType);

private:
    engine::Ref<engine::SceneObject> m_starTournament;
    engine::Ref<engine::SceneObject> m_endOfContent;
    BOOST_DESCRIBE_CLASS(EventTitle, (Component), (), (), (m_starTournament, m_endOfContent))
};

}
