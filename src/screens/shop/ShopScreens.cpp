#include "screens/shop/ShopScreens.h"
#include "screens/shop/PopupShop.h"
#include "screens/shop/PopupSpecialOffer.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterShopScreens(ServiceScreens& screens)
{
    screens.Register<ShopScreen>([](PopupManager& popups, const ShopScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupShop>();
        popup.Open(wish);
        return popup;
    });
    screens.Register<SpecialOfferScreen>([](PopupManager& popups, const SpecialOfferScreen& wish) -> Popup& {
        PopupSpecialOffer& popup = PopupSpecialOffer::GetPopup(popups, *wish.offer);
        popup.SetProperties(wish);
        popup.Open();
        return popup;
    });
}

}
