/*
 * Ties two kinds of screen to their popups. The special offer goes through a function, since its
 * popup depends on the offer, and gets its properties before it opens.
 */
#include "screens/shop/ShopScreens.h"
#include "screens/shop/PopupShop.h"
#include "screens/shop/PopupSpecialOffer.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterShopScreens(ServiceScreens& screens)
{
    screens.Register<ShopScreen, PopupShop>();
    screens.Register<SpecialOfferScreen>([](PopupManager& popups, const SpecialOfferScreen& wish) -> Popup& {
        PopupSpecialOffer& popup = PopupSpecialOffer::GetPopup(popups, *wish.offer);
        popup.SetProperties(wish);
        popup.Open();
        return popup;
    });
}

}
