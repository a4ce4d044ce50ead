#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Clock.h"
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/social/ISocialNetwork.h"
#include <map>

namespace engine {
class Container;
}

namespace zarn {

class GameConfig;
class ILocalization;
class IServiceScreens;
class IUserPrefs;
class NetworkManager;
class Orvel;

// Another player plays on this device from now on. When the player has read it, the game goes back to its start screen.
struct UserChangedScreen {
    std::string title = {};
    std::string message = {};
};

// The player's account in the social network: logs in there, knows the friends, and links the account with the player's progress, so that
// it follows them to other devices.
class FacebookManager : public engine::Service {
public:
    struct FriendInfo {
        std::string userId = {};
        std::string name = {};
        // Empty without a picture.
        std::string avatarUrl = {};
    };

    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    // The game server knows the account.
    bool IsGameServerFacebookConnected() const;
    void SetGameServerFacebookConnected(bool connected);
    bool ShouldHideFacebookButton() const;

    bool IsLoggedIn() const;
    // The network refuses the token, so a new login is needed.
    bool IsUnauthorized() const { return m_isUnauthorized; }
    ISocialNetwork::AccessToken GetCurrentAccessToken() const { return m_network->GetCurrentAccessToken(); }
    const std::map<std::string, FriendInfo>& GetFriends() const { return m_friends; }
    const FriendInfo* GetFriendInfo(const std::string& userId) const;

    // The token is the one that was saved, or empty. When it leads nowhere any more, the link is given up.
    engine::Routine Login(std::string accessToken);
    engine::Routine ReLogin(std::string accessToken);
    void LogOut() { m_network->LogOut(); }
    engine::Routine UpdateFriends();

    // Both tell the player what came of it, and report success or failure.
    void ConnectFacebook(engine::Callback<bool> onConnect = {});
    void DisconnectFacebook(engine::Callback<bool> onDisconnect = {});
    engine::Routine CoConnectFacebook(engine::Callback<bool> onConnect);
    engine::Routine CoDisconnectFacebook(engine::Callback<bool> onDisconnect);

    // Tells the player that the game begins anew, because what it shows belongs to somebody else.
    void BeginAnewAsOther();

    // Both are keys of texts.
    void ShowGenericMessage(const std::string& message, const std::string& title, engine::Callback<> onDone = {});
    // Both are empty when the answer does not tell.
    static std::string GetErrorTypeFromGraphResult(const ISocialNetwork::GraphResult& answer);
    static std::string GetErrorMessageFromGraphResult(const ISocialNetwork::GraphResult& answer);

private:
    void OnInitialized();
    void OnUserChanged();
    void OnResumed();
    void TakeFriends(const ISocialNetwork::GraphResult& answer);
    bool CanDisconnect() const;
    // Tells the player, then whoever asked.
    void Report(const std::string& key, bool isSuccess, const engine::Callback<bool>& onDone);

    ISocialNetwork* m_network = nullptr;
    Orvel* m_orvel = nullptr;
    GameConfig* m_gameConfig = nullptr;
    NetworkManager* m_networkManager = nullptr;
    IServiceScreens* m_screens = nullptr;
    const ILocalization* m_localization = nullptr;
    IUserPrefs* m_userPrefs = nullptr;

    engine::UtcTime m_pausedTime;
    bool m_isInitInProgress = false;
    bool m_isLoginInProgress = false;
    bool m_isDisconnectInProgress = false;
    bool m_isUnauthorized = false;
    std::map<std::string, FriendInfo> m_friends;
};

}
