/*
 * Ties each screen type to the popup class that shows it. Callers can then ask for a screen
 * without including the popup's header.
 */
#include "screens/profile/ProfileScreens.h"
#include "meta/badges/BadgeScreens.h"
#include "meta/events/EventScreens.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/profile/PopupBadgeLevelUp.h"
#include "screens/profile/PopupChooseName.h"
#include "screens/profile/PopupPlayerProfile.h"
#include "screens/profile/PopupPowerUpGift.h"
#include "screens/profile/PopupUnlockFeature.h"
#include "ui/MenuScreens.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

// A further screen needs a line here and the headers of both its types, since the pairs are given
// as template arguments.
void RegisterProfileScreens(ServiceScreens& screens)
{
    screens.Register<ProfileScreen, PopupPlayerProfile>();
    screens.Register<ChooseNameScreen, PopupChooseName>();
    screens.Register<BadgeLevelUpScreen, PopupBadgeLevelUp>();
    screens.Register<UnlockFeatureScreen, PopupUnlockFeature>();
    screens.Register<PowerUpGiftScreen, PopupPowerUpGift>();
}

}
