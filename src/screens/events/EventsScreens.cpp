/*
 * Connects the requests of live events with their popups in the given ServiceScreens, whose
 * constructor calls this function. Where a request type and a popup type are enough, the pair is
 * registered directly. The leaderboard and the hub have lambdas of their own, because one needs a
 * separate setup step and the other may already be open.
 */
#include "screens/events/EventsScreens.h"
#include "meta/events/EventScreens.h"
#include "screens/events/PopupEOCClaim.h"
#include "screens/events/PopupEOCMainHub.h"
#include "screens/events/PopupEOCWelcome.h"
#include "screens/events/PopupLeaderboard.h"
#include "screens/events/PopupStreakWelcome.h"
#include "ui/MenuScreens.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterEventsScreens(ServiceScreens& screens)
{
    screens.Register<EventWelcomeScreen, PopupEOCWelcome>();
    screens.Register<EventClaimScreen, PopupEOCClaim>();
    screens.Register<WinStreakWelcomeScreen, PopupStreakWelcome>();
    screens.Register<WinStreakEndScreen, PopupStreakEnd>();
    screens.Register<EventLeaderboardScreen>([](PopupManager& popups, const EventLeaderboardScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupLeaderboard>();
        // The event state has to be there before the popup opens, since its UpdateView stops after
        // the waiting display when it has none.
        popup.Setup(wish.eventState);
        popup.Open();
        return popup;
    });
    screens.Register<EndOfContentHubScreen>([](PopupManager& popups, const EndOfContentHubScreen& wish) -> Popup& {
        // It stays open when its tab is tapped once more.
        if (auto* opened = popups.GetOpenedPopup<PopupEOCMainHub>())
            return *opened;
        auto& popup = popups.GetPopup<PopupEOCMainHub>();
        popup.Open(wish.properties);
        return popup;
    });
}

}
