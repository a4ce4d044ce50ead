/*
 * Ties each kind of wish to the popup or place that answers it. An entry with a function fetches
 * its popup from PopupManager, passes on what the wish carries, opens it and returns it to the
 * caller. Text that depends on the wish is set up before Open.
 */
#include "screens/gifts/GiftsScreens.h"
#include "meta/gacha/PinataMessageHandler.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/gifts/PopupFreePinataInfo.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/gifts/PopupPinataInfoMessage.h"
#include "screens/gifts/PopupPinataOffers.h"
#include "ui/MenuScreens.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterGiftsScreens(ServiceScreens& screens)
{
    screens.Register<PinataScreen>([](PopupManager& popups, const PinataScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupPinata>();
        popup.Open(wish.pinata, wish.onStarPinataOpened);
        return popup;
    });
    screens.Register<PinataOffersTabScreen>([](PopupManager& popups, const PinataOffersTabScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupPinataOffers>();
        popup.Open(wish.properties);
        return popup;
    });
    screens.Register<StarPinataInfoScreen>([](PopupManager& popups, const StarPinataInfoScreen&) -> Popup& {
        auto& popup = popups.GetPopup<PopupPinataInfoMessage>();
        popup.SetupForFTUEPinataOpening({});
        popup.Open();
        return popup;
    });
    // There is nothing to pass on, so the popup's type is enough.
    screens.Register<FreePinataInfoScreen, PopupFreePinataInfo>();
    // The tooltip belongs to the status bar, so no popup is returned.
    screens.RegisterPlace<PinataTooltipScreen>([](PopupManager& popups, const PinataTooltipScreen&) { popups.GetStatusBar().ShowPinataTooltip(); });
    screens.Register<PinataInfoScreen>([](PopupManager& popups, const PinataInfoScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupPinataInfoMessage>();
        // This popup also serves StarPinataInfoScreen, so its text has to be chosen anew each
        // time.
        if (wish.category == LootTableCategory::Star)
            popup.SetupWithStarPinataBasicInfo();
        else
            popup.SetupWithBasicPinataInfo();
        popup.Open();
        return popup;
    });
}

}
