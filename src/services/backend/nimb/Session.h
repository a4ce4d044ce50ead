#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include <functional>
#include <string>

namespace Nimb {

class Player;

// Who asks: the application, and the server that knows it.
struct IdentitySessionParameters {
    std::string clientId = {};
    std::string clientSecret = {};
    std::string clientVersion = {};
    std::string distributionChannel = {};
    std::string serverUrl = {};
};

// Proves to the maker's servers whose session this is. It runs out after a while.
struct AccessToken {
    std::string text = {};
    bool isExpired = true;
};

// Social networks whose accounts lead to a player.
enum class NetworkProvider { ProviderFacebook = 0 };
BOOST_DESCRIBE_ENUM(NetworkProvider, ProviderFacebook)

// Shows that somebody owns such an account.
struct NetworkCredentials {
    std::string accessToken = {};
};

// One player's identity, from a login to the next.
class Session : public engine::Object {
public:
    enum class ErrorCode {
        ErrorInvalidParameters = 0,
        ErrorPlayerNotFound = 1,
        ErrorPlayerDeleted = 2,
        ErrorNotAvailable = 3,
        ErrorNetworkFailure = 4,
        ErrorSessionAlreadyInitialized = 5,
        ErrorBanned = 6,
        ErrorOtherReason = 7,
    };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorCode, ErrorInvalidParameters, ErrorPlayerNotFound, ErrorPlayerDeleted, ErrorNotAvailable, ErrorNetworkFailure,
        ErrorSessionAlreadyInitialized, ErrorBanned, ErrorOtherReason)
    using OnSuccess = std::function<void()>;
    using OnError = std::function<void(ErrorCode)>;

    // The player who was here last.
    virtual void Restore(OnSuccess onSuccess, OnError onError) = 0;
    virtual void RegisterPlayer(OnSuccess onSuccess, OnError onError) = 0;
    // The player who has linked this account.
    virtual void Login(NetworkCredentials credentials, OnSuccess onSuccess, OnError onError) = 0;

    // None before one of the above has succeeded.
    virtual Player* GetCurrentPlayer() = 0;
    virtual std::string GetAccountId() const = 0;
    virtual AccessToken GetAccessToken() const = 0;
    virtual void UpdateAccessToken(OnSuccess onSuccess, OnError onError) = 0;
    // Tells the game server which application asks.
    virtual std::string GetEncodedAppEnv() const = 0;
};

}
