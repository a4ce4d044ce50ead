#pragma once
#include "engine/core/Describe.h"
#include <string>
#include <string_view>

namespace zarn {

enum class HttpRequestType { GET = 0, POST = 1, DELETE = 2 };
BOOST_DESCRIBE_ENUM(HttpRequestType, GET, POST, DELETE)

// Mandatory requests go before those that wait already.
enum class RequestPriority { Mandatory = 0, Optional = 1 };

enum class ServerEndPoint { GameServer = 0, Orvel = 1, GameServerPrivate = 2 };

enum class GameRequestError {
    NoError = 0,
    // Nobody is logged in at the backend.
    OrvelError = 1,
    NotLoggedInError = 2,
    HttpError = 3,
    HttpErrorBusinessLogic = 4,
    TimeoutError = 5,
    // No answer, or one that makes no sense.
    ServerError = 6,
    ConfigError = 7,
    AuthenticationError = 8,
    DisabledError = 9,
};
BOOST_DESCRIBE_ENUM(GameRequestError, NoError, OrvelError, NotLoggedInError, HttpError, HttpErrorBusinessLogic, TimeoutError, ServerError,
    ConfigError, AuthenticationError, DisabledError)

// One question to the game server, as the queue sees it.
class IRequest {
public:
    virtual ~IRequest() = default;

    virtual ServerEndPoint GetEndPoint() const = 0;
    // What follows the end point's address.
    virtual const std::string& GetUrl() const = 0;
    virtual HttpRequestType GetType() const = 0;
    virtual RequestPriority GetPriority() const = 0;
    virtual std::string GetPostData() const = 0;
    virtual GameRequestError GetErrorCode() const = 0;
    virtual const std::string& GetErrorMessage() const = 0;
    virtual void SetErrorCode(GameRequestError errorCode, std::string message) = 0;
    // Throws when the answer makes no sense.
    virtual void DecodeResponse(std::string_view responseData) = 0;
    // Tells those who asked: either the reply or the error, and only once.
    virtual void Process() = 0;
};

}
