#pragma once
#include <functional>
#include <string>
#include <vector>

namespace zarn {

// The social network, as far as the game uses it. Callbacks come once, in a later frame.
class ISocialNetwork {
public:
    // Who is logged in there, and what proves it. The token is a secret.
    struct AccessToken {
        std::string userId = {};
        std::string text = {};
    };
    struct GraphResult {
        // Empty after a success.
        std::string error = {};
        std::string json = {};
    };

    virtual ~ISocialNetwork() = default;

    virtual bool IsInitialized() const = 0;
    virtual std::string GetAppId() const = 0;
    // The game hides while the network shows something of its own.
    virtual void Initialize(std::function<void()> onInitialized, std::function<void(bool isGameShown)> onHideGame) = 0;
    // Tells the network that somebody plays.
    virtual void ActivateApp() = 0;

    virtual bool IsLoggedIn() const = 0;
    // May ask the player. The text says what came of it.
    virtual void LogInWithReadPermissions(const std::vector<std::string>& permissions, std::function<void(const std::string& rawResult)> onResult)
        = 0;
    virtual void LogOut() = 0;
    // Both parts are empty while nobody is logged in.
    virtual AccessToken GetCurrentAccessToken() const = 0;
    virtual void Get(const std::string& query, std::function<void(const GraphResult&)> onResult) = 0;
};

}
