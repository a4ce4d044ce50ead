/*
 * Runs a simulated player against a game server and checks connecting and disconnecting Facebook,
 * mostly by the message screens that follow. The fixture keeps the server, folder and device apart
 * from the CloudPlayer, so a second player built on them carries on from what the first one left
 * behind.
 */
#include "engine/core/TemporaryFolder.h"
#include "tests/services/backend/CloudPlayer.h"
#include "tools/cloud/GameServer.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

class FacebookManagerTest : public testing::Test {
protected:
    // What the player reads next.
    std::string ReadMessage(CloudPlayer& player)
    {
        // Without a message in time the answer is a word that no title checked here uses, so the
        // comparison fails and shows it.
        if (!player.StepUntil([&] { return player.screens.GetFirst<MessageScreen>() != nullptr; }))
            return "nothing";
        // Copied before the screen closes, as the text must outlive it. Closing also lets the next
        // call wait for a new message.
        const std::string title = player.screens.GetFirst<MessageScreen>()->title;
        player.screens.CloseFirst();
        return title;
    }
    bool HasServerHeard(const std::string& path)
    {
        for (const engine::WebServer::Request& request : server.GetRequests())
            if (request.path == path)
                return true;
        return false;
    }

    const engine::LogCapture log;
    GameServer server;
    const engine::TemporaryFolder folder;
    CloudPlayer::Device device;
};

}

TEST_F(FacebookManagerTest, ConnectsThePlayerAndGivesUpALinkThatLeadsNowhere)
{
    // Empty until the callback has run, so a callback that never comes cannot pass for a failed
    // connection.
    std::optional<bool> isConnected;
    const auto connect = [&](CloudPlayer& player) {
        player.facebook.ConnectFacebook({player.facebook, [&](bool success) { isConnected = success; }});
    };
    {
        CloudPlayer player(folder.GetPath(), device, server.GetAddress());
        ASSERT_TRUE(player.WaitForLogin());
        connect(player);
        EXPECT_EQ(ReadMessage(player), "Not connected") << "the player has no account there";
        EXPECT_EQ(isConnected, false);

        device.network.user = "kavu";
        // Of three entries two count as friends: 8 has a picture of the wrong type and gets an
        // empty address, and the bare 9 is dropped.
        device.network.friends = R"({"data": [{"id": "7", "name": "Tolk", "picture": {"data": {"url": "tolk.png"}}}, {"id": "8", "picture": 3}, 9]})";
        connect(player);
        EXPECT_EQ(ReadMessage(player), "Connected");
        EXPECT_EQ(isConnected, true);
        EXPECT_TRUE(HasServerHeard("facebook/connect"));
        EXPECT_EQ(player.facebook.GetFriends().size(), 2U);
        EXPECT_EQ(player.facebook.GetFriendInfo("7")->avatarUrl, "tolk.png");
        EXPECT_EQ(player.facebook.GetFriendInfo("8")->avatarUrl, "");
    }
    // The player has withdrawn the permission since.
    device.network.user.clear();
    device.network.isLoggedIn = false;
    CloudPlayer player(folder.GetPath(), device, server.GetAddress());
    EXPECT_EQ(ReadMessage(player), "Disconnected");
    EXPECT_TRUE(HasServerHeard("facebook/disconnect"));
    EXPECT_FALSE(player.orvel.HasSavedFBAccessToken());
}

TEST_F(FacebookManagerTest, WithoutANetworkAConnectionFailsSilently)
{
    device.cloud.isOnline = false;
    CloudPlayer player(folder.GetPath(), device);
    std::optional<bool> isConnected;
    player.facebook.ConnectFacebook({player.facebook, [&](bool success) { isConnected = success; }});
    // No frame is stepped before this, so the callback has to run within ConnectFacebook itself.
    EXPECT_EQ(isConnected, false);
    EXPECT_EQ(player.screens.GetOpenCount(), 0U);
    player.facebook.DisconnectFacebook();
    EXPECT_EQ(ReadMessage(player), "Still connected");
}

}
