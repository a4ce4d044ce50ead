/*
 * Defines one class for each request, made of a parameter struct, a response type, a method and a
 * path. The constructors fill these in; the handler later asks for them through IRequest and hands
 * the answer to DecodeResponse. Where an answer needs more than the right shape, DecodeResponse
 * checks it after decoding and throws, which makes the handler treat the exchange as failed. The
 * parameter structs are filled by position, so the order of their members matters.
 */
#pragma once
#include "services/gameserver/RequestBase.h"
#include "services/gameserver/ServerReplies.h"
#include <memory>
#include <span>

// What the game asks the game server. The names of the parameters are those on the wire.
namespace zarn {

// Declared only, as the span of pointers below does not need the whole class. Code that looks into
// an operation has to include its header.
class OperationBase;

// The log as it stands now: what is merged or renumbered later does not change it.
std::vector<JsonText> WriteOperations(std::span<const std::unique_ptr<OperationBase>> operations);

struct NoParameters { };
BOOST_DESCRIBE_STRUCT(NoParameters, (), ())

struct OperationParameters {
    std::string configSignature = {};
    std::vector<JsonText> operations = {};
};
BOOST_DESCRIBE_STRUCT(OperationParameters, (), (configSignature, operations))

// Answered with the whole state of the player.
template <class TParams> class PlayerStateRequest : public RequestBase<TParams, PlayerStateResponse> {
public:
    // The check reads the decoded response, so the base class has to decode first. An exception
    // from either leaves the request without success.
    void DecodeResponse(std::string_view responseData) override
    {
        RequestBase<TParams, PlayerStateResponse>::DecodeResponse(responseData);
        CheckPlayerState(this->GetResponse(), this->GetUrl());
    }

protected:
    using RequestBase<TParams, PlayerStateResponse>::RequestBase;
};

class LoginRequest : public PlayerStateRequest<OperationParameters> {
public:
    // The arguments come in the opposite order to the members of OperationParameters; the braces
    // put the signature first again.
    LoginRequest(std::vector<JsonText> operations, std::string configSignature)
        : PlayerStateRequest(HttpRequestType::POST, "login", {std::move(configSignature), std::move(operations)})
    {
    }
};

// Carries the same parameters as a login and gets the same checked state back; only the path
// differs.
class OperationRequest : public PlayerStateRequest<OperationParameters> {
public:
    OperationRequest(std::vector<JsonText> operations, std::string configSignature)
        : PlayerStateRequest(HttpRequestType::POST, "operation/apply", {std::move(configSignature), std::move(operations)})
    {
    }
};

struct ConnectFacebookParameters {
    std::string facebookId = {};
    std::string configSignature = {};
};
BOOST_DESCRIBE_STRUCT(ConnectFacebookParameters, (), (facebookId, configSignature))

class ConnectFacebookRequest : public PlayerStateRequest<ConnectFacebookParameters> {
public:
    // Both values are strings, so swapping them or the members of the struct would still compile
    // and send each under the other's name.
    ConnectFacebookRequest(std::string facebookId, std::string configSignature)
        : PlayerStateRequest(HttpRequestType::POST, "facebook/connect", {std::move(facebookId), std::move(configSignature)})
    {
    }
};

class DisconnectFacebookRequest : public PlayerStateRequest<NoParameters> {
public:
    DisconnectFacebookRequest()
        : PlayerStateRequest(HttpRequestType::POST, "facebook/disconnect")
    {
    }
};

struct ChapterRequestParameters {
    int chapter = 0;
};
BOOST_DESCRIBE_STRUCT(ChapterRequestParameters, (), (chapter))

class ChapterRequest : public RequestBase<ChapterRequestParameters, ChapterResponse> {
public:
    // Chapter 7 asks for "progress/chapter/7". The handler sends a body only with POST, so for
    // this GET the number has to be in the path.
    explicit ChapterRequest(int chapter)
        : RequestBase(HttpRequestType::GET, "progress/chapter/" + std::to_string(chapter), {chapter})
    {
    }
    // Decodes first, then checks the levels in the result; an exception makes the handler report
    // an error instead of the chapter.
    void DecodeResponse(std::string_view responseData) override
    {
        RequestBase::DecodeResponse(responseData);
        CheckLevels(GetResponse().levels, GetUrl());
    }
};

struct ChangeNameRequestParameters {
    std::string nickname = {};
};
BOOST_DESCRIBE_STRUCT(ChangeNameRequestParameters, (), (nickname))

class ChangeNameRequest : public RequestBase<ChangeNameRequestParameters, PlayerProfileResponse> {
public:
    // Shares its path and method with ChangeAvatarRequest. What is to change shows only in the
    // name of the one member that is sent, here nickname.
    explicit ChangeNameRequest(std::string nickname)
        : RequestBase(HttpRequestType::POST, "player/profile", {std::move(nickname)})
    {
    }
};

struct ChangeAvatarRequestParameters {
    std::string avatar = {};
};
BOOST_DESCRIBE_STRUCT(ChangeAvatarRequestParameters, (), (avatar))

class ChangeAvatarRequest : public RequestBase<ChangeAvatarRequestParameters, PlayerProfileResponse> {
public:
    // Sends only the avatar, so the nickname does not appear in the request at all.
    explicit ChangeAvatarRequest(std::string avatar)
        : RequestBase(HttpRequestType::POST, "player/profile", {std::move(avatar)})
    {
    }
};

struct LeaderboardRequestParameters {
    std::string leaderboardId = {};
};
BOOST_DESCRIBE_STRUCT(LeaderboardRequestParameters, (), (leaderboardId))

class LeaderboardRequest : public RequestBase<LeaderboardRequestParameters, EventRankingInfo> {
public:
    // The id becomes part of the path as it stands: "e1" gives "event/e1/ranking". The copy in the
    // parameters is not sent as a body, since this is a GET.
    explicit LeaderboardRequest(const std::string& eventId)
        : RequestBase(HttpRequestType::GET, "event/" + eventId + "/ranking", {eventId})
    {
    }
    // CheckRanking needs the decoded list of players, so it follows the base class and may still
    // turn the answer down.
    void DecodeResponse(std::string_view responseData) override
    {
        RequestBase::DecodeResponse(responseData);
        CheckRanking(GetResponse(), GetUrl());
    }
};

class AchievementsRequest : public RequestBase<NoParameters, AchievementsResponse> {
public:
    AchievementsRequest()
        : RequestBase(HttpRequestType::GET, "achievements")
    {
    }
};

// Only the server for development knows this one.
class ResetAchievementsRequest : public RequestBase<NoParameters, AchievementsResponse> {
public:
    // The empty braces stand for the parameters, so that the end point can follow. It selects the
    // private server whatever the environment is.
    ResetAchievementsRequest()
        : RequestBase(HttpRequestType::POST, "achievements/reset", {}, ServerEndPoint::GameServerPrivate)
    {
    }
};

// Whoever sends it sets the address, which names the player.
class CalendarRequest : public RequestBase<NoParameters, CalendarResponse> {
public:
    // The path is left empty here, and the end point makes the handler put the backend's address
    // in front of it instead of the game server's.
    CalendarRequest()
        : RequestBase(HttpRequestType::POST, {}, {}, ServerEndPoint::Orvel)
    {
    }
};

}
