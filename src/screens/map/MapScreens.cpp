#include "screens/map/MapScreens.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/ServiceScreens.h"
#include "screens/map/MapMenuBar.h"
#include "ui/popups/PopupManager.h"

namespace zarn {

void RegisterMapScreens(ServiceScreens& screens)
{
    screens.RegisterPlace<PinataOffersScreen>([](PopupManager& popups, const PinataOffersScreen&) { popups.GetMapMenuBar().OpenPinataOffers(); });
}

}
