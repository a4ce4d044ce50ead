/*
 * Checks in which order waiting requests are sent and how each one ends, against a small web
 * server whose answer depends on the path. A path made of digits is answered with that number as
 * its status, others with 200. Send notes each end in one string, as the path alone for a success
 * and with the error's name for a failure, and the tests compare that string as a whole.
 */
#include "services/gameserver/ServerRequestHandler.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/net/WebServer.h"
#include "services/gameserver/ServerRequests.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

class PlainRequest : public RequestBase<NoParameters, AchievementsResponse> {
public:
    explicit PlainRequest(std::string path, RequestPriority priority = RequestPriority::Mandatory, HttpRequestType type = HttpRequestType::POST)
        : RequestBase(type, std::move(path))
    {
        SetPriority(priority);
    }
};

class ServerRequestHandlerTest : public testing::Test {
protected:
    ServerRequestHandlerTest() { player.orvel.isOnline = true; }

    // Notes how it ends, and then does what follows.
    void Send(
        const std::shared_ptr<PlainRequest>& request, std::function<void()> then = [] {})
    {
        // Copies the path, since a handler that held its own request would keep it alive in a
        // circle. The end is noted before the follow-up runs.
        request->RegisterHandler([this, path = request->GetUrl(), then](const AchievementsResponse&) {
            ended += path + " ";
            then();
        });
        request->RegisterErrorHandler(
            [this, path = request->GetUrl()](GameRequestError error) { ended += path + ":" + std::string(engine::GetEnumeratorName(error)) + " "; });
        player.requestHandler->SendAsync(request);
    }
    void Send(const std::string& path) { Send(std::make_shared<PlainRequest>(path)); }
    bool EndsWith(const std::string& expected)
    {
        // Stops at the expected length and then compares, so a wrong order fails too.
        return player.StepUntil([&] { return ended.size() >= expected.size(); }) && ended == expected;
    }

    std::string ended;
    engine::WebServer server{[](const engine::WebServer::Request& request) {
        const bool isNumber = request.path.find_first_not_of("0123456789") == std::string::npos;
        return engine::WebServer::Reply{.status = isNumber ? std::stoi(request.path) : 200, .body = request.method == "DELETE" ? "Gone." : "{}"};
    }};
    engine::TemporaryFolder folder;
    PlayerServices player{folder.GetPath(), server.GetAddress()};
};

}

TEST_F(ServerRequestHandlerTest, WhatWasAskedLastGoesFirstAndWhatCanWaitLast)
{
    Send(std::make_shared<PlainRequest>("first"), [this] {
        Send("a");
        Send("b");
    });
    Send(std::make_shared<PlainRequest>("some-time", RequestPriority::Optional));
    Send("earlier");
    // The first is under way while the others wait. Its handler adds a and b, so b goes next, then
    // a, and the optional one stays behind.
    EXPECT_TRUE(EndsWith("first b a earlier some-time ")) << ended;
}

TEST_F(ServerRequestHandlerTest, EachRequestEndsOnceWithWhatTheServerMeans)
{
    for (const char* status : {"401", "500", "400"})
        Send(status);
    EXPECT_TRUE(EndsWith("401:AuthenticationError 400:ConfigError 500:ServerError ")) << ended;
    // Three attempts for 401 and one each for 500 and 400.
    EXPECT_EQ(server.GetRequests().size(), 5U) << "only a refused token is worth three attempts";
    ended.clear();
    Send(std::make_shared<PlainRequest>("old", RequestPriority::Mandatory, HttpRequestType::DELETE));
    // The body is not JSON here, and the request still counts as a success.
    EXPECT_TRUE(EndsWith("old ")) << ended;

    ended.clear();
    Send("dropped");
    Send("dropped too");
    player.requestHandler->Reset();
    Send("next");
    // What was dropped by Reset reports neither success nor error.
    EXPECT_TRUE(EndsWith("next ")) << ended;
}

}
