#pragma once
#include "services/backend/nimb/Session.h"
#include <map>

namespace Nimb {

// The player of a session, and the accounts of social networks that lead to them.
class Player : public engine::Object {
public:
    enum class ErrorCode {
        ErrorInvalidParameters = 0,
        ErrorConflict = 1,
        ErrorDuplicateNetwork = 2,
        ErrorNotFound = 3,
        ErrorNetworkFailure = 4,
        ErrorInvalidAccessToken = 5,
        ErrorOtherReason = 6,
    };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorCode, ErrorInvalidParameters, ErrorConflict, ErrorDuplicateNetwork, ErrorNotFound, ErrorNetworkFailure,
        ErrorInvalidAccessToken, ErrorOtherReason)
    using OnSuccess = std::function<void()>;
    using OnError = std::function<void(ErrorCode)>;

    // The account, and the number by which support knows it.
    virtual std::string GetPlayerId() const = 0;
    virtual std::string GetCustomerId() const = 0;
    // The player's name in each linked network.
    virtual std::map<NetworkProvider, std::string> GetNetworks() const = 0;
    virtual void AddNetwork(NetworkCredentials credentials, OnSuccess onSuccess, OnError onError) = 0;
    virtual void RemoveNetwork(NetworkProvider provider, OnSuccess onSuccess, OnError onError) = 0;
};

}
