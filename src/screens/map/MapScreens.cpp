/*
 * Tells the screen registry how to open the main hub and the piñata offers.
 */
#include "screens/map/MapScreens.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/map/PopupMainHub.h"
#include "ui/MenuScreens.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterMapScreens(ServiceScreens& screens)
{
    screens.Register<MainHubScreen>([](PopupManager& popups, const MainHubScreen& wish) -> Popup& {
        // A hub that is already open is used again, with the new direction.
        auto* opened = popups.GetOpenedPopup<PopupMainHub>();
        auto& hub = opened ? *opened : popups.GetPopup<PopupMainHub>();
        // No chapter is named, so the hub goes to the one last played.
        hub.Open({.direction = wish.direction});
        return hub;
    });
    screens.RegisterPlace<PinataOffersScreen>([](PopupManager& popups, const PinataOffersScreen&) { popups.GetMapMenuBar().OpenPinataOffers(); });
}

}
