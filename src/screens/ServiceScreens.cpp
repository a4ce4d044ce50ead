/*
 * Maps the type of a request object to a function that opens the matching screen. The constructor
 * fills the table, partly through the themes' own registration functions and partly with the
 * lambdas below, which look for popups and services only when they run. Show receives a request in
 * a std::any, Open finds the function by the type inside and runs it, and the popup that comes
 * back tells Show when to call onClosed. Inject must have run before a registered request is
 * shown, because Open uses m_services without a check.
 */
#include "screens/ServiceScreens.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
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
#include "services/levels/GameManager.h"
#include "services/social/FacebookManager.h"
#include "ui/dialogs/PopupDownloadAssets.h"
#include "ui/dialogs/PopupFacebookConnect.h"
#include "ui/dialogs/PopupForcedUpdate.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/dialogs/PopupRateUs.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

ServiceScreens::ServiceScreens()
{
    RegisterEventsScreens(*this);
    RegisterGiftsScreens(*this);
    RegisterLevelScreens(*this);
    RegisterMapScreens(*this);
    RegisterProfileScreens(*this);
    RegisterQuestsScreens(*this);
    RegisterShopScreens(*this);
    RegisterTeamScreens(*this);
    Register<MessageScreen>([](PopupManager& popups, const MessageScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        // An empty label becomes nullopt, so the popup can tell a missing label from a given one.
        popup.Open(
            {.title = wish.title, .message = wish.message, .buttonLabel = wish.buttonLabel.empty() ? std::nullopt : std::optional(wish.buttonLabel)});
        return popup;
    });
    // The lambda keeps this and reads m_services when it runs, as the pointer is still null during
    // construction. The object therefore has to stay at its address while its openers are in use.
    Register<UserChangedScreen>([this](PopupManager& popups, const UserChangedScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        popup.Open({.title = wish.title, .message = wish.message});
        auto& appManager = m_services->Get<AppManager>();
        // The reload hangs on the closing of the message, so the player can read it before the
        // game starts over.
        popup.SubscribeOnExitClosing({appManager, [&appManager] { appManager.Reload(); }});
        return popup;
    });
    Register<ForcedUpdateScreen>([](PopupManager& popups, const ForcedUpdateScreen& wish) -> Popup& {
        // Every login finds out anew that the game is too old.
        if (auto* opened = popups.GetOpenedPopup<PopupForcedUpdate>())
            return *opened;
        auto& popup = popups.GetPopup<PopupForcedUpdate>();
        popup.Open(wish.storeAddress);
        return popup;
    });
    Register<PreLevelInfoScreen>([](PopupManager& popups, const PreLevelInfoScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupPreLevelInfo>();
        popup.Open(wish);
        return popup;
    });
    Register<DownloadAssetsScreen>([](PopupManager& popups, const DownloadAssetsScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupDownloadAssets>();
        popup.Open({.onAccept = wish.onAccept, .onDownloaded = wish.onDownloaded});
        return popup;
    });
    Register<RateUsScreen>([](PopupManager& popups, const RateUsScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupRateUs>();
        popup.Open({.rateAction = wish.rateAction});
        return popup;
    });
    Register<FacebookConnectScreen>([](PopupManager& popups, const FacebookConnectScreen&) -> Popup& {
        auto& popup = popups.GetPopup<PopupFacebookConnect>();
        popup.Open();
        return popup;
    });
    // A web page is no popup, so this opener hands back nothing whose closing could be waited for.
    RegisterPlace<StorePageScreen>([](PopupManager&, const StorePageScreen& wish) { OpenWebPage(wish.address); });
}

void ServiceScreens::Show(std::any screen, Callback<> onClosed)
{
    // Without a popup nothing will ever close, so the callback runs at once and a caller that
    // continues from it doesn't get stuck.
    if (Popup* popup = Open(screen))
        popup->SubscribeOnExitClosing(std::move(onClosed));
    else
        onClosed();
}

Popup* ServiceScreens::Open(const std::any& screen)
{
    // The lookup needs the exact type that was put into the std::any. A derived type or a pointer
    // to a registered one counts as a different type and ends in the warning below.
    const auto opener = m_openers.find(screen.type());
    if (opener != m_openers.end())
        return opener->second(m_services->Get<PopupManager>(), screen);
    LogWarning("there is no screen for a " + GetTypeName(screen.type()));
    return nullptr;
}

}
