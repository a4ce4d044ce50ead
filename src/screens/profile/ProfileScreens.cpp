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

void RegisterProfileScreens(ServiceScreens& screens)
{
    screens.Register<ProfileScreen>([](PopupManager& popups, const ProfileScreen&) -> Popup& {
        auto& popup = popups.GetPopup<PopupPlayerProfile>();
        popup.Open();
        return popup;
    });
    screens.Register<ChooseNameScreen>([](PopupManager& popups, const ChooseNameScreen&) -> Popup& {
        auto& popup = popups.GetPopup<PopupChooseName>();
        popup.Open();
        return popup;
    });
    screens.Register<BadgeLevelUpScreen>([](PopupManager& popups, const BadgeLevelUpScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupBadgeLevelUp>();
        popup.Open(wish);
        return popup;
    });
    screens.Register<UnlockFeatureScreen>([](PopupManager& popups, const UnlockFeatureScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupUnlockFeature>();
        popup.Open(wish);
        return popup;
    });
    screens.Register<PowerUpGiftScreen>([](PopupManager& popups, const PowerUpGiftScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupPowerUpGift>();
        popup.Open(wish);
        return popup;
    });
}

}
