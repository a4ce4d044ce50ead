#include "services/social/FacebookManager.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "puzzle/LevelSignals.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/backend/PendingCall.h"
#include "services/config/GameConfig.h"
#include "services/player/IUserPrefs.h"

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

const std::string KEY_GAME_SERVER_FACEBOOK_CONNECTED = "GameServerFacebookConnected";
const std::string FRIENDS_QUERY = "/me/friends?limit=1000&fields=name,id,picture";
constexpr minutes AWAY{2};
constexpr double DISCONNECT_TIMEOUT = 15;
constexpr double FRIENDS_TIMEOUT = 5;

std::string ToText(bool value) { return value ? "True" : "False"; }

// None as soon as a level is missing, or is no object.
const json::value* Find(const json::value& from, std::initializer_list<std::string_view> path)
{
    const json::value* found = &from;
    for (const std::string_view key : path) {
        found = found->is_object() ? found->get_object().if_contains(key) : nullptr;
        if (!found)
            return nullptr;
    }
    return found;
}

std::string FindText(const json::value& from, std::initializer_list<std::string_view> path)
{
    const json::value* found = Find(from, path);
    return found && found->is_string() ? std::string(found->get_string()) : "";
}

// What makes no sense is nothing.
json::value Parse(const std::string& text)
{
    try {
        return text.empty() ? json::value() : ParseJson(text, "the social network");
    } catch (const JsonError& error) {
        LogWarning(error.what());
        return {};
    }
}

// The log gets to know everything but the token.
std::string Mask(std::string text, const std::string& secret)
{
    for (std::size_t at = 0; !secret.empty() && (at = text.find(secret, at)) != std::string::npos; at += 3)
        text.replace(at, secret.size(), "***");
    return text;
}

}

void FacebookManager::Inject(Container& services)
{
    services.Get(m_network, m_orvel, m_gameConfig, m_networkManager);
    m_screens = services.Find<IServiceScreens>();
    services.Get(m_localization, m_userPrefs);
}

void FacebookManager::Initialize()
{
    LogInfo("Init FacebookManager");
    Listen<GameSignals::OnOrvelLogin>([] { LogInfo("FacebookManager::OnOrvelLogin"); });
    Listen<GameSignals::LevelCompleted>([] { LogInfo("FacebookManager::OnLevelCompleted"); });
    Listen<GameSignals::UserChanged>([this] { OnUserChanged(); });
    Listen<GameSignals::NewPlayerStateReceived>(
        [this](const PlayerStateResponse& state) { SetGameServerFacebookConnected(state.profile->hasFacebook); });
    Listen<GamePaused>([this] { m_pausedTime = GetClock().GetUtc(); });
    Listen<GameResumed>([this] { OnResumed(); });
    if (m_network->IsInitialized())
        return m_network->ActivateApp();
    m_isInitInProgress = true;
    m_network->Initialize([this] { OnInitialized(); }, [this](bool isGameShown) { GetRuntime().GetClock().SetScale(isGameShown ? 1.0F : 0.0F); });
}

void FacebookManager::OnInitialized()
{
    m_isInitInProgress = false;
    LogInfo("[FBNetwork.OnFBInit] IsInitialized=" + ToText(m_network->IsInitialized()) + " " + m_network->GetAppId());
    if (m_network->IsInitialized())
        m_network->ActivateApp();
}

void FacebookManager::OnResumed()
{
    if (GetClock().GetUtc() - m_pausedTime > AWAY && m_network->IsInitialized())
        m_network->ActivateApp();
}

void FacebookManager::OnUserChanged()
{
    // Whoever begins anew without an account knows that already.
    if (m_orvel->IsLoggedIn() && m_userPrefs->GetCurrentUserId() == m_orvel->GetAccountId())
        BeginAnewAsOther();
}

void FacebookManager::BeginAnewAsOther()
{
    if (!m_screens)
        return;
    m_screens->Show(
        UserChangedScreen{.title = m_localization->GetString("user.changed.title"), .message = m_localization->GetString("user.changed.message")},
        {*this, [this] { m_networkManager->NewUserReLogin(); }});
}

bool FacebookManager::IsGameServerFacebookConnected() const { return m_userPrefs->GetInt(KEY_GAME_SERVER_FACEBOOK_CONNECTED) != 0; }
void FacebookManager::SetGameServerFacebookConnected(bool connected) { m_userPrefs->SetInt(KEY_GAME_SERVER_FACEBOOK_CONNECTED, connected); }
bool FacebookManager::ShouldHideFacebookButton() const { return m_gameConfig->GetFacebookDisabled() && !IsGameServerFacebookConnected(); }
bool FacebookManager::IsLoggedIn() const { return m_network->IsLoggedIn() && !m_isUnauthorized; }

const FacebookManager::FriendInfo* FacebookManager::GetFriendInfo(const std::string& userId) const
{
    const auto found = m_friends.find(userId);
    return found == m_friends.end() ? nullptr : &found->second;
}

Routine FacebookManager::Login(std::string accessToken)
{
    LogInfo("[FacebookManager.Login] initInProgress=" + ToText(m_isInitInProgress) + " loginInProgress=" + ToText(m_isLoginInProgress)
        + " isLoggedIn=" + ToText(IsLoggedIn()));
    co_await Until([this] { return !m_isInitInProgress; });
    co_await Until([this] { return !m_isLoginInProgress && !m_isDisconnectInProgress; });
    if (!IsLoggedIn()) {
        m_isLoginInProgress = true;
        m_isUnauthorized = false;
        // The network answers even when nobody waits for it any more.
        m_network->LogInWithReadPermissions({"public_profile"}, [this](const std::string& rawResult) {
            m_isLoginInProgress = false;
            if (!rawResult.empty())
                LogInfo("[FacebookManager.Login] LoginResult: " + Mask(rawResult, GetCurrentAccessToken().text));
        });
        co_await Until([this] { return !m_isLoginInProgress; });
    }
    if (IsLoggedIn()) {
        Routine updating = UpdateFriends();
        co_await updating;
        if (m_isUnauthorized)
            LogInfo("[FacebookManager.Login] -- UNAUTHORIZED");
    } else if (!accessToken.empty()) {
        DisconnectFacebook();
    }
}

Routine FacebookManager::ReLogin(std::string accessToken)
{
    m_network->LogOut();
    co_await Seconds(1);
    Routine entering = Login(accessToken);
    co_await entering;
}

Routine FacebookManager::UpdateFriends()
{
    if (!IsLoggedIn())
        co_return;
    m_friends.clear();
    const auto answer = std::make_shared<std::optional<ISocialNetwork::GraphResult>>();
    m_network->Get(FRIENDS_QUERY, [answer](const ISocialNetwork::GraphResult& result) { *answer = result; });
    // The login goes on without them.
    const double latest = GetClock().GetRealTime() + FRIENDS_TIMEOUT;
    co_await Until([this, result = answer.get(), latest] { return result->has_value() || GetClock().GetRealTime() > latest; });
    if (answer->has_value())
        TakeFriends(**answer);
}

void FacebookManager::TakeFriends(const ISocialNetwork::GraphResult& answer)
{
    const json::value result = Parse(answer.json);
    if (!answer.error.empty()) {
        m_isUnauthorized |= GetErrorTypeFromGraphResult(answer) == "OAuthException";
        return;
    }
    const json::value* friends = Find(result, {"data"});
    if (!friends || !friends->is_array())
        return;
    for (const json::value& entry : friends->get_array())
        if (const std::string id = FindText(entry, {"id"}); !id.empty())
            m_friends[id] = {.userId = id, .name = FindText(entry, {"name"}), .avatarUrl = FindText(entry, {"picture", "data", "url"})};
}

std::string FacebookManager::GetErrorTypeFromGraphResult(const ISocialNetwork::GraphResult& answer)
{
    return FindText(Parse(answer.json), {"error", "type"});
}

std::string FacebookManager::GetErrorMessageFromGraphResult(const ISocialNetwork::GraphResult& answer)
{
    const json::value result = Parse(answer.json);
    return Find(result, {"error"}) ? answer.error + "\n" + FindText(result, {"error", "message"}) : answer.error;
}

void FacebookManager::ConnectFacebook(Callback<bool> onConnect) { BeginRoutine(CoConnectFacebook(std::move(onConnect))); }

void FacebookManager::DisconnectFacebook(Callback<bool> onDisconnect) { BeginRoutine(CoDisconnectFacebook(std::move(onDisconnect))); }

Routine FacebookManager::CoConnectFacebook(Callback<bool> onConnect)
{
    if (!m_orvel->IsOnline()) {
        onConnect(false);
        co_return;
    }
    if (!m_orvel->IsFBConnected()) {
        m_orvel->ConnectFB();
        co_await Until([this] { return !m_orvel->IsLoginInProgress(); });
    }
    bool isConnected = m_orvel->IsFBConnected();
    // A player who has just come to this device brings a link that the game server knows already.
    if (isConnected && m_orvel->GetUserLoginStatus() != UserLoginStatuses::SwitchedUser) {
        PendingCall<> connecting;
        m_networkManager->GetConnection().ConnectFacebook(m_orvel->GetFBUserId(), {*this, connecting.OnSuccess()}, {*this, connecting.OnError()});
        co_await connecting;
        isConnected = !connecting.HasFailed();
    }
    Report("facebook.connect", isConnected, onConnect);
}

bool FacebookManager::CanDisconnect() const { return m_networkManager->IsOnline() && !m_isLoginInProgress && !m_isDisconnectInProgress; }

Routine FacebookManager::CoDisconnectFacebook(Callback<bool> onDisconnect)
{
    if (!m_orvel->IsOnline()) {
        Report("facebook.disconnect", false, onDisconnect);
        co_return;
    }
    const double latest = GetClock().GetRealTime() + DISCONNECT_TIMEOUT;
    co_await Until([this, latest] { return CanDisconnect() || GetClock().GetRealTime() > latest; });
    if (!CanDisconnect()) {
        Report("facebook.disconnect", false, onDisconnect);
        co_return;
    }
    m_isDisconnectInProgress = true;
    const auto isUnlinked = std::make_shared<std::optional<bool>>();
    m_orvel->DisconnectFB([isUnlinked](bool isRemoved) { *isUnlinked = isRemoved; });
    co_await Until([answer = isUnlinked.get()] { return answer->has_value(); });
    bool isDisconnected = **isUnlinked;
    if (isDisconnected) {
        PendingCall<> disconnecting;
        m_networkManager->GetConnection().DisconnectFacebook({*this, disconnecting.OnSuccess()}, {*this, disconnecting.OnError()});
        co_await disconnecting;
        isDisconnected = !disconnecting.HasFailed();
    }
    m_isDisconnectInProgress = false;
    Report("facebook.disconnect", isDisconnected, onDisconnect);
}

void FacebookManager::Report(const std::string& key, bool isSuccess, const Callback<bool>& onDone)
{
    const std::string outcome = key + (isSuccess ? ".success" : ".fail");
    ShowGenericMessage(outcome + ".message", outcome + ".title", {});
    onDone(isSuccess);
}

void FacebookManager::ShowGenericMessage(const std::string& message, const std::string& title, Callback<> onDone)
{
    if (m_screens)
        m_screens->Show(MessageScreen{.title = m_localization->GetString(title),
                            .message = m_localization->GetString(message),
                            .buttonLabel = m_localization->GetString("popup.button.confirm")},
            std::move(onDone));
}

}
