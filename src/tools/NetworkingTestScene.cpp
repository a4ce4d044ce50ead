/*
 * Requests the live calendar whenever a game server login is signalled, and logs the size of its
 * end-of-content event. Both callbacks of the request lead to the same function, so one login may
 * leave more than one line.
 */
#include "tools/NetworkingTestScene.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "meta/events/CalendarEvents.h"
#include "services/ServiceSignals.h"
#include "services/gameserver/GameServerConnection.h"

using namespace engine;

namespace zarn {

static const ComponentType<NetworkingTestScene> TYPE;

namespace {

void ReportEndOfContent(const CalendarEvents& events)
{
    // Stops at the first event of that type; a calendar without one leaves no line at all.
    for (const std::shared_ptr<const CalendarEventBase>& event : events)
        if (const auto* endOfContent = dynamic_cast<const EndOfContentEvent*>(event.get()))
            return LogInfo(FormatText("Found EOC event with {0} levels", endOfContent->levels.size()));
}

}

void NetworkingTestScene::OnStarted()
{
    Listen<GameSignals::OnGameServerLogin>([this](GameServerConnection& connection) {
        connection.RequestLiveCalendar({*this, &ReportEndOfContent}, {*this, &ReportEndOfContent});
    });
}

}
