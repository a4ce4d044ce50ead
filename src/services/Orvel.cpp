/*
 * Connects the game's frame loop, pauses and resumes with the backend library. LoginFlow owns the
 * session, and the getters here look it up anew at each call, giving null or an empty text without
 * one. The first Tick starts the login, and a long absence starts another. Inject must run before
 * Initialize, which already uses the library.
 */
#include "services/Orvel.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "services/BuildConfig.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/ads/AdsManager.h"
#include "services/ads/LegalDialogs.h"
#include "services/backend/PendingCall.h"
#include "services/backend/nimb/Player.h"
#include "services/player/UserPrefs.h"

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

constexpr double SECONDS_BETWEEN_POLLS = 3;

// The pointer to member lets all getters share one check for a missing session. The result still
// belongs to the session.
template <class Service> Service* Find(const BackendSession* session, std::unique_ptr<Service> BackendSession::*service)
{
    return session ? (session->*service).get() : nullptr;
}

}

Orvel::Orvel(Runtime& runtime)
    : Service(runtime)
    , m_login(runtime, *this)
    , m_assetQueue(runtime, *this)
{
}

Orvel::~Orvel() = default;

void Orvel::Inject(Container& services)
{
    services.Get(m_library, m_build, m_device, m_userPrefs, m_ads, m_legalDialogs, m_localization);
    m_login.Inject(services);
}

void Orvel::Initialize()
{
    // Gives the first pause a moment to measure from.
    m_pausedTime = GetClock().GetUtc();
    m_library->Initialize("Velkor", "Zarn");
    LogInfo("Orvel version: " + m_library->GetSdkVersion());
#ifndef NDEBUG
    m_library->EnableInternalLogger();
#endif
    BeginRoutine(CoPollReachability());
    Listen<GamePaused>([this] { OnPaused(); });
    Listen<GameResumed>([this] { OnResumed(); });
}

void Orvel::Tick()
{
    // The exchange lets only the first Tick start the login; later ones just update the library.
    if (!std::exchange(m_hasStarted, true))
        m_build->autoRunOddrik ? m_login.StartWithoutBackend() : m_login.Start();
    m_library->Update();
}

void Orvel::Dispose() { m_login.Close(); }

// The answer is kept between polls, so IsOnline can lag behind the network by about three seconds.
Routine Orvel::CoPollReachability()
{
    while (true) {
        m_internetReachability = m_library->GetInternetReachability();
        co_await Seconds(SECONDS_BETWEEN_POLLS);
    }
}

void Orvel::OnPaused()
{
    const UtcTime now = GetClock().GetUtc();
    // Listeners hear of the pause before the library is suspended.
    Dispatch<GameSignals::OnAppPause>(true, now - m_pausedTime);
    m_pausedTime = now;
    m_library->Suspend();
}

void Orvel::OnResumed()
{
    const milliseconds away = GetClock().GetUtc() - m_pausedTime;
    Dispatch<GameSignals::OnAppPause>(false, away);
    m_library->Activate();
    // After 90 seconds away only the dialogs are tried; after three minutes there is a new login,
    // after six also a new advertisement session. Exactly two minutes is not enough. While a login
    // is in progress no second one starts, however long the absence, and the dialogs are tried
    // instead.
    if (away > RELOGIN_TIME && !m_login.IsInProgress()) {
        LogWarning("Login On Resume");
        m_login.DoLogin(false);
    } else {
        m_legalDialogs->TryShowTosDialog();
        m_legalDialogs->TryShowErasureDialog();
    }
    if (away > ADS_SESSION_TIME)
        m_ads->StartSession();
}

UserLoginStatuses Orvel::GetUserLoginStatus() const
{
    return m_login.GetSession() ? m_login.GetSession()->userLoginStatus : UserLoginStatuses::Unknown;
}

Nimb::Session* Orvel::GetSession() const { return Find(m_login.GetSession(), &BackendSession::session); }
Nimb::Assets* Orvel::GetAssets() const { return Find(m_login.GetSession(), &BackendSession::assets); }
Nimb::Analytics* Orvel::GetAnalytics() const { return Find(m_login.GetSession(), &BackendSession::analytics); }
Nimb::AppConfiguration* Orvel::GetAppConfig() const { return Find(m_login.GetSession(), &BackendSession::appConfig); }
Nimb::GameLogs* Orvel::GetGameLogs() const { return Find(m_login.GetSession(), &BackendSession::gameLogs); }

// Needs no session at this point: the queue takes the list in any case.
void Orvel::LoadAssets(std::vector<std::string> assetList, AssetLoadQueue::OnSuccess onSuccess, Nimb::Assets::OnError onError)
{
    m_assetQueue.Add(std::move(assetList), std::move(onSuccess), std::move(onError));
}

std::string Orvel::GetAccountId() const
{
    // Both can be missing: the session, and a current player within it.
    Nimb::Player* player = GetSession() ? GetSession()->GetCurrentPlayer() : nullptr;
    return player ? player->GetPlayerId() : "";
}

std::string Orvel::GetCustomerId() const
{
    Nimb::Player* player = GetSession() ? GetSession()->GetCurrentPlayer() : nullptr;
    return player ? player->GetCustomerId() : "";
}

std::string Orvel::GetFormattedCustomerId() const
{
    std::string text = GetCustomerId();
    // Without a session the account remembered from an earlier login is shown.
    if (text.empty())
        text = m_userPrefs->GetString(LoginFlow::KEY_LAST_ORVEL_ACCOUNT);
    // Goes from the end in steps of three: "1234567" becomes "1234 567" at place 4, then "1 234
    // 567" at place 1. Stopping at 3 keeps "123456" from getting a space in front.
    for (std::size_t i = text.size(); i > 3;)
        text.insert(i -= 3, 1, ' ');
    return text;
}

int Orvel::GetSessionCount() const { return m_userPrefs->GetInt(UserPrefs::KEY_ORVEL_SESSION_COUNT); }
// The remembered id is told only while the network is connected.
std::string Orvel::GetLastFBUserId() const { return IsFBConnected() ? m_device->GetString(LoginFlow::KEY_LAST_FB_USER_ID) : ""; }

std::string Orvel::GetAccessToken() const { return GetSession() ? GetSession()->GetAccessToken().text : ""; }
std::string Orvel::GetAppEnv() const { return GetSession() ? GetSession()->GetEncodedAppEnv() : ""; }

Routine Orvel::UpdateAccessToken(bool force)
{
    // Without force, a token that has not expired is kept and the routine ends at once.
    if (!GetSession() || (!force && !GetSession()->GetAccessToken().isExpired))
        co_return;
    // Turns the two callbacks of the library into something that the routine can await.
    PendingCall updating(GetClock(), Nimb::Session::ErrorCode::ErrorNetworkFailure);
    GetSession()->UpdateAccessToken(updating.OnSuccess(), updating.OnError());
    co_await updating;
    // A failure is only logged, so the awaiting caller is not told of it.
    if (updating.HasFailed())
        LogError("Failed to UpdateAccessToken " + std::string(GetEnumeratorName(updating.GetError())));
}

std::string Orvel::GetOrvelAppID() const { return m_build->GetOrvelClient().id; }

// Everything comes from the build's settings, so this needs Inject but no session.
Nimb::IdentitySessionParameters Orvel::GetSessionParameters() const
{
    return {.clientId = m_build->GetOrvelClient().id,
        .clientSecret = m_build->GetOrvelClient().secret,
        .clientVersion = m_build->buildVersion,
        .distributionChannel = m_build->orvelDistributionChannel,
        .serverUrl = m_build->orvelServer};
}

// Does nothing without a session, as the library needs one to open the page.
void Orvel::OpenPrivacyWeb()
{
    if (GetSession())
        m_library->OpenPrivacyWeb(*GetSession(), m_localization->GetCurrentLocale());
}

}
