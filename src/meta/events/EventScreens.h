#pragma once
#include "engine/core/Callback.h"
#include "meta/events/CalendarEvents.h"

// What events show, through IServiceScreens.
namespace zarn {

class ICalendarEventState;
class WinStreakEventState;

// Invites the player to a race beyond the end of the saga, or to a star tournament.
struct EventWelcomeScreen {
    CalendarEventType eventType = CalendarEventType::None;
    engine::Callback<> onAccepted = {};
};

// Tells the place that the player has reached, and hands over the reward for it.
struct EventClaimScreen { };

// Explains the win streak that has begun.
struct WinStreakWelcomeScreen {
    std::shared_ptr<WinStreakEventState> winStreakEventState = {};
};

struct WinStreakEndScreen { };

// How all players of an event stand.
struct EventLeaderboardScreen {
    std::shared_ptr<ICalendarEventState> eventState = {};
};

// Lets the player choose the name that others see in rankings.
struct ChooseNameScreen { };

}
