/*
 * Lays down which popup answers which wish, so that whoever makes a wish needs to know its data
 * but not the popup. Each area of the game registers its own screens, and the general ones follow
 * here. The handlers run later, when a wish is made: they fetch their popup from the manager, open
 * it with the wish's data and return it.
 */
#include "screens/Screens.h"
#include "engine/scene/Container.h"
#include "engine/ui/WebPage.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/AppManager.h"
#include "screens/events/EventsScreens.h"
#include "screens/gifts/GiftsScreens.h"
#include "screens/level/LevelScreens.h"
#include "screens/map/MapScreens.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "screens/profile/ProfileScreens.h"
#include "screens/quests/QuestsScreens.h"
#include "screens/shop/ShopScreens.h"
#include "screens/team/TeamScreens.h"
#include "screens/tutorials/TutorialsScreens.h"
#include "services/levels/GameManager.h"
#include "services/social/FacebookManager.h"
#include "ui/dialogs/PopupDownloadAssets.h"
#include "ui/dialogs/PopupFacebookConnect.h"
#include "ui/dialogs/PopupForcedUpdate.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/dialogs/PopupRateUs.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

using namespace engine;

namespace zarn {

void RegisterScreens(ServiceScreens& screens, Container& services)
{
    RegisterEventsScreens(screens);
    RegisterGiftsScreens(screens);
    RegisterLevelScreens(screens);
    RegisterMapScreens(screens);
    RegisterProfileScreens(screens);
    RegisterQuestsScreens(screens);
    RegisterShopScreens(screens);
    RegisterTeamScreens(screens);
    RegisterTutorialsScreens(screens);
    // An empty label is passed on as no label at all, so that the popup can tell it from a text to
    // be shown.
    screens.Register<MessageScreen>([](PopupManager& popups, const MessageScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        popup.Open(
            {.title = wish.title, .message = wish.message, .buttonLabel = wish.buttonLabel.empty() ? std::nullopt : std::optional(wish.buttonLabel)});
        return popup;
    });
    // The reload waits until the popup closes, so the player can read the message before
    // AppManager logs out and closes everything. The container is held by reference and has to
    // outlive the registration; AppManager is looked up when the wish comes, not now.
    screens.Register<UserChangedScreen>([&services](PopupManager& popups, const UserChangedScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        popup.Open({.title = wish.title, .message = wish.message});
        auto& appManager = services.Get<AppManager>();
        popup.SubscribeOnExitClosing({appManager, [&appManager] { appManager.Reload(); }});
        return popup;
    });
    // A popup that is already open is returned as it is, and keeps the store address it was opened
    // with.
    screens.Register<ForcedUpdateScreen>([](PopupManager& popups, const ForcedUpdateScreen& wish) -> Popup& {
        // Every login finds out anew that the game is too old.
        if (auto* opened = popups.GetOpenedPopup<PopupForcedUpdate>())
            return *opened;
        auto& popup = popups.GetPopup<PopupForcedUpdate>();
        popup.Open(wish.storeAddress);
        return popup;
    });
    screens.Register<PreLevelInfoScreen, PopupPreLevelInfo>();
    screens.Register<DownloadAssetsScreen>([](PopupManager& popups, const DownloadAssetsScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupDownloadAssets>();
        popup.Open({.onAccept = wish.onAccept, .onDownloaded = wish.onDownloaded});
        return popup;
    });
    screens.Register<RateUsScreen>([](PopupManager& popups, const RateUsScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupRateUs>();
        popup.Open({.rateAction = wish.rateAction});
        return popup;
    });
    screens.Register<FacebookConnectScreen, PopupFacebookConnect>();
    // A place has no popup to return: the wish is fulfilled by opening the web page.
    screens.RegisterPlace<StorePageScreen>([](PopupManager&, const StorePageScreen& wish) { OpenWebPage(wish.address); });
}

}
