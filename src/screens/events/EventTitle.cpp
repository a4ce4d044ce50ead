/*
 * Activates the scene object that belongs to the given event type and deactivates the other, so a
 * type that is neither hides both.
 */
#include "screens/events/EventTitle.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<EventTitle> TYPE;

void EventTitle::Show(CalendarEventType eventType)
{
    m_starTournament->SetActive(eventType == CalendarEventType::StarTournament);
    m_endOfContent->SetActive(eventType == CalendarEventType::EndOfContent);
}

}
