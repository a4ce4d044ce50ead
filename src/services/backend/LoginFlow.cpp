/*
 * Gets the player into the backend and links a Facebook login where there is one. DoLogin starts
 * CoLogin, which restores or registers a player, logs in to Facebook, links the two, shows the
 * legal dialogs and announces the result. The stages report through m_session and its flags, so
 * IsLoggedIn is asked again between them. BeginSession may replace m_session halfway through, so
 * no stage should keep a pointer to it across a wait.
 */
#include "services/backend/LoginFlow.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/ads/AdsManager.h"
#include "services/ads/LegalDialogs.h"
#include "services/backend/PendingCall.h"
#include "services/backend/nimb/Player.h"
#include "services/player/IUserPrefs.h"
#include "services/social/FacebookManager.h"
#include "services/social/ICredentialStore.h"

using namespace engine;

namespace zarn {

namespace {

using SessionError = Nimb::Session::ErrorCode;
using PlayerError = Nimb::Player::ErrorCode;

const std::string KEY_LAST_FB_ACCESS_TOKEN = "LastFBAccessToken";
const std::string KEY_FACEBOOK_CONNECTED_FIRST_TIME = "FacebookConnectedFirstTime";
constexpr double SECONDS_BETWEEN_ATTEMPTS = 10;

template <class ErrorCode> std::string GetName(ErrorCode error) { return std::string(GetEnumeratorName(error)); }

void CheckToken(const Nimb::Session& session, const std::string& after)
{
    if (session.GetAccessToken().text.empty())
        LogError("AccessToken is null after " + after);
}

}

LoginFlow::LoginFlow(Runtime& runtime, Orvel& orvel)
    : Service(runtime)
    , m_orvel(orvel)
{
}

LoginFlow::~LoginFlow() = default;

void LoginFlow::Inject(Container& services)
{
    services.Get(m_library, m_device, m_userPrefs, m_credentials, m_facebookManager, m_legalDialogs, m_ads);
}

void LoginFlow::Start()
{
    DoLogin(false);
    BeginRoutine(CoLoginWhenOnline());
}

void LoginFlow::StartWithoutBackend() { OnLogin(); }

// CoLogin works on m_session, so it is stopped before the session goes.
void LoginFlow::Close()
{
    m_login.Stop();
    EndSession();
}

// Also serves as the retry after a failure: a login that fails at second 3 is tried again at
// second 10, or at a later ten-second step if the game is offline then.
Routine LoginFlow::CoLoginWhenOnline()
{
    while (true) {
        co_await RealSeconds(SECONDS_BETWEEN_ATTEMPTS);
        if (IsLoggedIn() || m_isInProgress || !m_orvel.IsOnline())
            continue;
        LogInfo("[LoginWhenOnline] Start Login");
        DoLogin(false);
    }
}

// m_isInProgress is set before the routine begins and stays set until CoLogin nears its end, which
// keeps RetryLogin and CoLoginWhenOnline from cutting off a running attempt. A direct call does
// cut it off.
void LoginFlow::DoLogin(bool forceFBLogin)
{
    m_login.Stop();
    m_isInProgress = true;
    m_login = BeginRoutine(CoLogin(forceFBLogin));
}

void LoginFlow::ReLogin()
{
    // With the flag cleared, CoLogin takes the branch that begins a new session; otherwise it
    // would keep the one it has.
    if (m_session)
        m_session->isLoggedIn = false;
    DoLogin(false);
}

void LoginFlow::RetryLogin()
{
    if (IsLoggedIn() || m_isInProgress)
        return;
    LogInfo("RetryLogin");
    DoLogin(false);
}

Routine LoginFlow::CoLogin(bool forceFBLogin)
{
    if (IsLoggedIn()) {
        co_await NextFrame();
        m_session->userLoginStatus = UserLoginStatuses::SameUser;
    } else {
        BeginSession();
        Routine entering = CoEnter();
        co_await entering;
    }
    if (IsLoggedIn()) {
        Routine knowing = CoLoginFB(forceFBLogin);
        co_await knowing;
    }
    if (IsLoggedIn() && m_isFBUserLoggedIn) {
        Routine linking = CoLinkFB();
        co_await linking;
    }
    if (IsFBConnected())
        SaveFBSessionData();
    // Asked again, since a switch of accounts in CoLinkFB can end logged out. The dialogs come
    // before OnLogin because that starts the ads only if the terms are accepted.
    if (IsLoggedIn()) {
        Routine warning = m_legalDialogs->CoErasureDialog();
        co_await warning;
        Routine accepting = m_legalDialogs->CoTosDialog();
        co_await accepting;
    }
    // Cleared first, so that IsInProgress already says no to those who hear the announcement.
    m_isInProgress = false;
    OnLogin();
}

// The new session starts with its flags at their defaults, so the player counts as logged out and
// unlinked until EnterAs and the linking stage say otherwise.
void LoginFlow::BeginSession()
{
    EndSession();
    m_session = std::make_unique<BackendSession>(*m_library, m_orvel.GetSessionParameters());
    m_legalDialogs->SetSession(m_session->session.get());
}

void LoginFlow::EndSession()
{
    // Ads and dialogs were given the session, so both let go of it before it is destroyed.
    if (m_session) {
        m_ads->Cleanup();
        m_legalDialogs->SetSession(nullptr);
    }
    m_session.reset();
}

void LoginFlow::EnterAs(UserLoginStatuses status)
{
    m_session->isLoggedIn = true;
    m_session->userLoginStatus = status;
}

// Ends with the old session restored as SameUser, a new account registered as NewUser, or no login
// at all. The caller tells by the session's flags.
Routine LoginFlow::CoEnter()
{
    if (m_library->HasRestorableSession()) {
        PendingCall restoring(GetClock(), SessionError::ErrorNetworkFailure);
        m_session->session->Restore(restoring.OnSuccess(), restoring.OnError());
        co_await restoring;
        if (!restoring.HasFailed()) {
            CheckToken(*m_session->session, "Session.Restore");
            EnterAs(UserLoginStatuses::SameUser);
            LogInfo("Session restored! " + m_session->session->GetAccountId());
            co_return;
        }
        const SessionError error = restoring.GetError();
        // Only a deleted account leads on to a new one. After another error, such as ten seconds
        // of silence counted as a network failure, the attempt ends here, so a bad connection does
        // not cost players their account.
        if (error != SessionError::ErrorPlayerDeleted) {
            const std::string text = "Restore error: " + GetName(error);
            error == SessionError::ErrorNetworkFailure ? LogWarning(text) : LogError(text);
            co_return;
        }
        RemoveDeletedAccount();
        // The first login ends before anything of the player can be seen.
        if (m_hasEndedBefore)
            m_facebookManager->BeginAnewAsOther();
        BeginSession();
    }
    Routine registering = CoRegisterPlayer();
    co_await registering;
    // A new account must not be linked to the Facebook user of the one before: without the saved
    // token CoLoginFB returns at once unless forced.
    if (IsLoggedIn())
        ResetLastFBSessionData();
}

// Registers with the session that is open, so BeginSession must have run. On failure it just
// returns, and callers look at IsLoggedIn.
Routine LoginFlow::CoRegisterPlayer()
{
    PendingCall registering(GetClock(), SessionError::ErrorNetworkFailure);
    m_session->session->RegisterPlayer(registering.OnSuccess(), registering.OnError());
    co_await registering;
    if (registering.HasFailed()) {
        const std::string text = "RegisterPlayer error: " + GetName(registering.GetError());
        m_orvel.IsOnline() ? LogError(text) : LogWarning(text);
        co_return;
    }
    CheckToken(*m_session->session, "Session.RegisterPlayer");
    EnterAs(UserLoginStatuses::NewUser);
}

// The player has asked for it elsewhere, so nothing of theirs may stay on this device.
void LoginFlow::RemoveDeletedAccount()
{
    m_device->DeleteAll();
    m_credentials->Delete(KEY_LAST_FB_ACCESS_TOKEN);
    m_userPrefs->DeleteAll();
    m_library->RemoveSessionRefreshToken();
}

// Runs after success and failure alike, and without a session when called by StartWithoutBackend.
// The account id is saved and the ads are started before OnOrvelLogin goes out.
void LoginFlow::OnLogin()
{
    m_hasEndedBefore = true;
    Dispatch<GameSignals::OnOrvelLoginStart>(m_orvel);
    if (IsLoggedIn()) {
        m_userPrefs->SetString(KEY_LAST_ORVEL_ACCOUNT, m_orvel.GetCustomerId());
        LogInfo("Session logged in. AccountId: " + m_orvel.GetAccountId() + "\nIsFBConnected: " + (IsFBConnected() ? "True" : "False")
            + " fbUserId: " + m_fbUserId + "\nSession hash: " + std::to_string(std::hash<const void*>()(m_session->session.get())) + "\n");
        if (IsFBConnected() && m_device->GetInt(KEY_FACEBOOK_CONNECTED_FIRST_TIME) == 0)
            m_device->SetInt(KEY_FACEBOOK_CONNECTED_FIRST_TIME, 1);
        if (m_legalDialogs->IsTosAccepted())
            m_ads->InitializeAds(*m_session->session);
    } else {
        LogWarning("Failed to Login Session!");
    }
    Dispatch<GameSignals::OnOrvelLogin>(m_orvel);
    m_orvel.OnAfterLogin.Dispatch();
}

bool LoginFlow::HasSavedFBAccessToken() const { return !m_credentials->Get(KEY_LAST_FB_ACCESS_TOKEN).empty(); }

std::string LoginFlow::GetLinkedFBUserId() const
{
    const Nimb::Player* player = m_session ? m_session->session->GetCurrentPlayer() : nullptr;
    if (!player)
        return {};
    const std::map<Nimb::NetworkProvider, std::string> networks = player->GetNetworks();
    const auto found = networks.find(Nimb::NetworkProvider::ProviderFacebook);
    return found == networks.end() ? "" : found->second;
}

void LoginFlow::SaveFBSessionData()
{
    m_credentials->Set(KEY_LAST_FB_ACCESS_TOKEN, m_fbAT);
    m_device->SetString(KEY_LAST_FB_USER_ID, m_fbUserId);
}

void LoginFlow::ResetLastFBSessionData()
{
    m_credentials->Delete(KEY_LAST_FB_ACCESS_TOKEN);
    m_device->SetString(KEY_LAST_FB_USER_ID, "");
}

// Leaves its result in m_fbUserId, m_fbAT and m_isFBUserLoggedIn. Without a saved token it does
// nothing unless forced, and then passes the empty token to Login.
Routine LoginFlow::CoLoginFB(bool force)
{
    m_isFBUserLoggedIn = false;
    const std::string token = m_credentials->Get(KEY_LAST_FB_ACCESS_TOKEN);
    if (!force && token.empty())
        co_return;
    Routine entering = m_facebookManager->Login(token);
    co_await entering;
    if (m_facebookManager->IsUnauthorized()) {
        LogInfo("FB unauthorized - performing relogin");
        Routine again = m_facebookManager->ReLogin(token);
        co_await again;
    }
    const ISocialNetwork::AccessToken current
        = m_facebookManager->IsLoggedIn() ? m_facebookManager->GetCurrentAccessToken() : ISocialNetwork::AccessToken();
    m_fbUserId = current.userId;
    m_fbAT = current.text;
    m_isFBUserLoggedIn = !m_fbUserId.empty();
}

// Linked user A and current user A only sets the flag; no linked user adds the current one to this
// account; linked A and current B switches accounts. CoLogin comes here only with a Facebook user,
// so two empty ids never count as a match.
Routine LoginFlow::CoLinkFB()
{
    const std::string linked = GetLinkedFBUserId();
    if (linked == m_fbUserId) {
        m_session->isFBConnected = true;
        LogInfo("Orvel login: same Orvel with current Facebook account");
        co_return;
    }
    Routine linking;
    if (linked.empty())
        linking = CoTryAddFacebookToCurrentOrvelAccountOrSwitchToDifferentOrvelAccount({m_fbAT});
    else
        linking = CoSwitchToDifferentOrNewOrvelAccountWithCurrentFacebookToken({m_fbAT});
    co_await linking;
}

Routine LoginFlow::CoTryAddFacebookToCurrentOrvelAccountOrSwitchToDifferentOrvelAccount(Nimb::NetworkCredentials credentials)
{
    PendingCall adding(GetClock(), PlayerError::ErrorNetworkFailure);
    m_session->session->GetCurrentPlayer()->AddNetwork(credentials, adding.OnSuccess(), adding.OnError());
    co_await adding;
    if (!adding.HasFailed()) {
        m_session->isFBConnected = true;
        m_session->userLoginStatus = UserLoginStatuses::UpgradedUser;
        LogInfo("Orvel login: Facebook account added to current Orvel account");
        co_return;
    }
    const PlayerError error = adding.GetError();
    // Both errors lead to a switch of accounts instead. Any other failure undoes the Facebook
    // login but leaves the player logged in to the backend.
    if (error == PlayerError::ErrorConflict || error == PlayerError::ErrorDuplicateNetwork) {
        Routine switching = CoSwitchToDifferentOrNewOrvelAccountWithCurrentFacebookToken(credentials);
        co_await switching;
        co_return;
    }
    OnFBRemoved();
    LogError("m_session.GetCurrentPlayer().AddNetwork failed with error: " + GetName(error));
}

Routine LoginFlow::CoSwitchToDifferentOrNewOrvelAccountWithCurrentFacebookToken(Nimb::NetworkCredentials credentials)
{
    // This gives up the current login before the new one has succeeded. Should Login fail with
    // anything but ErrorPlayerNotFound, the player is logged out, and CoLoginWhenOnline tries
    // again.
    BeginSession();
    PendingCall entering(GetClock(), SessionError::ErrorNetworkFailure);
    m_session->session->Login(credentials, entering.OnSuccess(), entering.OnError());
    co_await entering;
    if (!entering.HasFailed()) {
        EnterAs(UserLoginStatuses::SwitchedUser);
        m_session->isFBConnected = true;
        LogInfo("Orvel login: switched to different Orvel account with current Facebook account");
        co_return;
    }
    if (entering.GetError() != SessionError::ErrorPlayerNotFound) {
        LogError("m_session.Login failed with error: " + GetName(entering.GetError()));
        co_return;
    }
    Routine registering = CoRegisterPlayer();
    co_await registering;
    if (!IsLoggedIn())
        co_return;
    PendingCall adding(GetClock(), PlayerError::ErrorNetworkFailure);
    m_session->session->GetCurrentPlayer()->AddNetwork(credentials, adding.OnSuccess(), adding.OnError());
    co_await adding;
    // The new player stays logged in as NewUser but without isFBConnected, so CoLogin does not
    // save the Facebook token.
    if (adding.HasFailed())
        co_return;
    m_session->isFBConnected = true;
    LogInfo("Orvel login: created new Orvel account with current Facebook account added");
}

void LoginFlow::DisconnectFB(std::function<void(bool)> onRemoved) { BeginRoutine(CoRemoveFB(std::move(onRemoved))); }

// Calls onRemoved once on each path: true when no link is left, false when the backend fails to
// remove it, in which case the local state stays as it was.
Routine LoginFlow::CoRemoveFB(std::function<void(bool)> onRemoved)
{
    if (!IsFBConnected()) {
        OnFBRemoved();
        onRemoved(true);
        co_return;
    }
    co_await NextFrame();
    const Nimb::NetworkProvider provider = m_orvel.GetNetworkProvider();
    if (GetLinkedFBUserId().empty()) {
        LogInfo("Network had already been removed from player networks: " + GetName(provider));
    } else {
        PendingCall removing(GetClock(), PlayerError::ErrorNetworkFailure);
        m_session->session->GetCurrentPlayer()->RemoveNetwork(provider, removing.OnSuccess(), removing.OnError());
        co_await removing;
        if (removing.HasFailed()) {
            onRemoved(false);
            LogWarning("Failed to remove network " + GetName(provider) + " from player networks: " + GetName(removing.GetError()));
            co_return;
        }
        LogInfo("Removed network from player networks: " + GetName(provider));
    }
    OnFBRemoved();
    onRemoved(true);
}

void LoginFlow::RemoveFB()
{
    Nimb::Player* player = m_session ? m_session->session->GetCurrentPlayer() : nullptr;
    if (player)
        player->RemoveNetwork(
            m_orvel.GetNetworkProvider(), [] {}, [](PlayerError error) { LogError("Failed to remove network " + GetName(error)); });
}

// Forgets the link on this side alone. The session may be missing, as when DisconnectFB is called
// before any login, but the saved token must still go, or the next CoLoginFB would use it.
void LoginFlow::OnFBRemoved()
{
    if (m_session)
        m_session->isFBConnected = false;
    m_fbUserId.clear();
    m_fbAT.clear();
    m_facebookManager->LogOut();
    ResetLastFBSessionData();
}

}
