/*
 * Shows the state of the connection, changes the language and wipes the player's data. Each Draw
 * makes sure that a background routine is testing the web; the routine leaves its outcome in two
 * strings, which DrawConnection shows beside what the game's own network services report. The
 * choice of a language stays in this page until it is applied.
 */
#include "tools/menu/OrvelPage.h"
#include "engine/core/Preferences.h"
#include "engine/net/WebClient.h"
#include "engine/ui/WebPage.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/AppManager.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/backend/nimb/NIMBSDK.h"
#include "services/backend/nimb/Session.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/player/GameProgress.h"
#include "services/player/IUserPrefs.h"
#include "tools/menu/DebugUI.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr double SECONDS_BETWEEN_CHECKS = 2;
// Any page that is always there.
constexpr const char* PUBLIC_PAGE = "https://example.com/";

std::string ToText(bool value) { return value ? "True" : "False"; }

}

void OrvelPage::Draw(DebugControls& controls)
{
    CheckConnection();
    controls.Row().SimpleButton("User page", [this] { OpenOrvelUserPage(); });
    controls.Row().SimpleButton("Restart as new user", [this] { ResetAndStartAsNewPlayer(); });
    // As if the player had gone to another application.
    controls.Row().SimpleButton("Pause", [this] { Dispatch<GamePaused>(); }).SimpleButton("UnPause", [this] { Dispatch<GameResumed>(); });
    DrawLocale(controls);
    DrawConnection(controls);
}

void OrvelPage::DrawLocale(DebugControls& controls)
{
    Localization& localization = m_services->Get<Localization>();
    const auto& locales = Localization::SupportedLocales;
    const int count = static_cast<int>(locales.size());
    // On the first draw the index is -1, so the current locale is looked up. If it is not in the
    // list, the search gives count, and count % count makes that 0, the first locale.
    if (m_selectedLocale < 0 || m_selectedLocale >= count)
        m_selectedLocale = static_cast<int>(std::ranges::find(locales, localization.GetCurrentLocale()) - locales.begin()) % count;
    const std::string selected = locales[static_cast<std::size_t>(m_selectedLocale)];
    controls.Row()
        .Label("Locale: " + selected)
        .SimpleButton("Next", [this, count] { m_selectedLocale = (m_selectedLocale + 1) % count; })
        .SimpleButton("Apply", [this, &localization, selected] {
            // The locale is set before the reload, so that what is loaded again meets the new
            // language.
            localization.SetLocale(selected);
            m_services->Get<AppManager>().Reload();
        });
}

void OrvelPage::DrawConnection(DebugControls& controls)
{
    NetworkManager& network = m_services->Get<NetworkManager>();
    controls.Row().Label("serverRequestHandler.IsOnline :" + ToText(network.GetRequestHandler().IsOnline()));
    controls.Row().Label("networkManager.Connection.IsLoggedIn :" + ToText(network.GetConnection().IsLoggedIn()));
    controls.Row().Label("Actually Connected :" + m_actuallyConnected);
    if (!m_errorMessage.empty())
        controls.Row().Label("  - ErrorMessage: " + m_errorMessage);
}

void OrvelPage::CheckConnection()
{
    // Draw comes here again and again, so a new check begins only when the last one has ended.
    // Without this, requests would pile up.
    if (!m_checkingConnection.IsRunning())
        m_checkingConnection = BeginRoutine(CheckInternetConnection());
}

Routine OrvelPage::CheckInternetConnection()
{
    // The wait comes before the request, so the page shows "..." for at least the first two
    // seconds.
    co_await Seconds(SECONDS_BETWEEN_CHECKS);
    m_webRequestCounter++;
    PendingReply reply = m_services->Get<WebClient>().Send({.url = PUBLIC_PAGE});
    co_await reply;
    // An error of the request itself comes first. A reply that arrived but is no success gets its
    // status as the message, such as "status 404", and an empty message means that the page was
    // reached.
    m_errorMessage = reply->error;
    if (m_errorMessage.empty() && !reply->IsSuccess())
        m_errorMessage = "status " + std::to_string(reply->status);
    // The number in front shows that the result is a fresh one, as in "3: True" after the third
    // request.
    m_actuallyConnected = std::to_string(m_webRequestCounter) + ": " + ToText(m_errorMessage.empty());
    co_await NextFrame();
}

void OrvelPage::OpenOrvelUserPage() const
{
    const Orvel& orvel = m_services->Get<Orvel>();
    // Nothing is put between the server and the path, so orvelServer has to end with a slash.
    OpenWebPage(m_services->Get<BuildConfig>().orvelServer + "dashboard/apps/" + orvel.GetSessionParameters().clientId
        + "/tools/players-and-devices/id/" + orvel.GetAccountId() + "/ID/details");
}

// Clears stored preferences and the session's refresh token as well as the progress and inventory
// held by the services, so that neither is left to carry the old player on. The logout follows the
// resets, and Quit comes last, as the steps before it still need the services.
void OrvelPage::ResetAndStartAsNewPlayer()
{
    m_services->Get<Preferences>().DeleteAll();
    m_services->Get<IUserPrefs>().DeleteAll();
    m_services->Get<Nimb::NIMBSDK>().RemoveSessionRefreshToken();
    m_menu->SetOpen(false);
    m_services->Get<RemoteAppConfig>().Reset();
    m_services->Get<GameProgress>().DebugResetEverything();
    m_services->Get<ZarnInventory>().ClearEverything();
    m_services->Get<NetworkManager>().GetConnection().Logout();
    GetRuntime().Quit();
}

}
