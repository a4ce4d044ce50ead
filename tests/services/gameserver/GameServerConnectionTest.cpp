/*
 * Plays a client against a game server that runs inside the test and checks that both agree in the
 * end, whatever happens to their messages. A change to the inventory counts locally at once and
 * waits in a log of operations. An upload sends that log, and the answer brings the server's
 * state, on which operations made in the meantime are repeated. The tests disturb this path with
 * replaced answers, changed server counts or a missing network, step the client until a condition
 * holds, and compare the two sides. For a restart, a second client opens the folder that the first
 * has finished with.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "services/ServiceSignals.h"
#include "services/gameserver/ServerRequests.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/GameServer.h"
#include <boost/json.hpp>
#include <gtest/gtest.h>

namespace zarn {

namespace {

// The order of the members matters: player is built from the folder's path and the server's
// address, and connection refers into player. Destruction runs the other way, so the server and
// the folder are still there while the client goes down.
class GameServerConnectionTest : public testing::Test {
protected:
    // Runs after the members are built, so the client itself is made before it goes online. Tests
    // about a missing network set the flag back before their first call.
    GameServerConnectionTest() { player.orvel.isOnline = true; }

    void AddCoins(int coins, const std::string& source = "Level")
    {
        player.inventory->Apply<InventoryDepositOperation>(source, ItemType::SoftCurrency, coins);
    }
    int GetCoins() const { return player.inventory->GetSoftCurrency(); }
    // Searches the requests heard so far, so a path that was heard once stays heard. A test that
    // needs to know about a new request has to compare counts instead, as countUploads does
    // further down.
    bool HasServerHeard(const std::string& path) const
    {
        // Held in a variable because the iterator that is found and the end it is compared with
        // must come from the same vector.
        const std::vector<engine::WebServer::Request> requests = server.GetRequests();
        return std::ranges::find(requests, path, &engine::WebServer::Request::path) != requests.end();
    }

    const engine::LogCapture log;
    GameServer server;
    engine::TemporaryFolder folder;
    PlayerServices player{folder.GetPath(), server.GetAddress()};
    GameServerConnection& connection = player.network->GetConnection();
};

}

// The upload carries the 10, so its answer stands for 110. The deposit of 5 and the withdrawal of
// 30 came too late for it and are repeated on top: 110 + 5 - 30 = 85. Those two stay in the log
// until the next upload brings the server to 85 as well.
TEST_F(GameServerConnectionTest, WhatHappensWhileARequestIsUnderWayIsRepeatedOnTopOfItsAnswer)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 100);

    AddCoins(10);
    bool isDone = false;
    // The upload begins here, and what is applied before the next step cannot be part of its
    // answer. Stepping in between would let the answer arrive too early for this test.
    connection.SendOperationQueueToServer({connection, [&] { isDone = true; }});
    // Alike, but the server may have the first one already.
    AddCoins(5);
    player.inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, 30);
    ASSERT_TRUE(player.StepUntil([&] { return isDone; }));
    EXPECT_EQ(GetCoins(), 85);
    // Two, not one or three: the 10 is confirmed and gone, while the 5 was not merged into it
    // although both have the same source. Merged, it would have been dropped along with the
    // confirmed operation.
    EXPECT_EQ(player.inventory->GetOperationHistorySize(), 2);

    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 85);
    EXPECT_EQ(player.inventory->GetOperationHistorySize(), 0);
    EXPECT_FALSE(log.Has(engine::LogLevel::Error, ""));
}

TEST_F(GameServerConnectionTest, EachStateIsAskedForWithThePlayersTokenAndTheRulesSignature)
{
    // Stored before the first request goes out, because the loop below expects the signature in
    // the early uploads too and not just in the login that follows.
    player.prefs->SetString(RemoteAppConfig::KeyLastConfigSignature, "signed");
    player.runtime.GetSignals().Get<GameSignals::UserChanged>().Dispatch();
    ASSERT_TRUE(player.Synchronize());
    player.LogIn("account");
    // LogIn alone does not mean that the request has reached the server. Without this wait the
    // loop could run over a list that has no login in it.
    ASSERT_TRUE(player.StepUntil([&] { return HasServerHeard("login"); }));
    for (const engine::WebServer::Request& request : server.GetRequests()) {
        SCOPED_TRACE(request.path);
        // A missing header makes at() throw, which fails the test just as a wrong value does.
        EXPECT_EQ(request.headers.at("velkor-access-token"), "token");
        EXPECT_TRUE(request.headers.contains("velkor-app-env"));
        if (request.path == "login" || request.path == "operation/apply") {
            EXPECT_EQ(engine::ParseJson(request.body, request.path).at("configSignature"), "signed");
        }
    }
}

// The two operations bring 30 minutes each, and the period is then set going with 2 * 30 = 60. The
// answer knows nothing of this and must not take it back. One hour is expected, not two: the
// period does not come on top of what the operations say.
TEST_F(GameServerConnectionTest, UnlimitedLivesOutlastAnAnswerThatWasUnderWay)
{
    ASSERT_TRUE(player.Synchronize());
    bool isDone = false;
    connection.SendOperationQueueToServer({connection, [&] { isDone = true; }});
    // As a piñata brings them, and a reward.
    const BundleItem lives{ItemType::Lives, ZarnInventory::UNLIMITED_LIVES_ITEM_ID, 30};
    player.inventory->Apply<ClaimGachaOperation>(std::vector{lives}, false, player.runtime.GetClock());
    player.inventory->Apply<InventoryDepositOperation>("LevelUp", lives.type, lives.amount, lives.id);
    player.inventory->AddUnlimitedLivesPeriod(2 * lives.amount);
    ASSERT_TRUE(player.StepUntil([&] { return isDone; }));
    // In seconds, 60 * 60 = 3600, with a minute of tolerance for the time that goes by while the
    // client steps.
    EXPECT_NEAR(std::chrono::duration<double>(player.inventory->GetUnlimitedLivesTime()).count(), 60 * 60, 60);
}

// Each reply breaks a different rule: no text, text cut short, no inventory, a type that is not a
// number, a negative count, a count beyond 32 bits, operation numbers that do not fit the log, an
// impossible chapter or number of stars, very deep nesting, a huge body, damaged compression, a
// body that ends after 300 of its 1000 bytes, and a plain failure. An answer has to be checked as
// a whole before a part of it is taken over, or the items would differ afterwards.
TEST_F(GameServerConnectionTest, AnAnswerThatMakesNoSenseChangesNothing)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    const std::string items = player.inventory->ToString();
    for (const engine::WebServer::Reply& reply :
        std::vector<engine::WebServer::Reply>{
            {.body = ""},
            {.body = "{\"profile\": {}, \"inve"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": 99, "profile": {}})"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": 99, "profile": {}, "inventory": {"items": [{"type": "coins"}]}})"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": 99, "profile": {}, "inventory": {"items": [{"type": 1, "count": -5}]}})"},
            {.body
                = R"({"serverTime": 9000000000000, "lastOperationId": 99, "profile": {}, "inventory": {"items": [{"type": 1, "count": 99999999999}]}})"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": -1, "profile": {}, "inventory": {}})"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": 0, "profile": {}, "inventory": {}})"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": 9000000000000000000, "profile": {}, "inventory": {}})"},
            {.body = R"({"serverTime": 9000000000000, "lastOperationId": 99, "profile": {}, "inventory": {}, "curChapter": 2000000000})"},
            {.body
                = R"({"serverTime": 9000000000000, "lastOperationId": 99, "profile": {}, "inventory": {}, "chaptersUpdated": [{"chapter": 1, "levels": [{"id": 1, "stars": 9}]}]})"},
            {.body = std::string(100000, '[')},
            {.body = std::string(std::size_t(17) << 20, ' ')},
            {.headers = {{"Content-Encoding", "GZIP"}}, .body = std::string("\x1f\x8b\x08 damaged")},
            {.body = std::string(1000, ' '), .sentBytes = 300},
            {.status = 500, .body = "no"},
        }) {
        // Cut to 100 characters, since one of the bodies is 17 MiB long and would otherwise fill
        // the output of a failure.
        SCOPED_TRACE(reply.body.substr(0, 100));
        server.SayInstead({reply});
        // A useless answer still has to bring the synchronization to its end; a client that waited
        // on would fail here.
        ASSERT_TRUE(player.Synchronize());
        EXPECT_EQ(player.inventory->ToString(), items);
    }
    // The log has to have survived as well. Had one of the false operation numbers been taken
    // over, this coin could count as known already and the server would stay at 100.
    AddCoins(1);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 101);
}

// The size of 2000000000 still fits a 32-bit int, so parsing alone would let it through and a
// check of the range has to refuse it. The same request can decode a good answer after the bad
// one.
TEST(LeaderboardRequest, HasNoMorePlayersThanAScreenCanShow)
{
    LeaderboardRequest request("cup");
    EXPECT_THROW(request.DecodeResponse(R"({"id": "cup", "size": 2000000000})"), std::exception);
    request.DecodeResponse(R"({"id": "cup", "size": 30})");
    EXPECT_EQ(request.GetResponse().size, 30);
}

// An old answer lacks the newest operation, which must not be mistaken for a refusal. The first
// round replays the answer from the time of 100 coins, the second one the latest answer before the
// new deposit. In both the deposit stays, and the next true answer settles it.
TEST_F(GameServerConnectionTest, AnAnswerThatWasHeldUpRefusesNothing)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    const std::string first = server.GetLastAnswer();
    AddCoins(1);
    ASSERT_TRUE(player.Synchronize());
    int coins = 101;
    for (const bool isLastOnceMore : {false, true}) {
        AddCoins(10);
        // The last answer is read before the server is told to repeat it, so it is the one from
        // before the deposit of 10.
        server.SayInstead({{.body = isLastOnceMore ? server.GetLastAnswer() : first}});
        ASSERT_TRUE(player.Synchronize());
        // The expectation also moves the sum on, which works because the macro evaluates its
        // arguments once. The sums are 111 and 116 in the first round, 126 and 131 in the second.
        EXPECT_EQ(GetCoins(), coins += 10);
        // It has a number of its own.
        AddCoins(5, "Gift");
        ASSERT_TRUE(player.Synchronize());
        EXPECT_EQ(GetCoins(), coins += 5);
        EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), coins);
    }
}

// The forged answer is right in everything but its time: it names the server's last operation and
// the 100 coins that are there. If the client kept that time as a lower bound, later answers would
// look old, and the deposit of 1 would stay in the log.
TEST_F(GameServerConnectionTest, AWrongTimeFarAheadSpoilsNoLaterAnswer)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    server.SayInstead({{.body = R"({"serverTime": 9000000000000, "lastOperationId": )" + std::to_string(server.GetLastOperationId())
            + R"(, "profile": {}, "inventory": {"items": [{"type": 1, "count": 100}]}})"}});
    ASSERT_TRUE(player.Synchronize());
    AddCoins(1);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(player.inventory->GetOperationHistorySize(), 0);
    EXPECT_EQ(GetCoins(), 101);
}

// The client cannot tell whether the server booked the 10 before the failure, so it has to send
// them again under the same number. Together with the 5 and the 1 of the next start that makes 16;
// a deposit booked twice would make it 26.
TEST_F(GameServerConnectionTest, AnAnswerThatWasLostPaysNothingTwice)
{
    ASSERT_TRUE(player.Synchronize());
    AddCoins(10);
    server.SayInstead({{.status = 500}});
    ASSERT_TRUE(player.Synchronize());
    AddCoins(5);
    {
        // The game ends and begins anew with the same log.
        player.Step();
        player.userFolder.Finish();
    }
    // Opens the same folder, which is why the first client had to finish with it before. The
    // deposits that are not yet confirmed come from there.
    PlayerServices later(folder.GetPath(), server.GetAddress());
    later.orvel.isOnline = true;
    later.inventory->Apply<InventoryDepositOperation>("Level", ItemType::SoftCurrency, 1);
    ASSERT_TRUE(later.Synchronize());
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 16);
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 16);
}

// The client sees 100 coins and may spend 50, but the server has 20 and refuses. The answer names
// the operation as done without its effect, so the client drops it and takes over the 20. The
// later 7 makes 27, which shows that the log still works after a refusal.
TEST_F(GameServerConnectionTest, WhatTheServerRefusesIsGivenUp)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    server.SetCount(ItemType::SoftCurrency, 20);
    player.inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, 50);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Server discarded 1 operations"));
    EXPECT_EQ(GetCoins(), 20);

    AddCoins(7);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 27);
}

// Here the answer finds another operation in the log, the deposit of 5 made on top of the refused
// withdrawal. It is discarded as well, so the client ends at the server's 20 and not at 25. Only
// what is applied after that counts: 20 + 7 = 27.
TEST_F(GameServerConnectionTest, WhatWasBuiltOnARefusedOperationGoesWithIt)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    server.SetCount(ItemType::SoftCurrency, 20);
    player.inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, 50);
    bool isDone = false;
    connection.SendOperationQueueToServer({connection, [&] { isDone = true; }});
    AddCoins(5);
    ASSERT_TRUE(player.StepUntil([&] { return isDone; }));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Invalid inventory state. Discarding all 1 operation history."));
    EXPECT_EQ(GetCoins(), 20);

    AddCoins(7);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 27);
}

TEST_F(GameServerConnectionTest, WhoeverAsksDuringAnUploadSharesTheNextOne)
{
    ASSERT_TRUE(player.Synchronize());
    // Counts from the start of the server, hence the difference to the count taken before the five
    // calls.
    const auto countUploads = [this] { return std::ranges::count(server.GetRequests(), "operation/apply", &engine::WebServer::Request::path); };
    const auto before = countUploads();
    int answers = 0;
    for (int i = 0; i < 5; i++)
        connection.SendOperationQueueToServer({connection, [&] { answers++; }});
    // The first call starts an upload; the other four come too late for it and wait for one that
    // begins afterwards. Five answers therefore need two uploads. Joining the first would tell
    // them that something is saved which it may not contain.
    ASSERT_TRUE(player.StepUntil([&] { return answers == 5; }));
    EXPECT_EQ(countUploads() - before, 2);
}

// The 7 coins are won inside the callback, when the refusal has already brought the client to 20
// and the second caller still waits for its upload. That upload has to take them along, so both
// sides end at 27. If the callback ran before the refused log was discarded, the 7 would be lost
// with it.
TEST_F(GameServerConnectionTest, WhatIsWonAfterARefusalOutlastsTheNextUpload)
{
    AddCoins(100);
    ASSERT_TRUE(player.Synchronize());
    server.SetCount(ItemType::SoftCurrency, 20);
    player.inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, 50);
    int answers = 0;
    connection.SendOperationQueueToServer({connection, [&] {
                                               answers++;
                                               AddCoins(7);
                                           }});
    connection.SendOperationQueueToServer({connection, [&] { answers++; }});
    ASSERT_TRUE(player.StepUntil([&] { return answers == 2; }));
    EXPECT_EQ(GetCoins(), 27);
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 27);
}

// The purchase brings 60 gems and 2 lives without further ado, and its claim reaches the server
// within the same synchronization. The 5 gems of the gift stay out of both counts, and its bundle
// remains unclaimed.
TEST_F(GameServerConnectionTest, ALoginClaimsWhatWasBoughtAndLeavesGiftsToTheirScreen)
{
    server.Grant({.id = "bought", .source = ItemBundleSource::IAP, .items = {{ItemType::HardCurrency, "", 60}, {ItemType::Lives, "", 2}}});
    server.Grant({.id = "given", .source = ItemBundleSource::Gift, .items = {{ItemType::HardCurrency, "", 5}}});
    // Lives do not start at zero, so the expectation is relative to what the player has.
    const int lives = player.inventory->GetLivesCount();
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(player.inventory->GetHardCurrency(), 60);
    EXPECT_EQ(player.inventory->GetLivesCount(), lives + 2);
    EXPECT_EQ(server.GetCount(ItemType::HardCurrency), 60);
    EXPECT_EQ(player.inventory->GetUnclaimedBundleIds(), std::vector<std::string>{"given"});
}

TEST_F(GameServerConnectionTest, WhatWasBoughtWithoutAServerCostsNothingElse)
{
    player.orvel.isOnline = false;
    bool isBought = false;
    // Gems, and a day of unlimited lives.
    player.store->Purchase("free_day", {connection, [&] { isBought = true; }}, {});
    ASSERT_TRUE(player.StepUntil([&] { return isBought; }));
    AddCoins(100);
    constexpr std::chrono::hours LATER{3};
    // The client and the server have clocks of their own. Both have to move by the same three
    // hours, or their times would no longer match.
    player.clock->SetUtc(player.clock->GetUtc() + LATER);
    server.Pass(std::chrono::seconds(LATER).count());

    player.orvel.isOnline = true;
    ASSERT_TRUE(player.Synchronize());
    AddCoins(5);
    // The second round checks that nothing from the first is booked again: 100 + 5 coins, and
    // still 60 gems.
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(GetCoins(), 105);
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 105);
    EXPECT_EQ(player.inventory->GetHardCurrency(), 60);
    EXPECT_EQ(server.GetCount(ItemType::HardCurrency), 60);
    // 24 - 3 = 21. Counting from the upload would give 24. Rounding takes out the moments that
    // pass while the client steps.
    EXPECT_EQ(std::chrono::round<std::chrono::hours>(player.inventory->GetUnlimitedLivesTime()).count(), 21) << "they began with the purchase";
    EXPECT_FALSE(log.Has(engine::LogLevel::Error, ""));
}

TEST_F(GameServerConnectionTest, WhatWasPaidForArrivesAfterAnswersThatWentWrong)
{
    const auto countUploads = [this] { return std::ranges::count(server.GetRequests(), "operation/apply", &engine::WebServer::Request::path); };
    ASSERT_TRUE(player.Synchronize());
    int gems = 0;
    // One has carried a time that is a little ahead; another one, which should have brought the bundle, was lost.
    const std::string ahead = R"({"serverTime": 1800003600000, "lastOperationId": )" + std::to_string(server.GetLastOperationId())
        + R"(, "profile": {}, "inventory": {}})";
    for (const engine::WebServer::Reply& wrong : {engine::WebServer::Reply{.body = ahead}, engine::WebServer::Reply{.status = 500}}) {
        // The status is part of the name so that the two rounds grant different bundles; with one
        // name for both, the second could pass for one already claimed.
        server.Grant({.id = "bought " + std::to_string(wrong.status), .source = ItemBundleSource::IAP, .items = {{ItemType::HardCurrency, "", 60}}});
        server.SayInstead({wrong});
        ASSERT_TRUE(player.Synchronize());
        // The wrong answer brings no bundle, so the gems are still those of the round before: 0,
        // then 60. The next good answer makes them 60 and 120.
        EXPECT_EQ(player.inventory->GetHardCurrency(), gems);
        ASSERT_TRUE(player.Synchronize());
        gems += 60;
        EXPECT_EQ(player.inventory->GetHardCurrency(), gems);
        // The claim is an operation too and may go up after the synchronization has ended, so the
        // server's count is waited for.
        EXPECT_TRUE(player.StepUntil([&] { return server.GetCount(ItemType::HardCurrency) == gems; }));
    }

    // A server that grants what it then refuses is not asked again and again.
    ASSERT_TRUE(player.Synchronize());
    // Adds the same bundle to each answer to an upload. The client claims it, and the next answer
    // offers it once more, which would go on forever if each offer led to another upload.
    server.SetLiar([](const engine::WebServer::Request& request, engine::WebServer::Reply& reply) {
        if (request.path != "operation/apply")
            return;
        auto state = engine::Record<PlayerStateResponse>::ReadText(reply.body, "an answer");
        state.inventory->itemBundles.push_back({.id = "nothing", .source = ItemBundleSource::IAP});
        reply.body = engine::Record<PlayerStateResponse>::WriteText(state);
    });
    const auto before = countUploads();
    ASSERT_TRUE(player.Synchronize());
    int frames = 0;
    // The result does not matter here. The condition just counts steps, so that a client that
    // keeps asking has 300 frames in which to show it.
    player.StepUntil([&] { return ++frames > 300; });
    // One upload for the synchronization and one for the claim.
    EXPECT_EQ(countUploads() - before, 2);
}

TEST_F(GameServerConnectionTest, ANewDeviceGoesOnWhereThePlayerWas)
{
    // Level 1 and an empty id are the defaults, so that coins need no more than a type and a
    // count.
    const auto item = [](ItemType type, int count, const std::string& id = {}, int level = 1) {
        return RawInventoryItem{.type = static_cast<int>(type), .id = id, .count = count, .level = level};
    };
    server.KeepBooks(folder.GetPath() + "/books.json",
        {.curChapter = 3,
            .lastLevel = 7,
            .lastOperationId = 400,
            .profile = PlayerProfileResponse{.id = "player", .nickname = "Otter", .level = 9},
            .inventory = InventoryResponse{.items
                = {item(ItemType::SoftCurrency, 70), item(ItemType::Character, 0, "tirlo_kavu", 3), item(ItemType::PowerUp, 4, "hammer")}},
            .starGacha = StarGachaResponse{.prevStarRequirement = 15, .curStarRequirement = 30, .starGachasClaimed = 1},
            .flags = static_cast<int>(PlayerStateFlags::FreePlus5MovesUsed)});
    ASSERT_TRUE(player.Synchronize());
    // The extra parentheses are needed because the macro would otherwise split its arguments at
    // the commas inside the braces.
    EXPECT_EQ((LevelPlace{player.progress->GetCurrentChapter(), player.progress->GetLastLevel()}), (LevelPlace{3, 7}));
    EXPECT_EQ(player.progress->GetPlayerLevel(), 9);
    EXPECT_EQ(player.progress->GetPlayerNickname(), "Otter");
    EXPECT_EQ(player.progress->GetCurrentStarPinataState(), (StarPinataState{15, 30, 1}));
    EXPECT_FALSE(connection.GetProfile().HasFreeExtra5Moves());
    EXPECT_EQ(player.characters->GetCharacterLevel("tirlo_kavu"), 3);
    // The character came with a count of 0 and level 3, so it is not the count that decides
    // whether a character is unlocked.
    EXPECT_EQ(player.inventory->GetUnlockedCharactersCount(), 1);
    EXPECT_EQ(player.inventory->GetBoostersAmount("hammer"), 4);

    // At the next start there is no network.
    player.Step();
    player.userFolder.Finish();
    // Gets no server address, so whatever it knows has to come from the folder.
    const PlayerServices later(folder.GetPath());
    EXPECT_EQ(later.progress->GetCurrentStarPinataState(), (StarPinataState{15, 30, 1}));
    EXPECT_FALSE(later.inventory->GetPlayerProfile().HasFreeExtra5Moves());

    // The log goes on after what the server has.
    AddCoins(5);
    ASSERT_TRUE(player.Synchronize());
    // The server's books stand at operation 400. A log that began again at 1 would send a number
    // that the server regards as done, and the 70 coins would not become 75.
    EXPECT_EQ(server.GetCount(ItemType::SoftCurrency), 75);
    EXPECT_EQ(GetCoins(), 75);
}

// The login is under way when the free moves are used and the piñata is claimed, so its answer
// still has the old state: no flag, and stars from 0 to 15. Both operations stay in the log and
// must go on counting, here and after a restart, or the player could take the same things again.
TEST_F(GameServerConnectionTest, WhatComesOnlyOnceIsNotGivenAgainByAnAnswerThatDoesNotKnowIt)
{
    server.KeepBooks(folder.GetPath() + "/books.json",
        {.profile = PlayerProfileResponse{.id = "player"},
            .inventory = InventoryResponse(),
            .starGacha = StarGachaResponse{.prevStarRequirement = 0, .curStarRequirement = 15}});
    connection.Login();
    player.inventory->Apply<SetPlayerFlagOperation>(static_cast<int>(PlayerStateFlags::FreePlus5MovesUsed));
    player.inventory->Apply<ClaimStarGachaOperation>(StarPinataState{15, 30, 1});
    ASSERT_TRUE(player.StepUntil([&] { return connection.IsLoggedIn(); }));
    EXPECT_EQ(player.inventory->GetOperationHistorySize(), 2);

    player.Step();
    player.userFolder.Finish();
    const PlayerServices later(folder.GetPath());
    // Checks the running client and the restarted one alike. The cast gives both pointers the same
    // type, without which the list could not be deduced.
    for (const PlayerServices* start : {&std::as_const(player), &later}) {
        EXPECT_FALSE(start->inventory->GetPlayerProfile().HasFreeExtra5Moves());
        EXPECT_EQ(start->progress->GetCurrentStarPinataState(), (StarPinataState{15, 30, 1}));
    }
}

TEST_F(GameServerConnectionTest, ABundleThatOnlyANewerVersionKnowsCostsNothingElse)
{
    ASSERT_TRUE(player.Synchronize());
    // Answers with the server's true last operation, so that nothing looks refused, and with a
    // chosen number of coins. The item of type 99 is unknown and has no count; it must not spoil
    // the coins beside it.
    const auto sync = [this](int coins, const std::string& bundles) {
        server.SayInstead({{.body = R"({"serverTime": 9000000000000, "lastOperationId": )" + std::to_string(server.GetLastOperationId())
                + R"(, "profile": {}, "inventory": {"items": [{"type": 1, "count": )" + std::to_string(coins) + R"(}, {"type": 99}], "itemBundles": )"
                + bundles + "}}"}});
        return player.Synchronize();
    };
    ASSERT_TRUE(sync(7, R"([{"id": "newer", "source": "Gift", "items": [{"type": "Balloon", "amount": 1}]},
        {"id": "known", "source": "Gift", "items": [{"type": "HardCurrency", "amount": 1}]}])"));
    EXPECT_EQ(player.inventory->GetUnclaimedBundleIds(), std::vector<std::string>{"known"});
    EXPECT_EQ(GetCoins(), 7);
    // With null in place of the list no bundles are left, and the coins still move from 7 to 8.
    ASSERT_TRUE(sync(8, "null"));
    EXPECT_FALSE(player.inventory->HasUnclaimedBundles());
    EXPECT_EQ(GetCoins(), 8);
}

// Each refused token, 401 or 419, forces one renewal, and the third attempt gets a true answer.
// Hence two updates and a finished login.
TEST_F(GameServerConnectionTest, ARefusedTokenIsRenewedAndTriedAgain)
{
    server.SayInstead({{.status = 401}, {.status = 419}});
    ASSERT_TRUE(player.Synchronize());
    EXPECT_TRUE(player.network->GetConnection().IsLoggedIn());
    EXPECT_EQ(player.orvel.forcedUpdates, 2);
}

// Chapters 1 and 3 have something that the client lacks, while chapter 2 has no levels and is not
// fetched. Their 2 + 1 stars add up to 3. On the second round the client knows as much as the
// server, so just the closing signal comes.
TEST_F(GameServerConnectionTest, OnlyChaptersThatTheServerKnowsBetterAreFetched)
{
    server.SetChapters({{{1, 50, {{.id = 3, .score = 900, .stars = 2}}}}, {{2, 0, {}}}, {{3, 70, {{.id = 1, .score = 400, .stars = 1}}}}});
    std::string log;
    const engine::Connection updated
        = player.runtime.GetSignals().Get<GameSignals::ChapterUpdated>().Listen([&](int chapter) { log += std::to_string(chapter) + " "; });
    const engine::Connection allUpdated = player.runtime.GetSignals().Get<GameSignals::AllChaptersUpdated>().Listen([&] { log += "all "; });
    ASSERT_TRUE(player.Synchronize());
    EXPECT_TRUE(connection.IsSyncingChapters());
    EXPECT_TRUE(connection.IsChapterOutdated(1));
    ASSERT_TRUE(player.StepUntil([&] { return !connection.IsSyncingChapters(); }));
    EXPECT_EQ(log, "3 1 all ") << "what was asked last goes first";
    EXPECT_EQ(player.progress->GetTotalStarsCollected(), 3);
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(log, "3 1 all all ") << "nothing is left to fetch";
}

// Three calls are still open when the account changes. Each has to report, so that nobody waits in
// vain, but the name must not reach the server, where it would be booked on the new player.
TEST_F(GameServerConnectionTest, WhatOnePlayerAskedIsNotSentAsAnother)
{
    player.LogIn("kavu");
    ASSERT_TRUE(player.StepUntil([&] { return connection.IsLoggedIn(); }));
    int reports = 0;
    const engine::Callback<> report{connection, [&] { reports++; }};
    connection.SendOperationQueueToServer(report);
    connection.SendOperationQueueToServer(report);
    connection.ChangeName("Kavu", {}, report);
    player.LogIn("tolk");
    // LogIn itself must not run the callbacks. They would act while some listeners still hold the
    // former player's state.
    EXPECT_EQ(reports, 0) << "others have not yet heard of the new player";
    ASSERT_TRUE(player.StepUntil([&] { return reports == 3 && connection.IsLoggedIn(); }));
    EXPECT_FALSE(HasServerHeard("player/profile"));
    EXPECT_EQ(player.progress->GetPlayerNickname(), "");
}

TEST_F(GameServerConnectionTest, AllWhoWaitForALoginHearOfItsEnd)
{
    int reports = 0;
    const engine::Callback<> report{connection, [&] { reports++; }};
    // Each begins another one.
    connection.Login(report);
    connection.SendOperationQueueToServer(report);
    connection.Login(report);
    ASSERT_TRUE(player.StepUntil([&] { return reports == 3; }));
    EXPECT_TRUE(connection.IsLoggedIn());
    // Already logged in, so the callback runs within the call and no step is needed.
    connection.Login(report);
    EXPECT_EQ(reports, 4) << "there is nothing to wait for";

    connection.Logout();
    connection.Login(report);
    // The second logout ends the login that was just begun. Its callback is not lost but waits for
    // the next step.
    connection.Logout();
    EXPECT_EQ(reports, 4) << "others have not yet heard of the new player";
    player.Step();
    EXPECT_EQ(reports, 5);
}

// WaitBriefly wraps a callback so that it runs once, either when the wrapper is called or when two
// seconds are over. Whichever comes second does nothing.
TEST_F(GameServerConnectionTest, WhoeverGoesOnInAnyCaseWaitsForTwoSecondsAtMost)
{
    int reports = 0;
    const engine::Callback<> report{connection, [&] { reports++; }};
    // Takes 60 steps for a second. The first wait ends between about 114 and 126 frames, which
    // puts the limit of 120 in the middle.
    const auto stepFor = [this](double seconds) {
        for (int frame = 0; frame < seconds * 60; frame++)
            player.Step();
    };
    const engine::Callback<> late = connection.WaitBriefly(report);
    stepFor(1.9);
    EXPECT_EQ(reports, 0);
    stepFor(0.2);
    EXPECT_EQ(reports, 1);
    late();
    EXPECT_EQ(reports, 1);

    const engine::Callback<> early = connection.WaitBriefly(report);
    early();
    EXPECT_EQ(reports, 2);
    stepFor(2.1);
    EXPECT_EQ(reports, 2);
}

TEST_F(GameServerConnectionTest, WhatWaitsForALoginAlsoGoesAfterOneThatHasOvertakenIt)
{
    bool isNamed = false;
    // The first callback hears of success, the second one of failure. The name has to wait for a
    // login, and the plain Login that follows must not leave it behind.
    connection.ChangeName("Kavu", {connection, [&] { isNamed = true; }}, {});
    connection.Login();
    ASSERT_TRUE(player.StepUntil([&] { return isNamed; }));
    EXPECT_EQ(connection.GetProfile().nickname, "Kavu");
}

// Follows a name through its states: chosen offline, kept and sent by the client itself after the
// login, replaced by a name from the server, kept when the server has an empty one, chosen anew,
// and finally refused. A local choice outranks the server until it is confirmed; after that the
// server's name counts.
TEST_F(GameServerConnectionTest, ANameThatWasChosenWithoutANetworkBecomesKnown)
{
    connection.SetLocalNickname("Brave Fox");
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(connection.GetProfile().nickname, "Brave Fox");
    ASSERT_TRUE(player.StepUntil([&] { return HasServerHeard("player/profile"); }));
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(player.progress->GetPlayerNickname(), "Brave Fox");
    // What the server knows is right, as long as it knows anything.
    for (const char* nickname : {"Quick Fox", ""}) {
        server.SetNickname(nickname);
        ASSERT_TRUE(player.Synchronize());
        EXPECT_EQ(player.progress->GetPlayerNickname(), "Quick Fox");
    }
    // Until the player chooses anew.
    connection.SetLocalNickname("Calm Fox");
    connection.SetLocalAvatar("grob_tolk");
    ASSERT_TRUE(player.Synchronize());
    ASSERT_TRUE(player.StepUntil([&] { return player.progress->GetServerAvatar() == "grob_tolk"; }));
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(player.progress->GetPlayerNickname(), "Calm Fox");
    EXPECT_EQ(player.progress->GetPlayerAvatar(), "grob_tolk");

    // Set locally first, so the profile already shows the new name when the server refuses it. The
    // fallback is then the last confirmed one, Calm Fox.
    connection.SetLocalNickname("Rude Fox");
    server.SayInstead({{.status = 400}});
    bool isRefused = false;
    // Starts with the refused name, so that only the signal can bring the expected one to the
    // screen.
    std::string shown = "Rude Fox";
    const engine::Connection screen
        = player.runtime.GetSignals().Get<GameSignals::ProfileInfoChanged>().Listen([&] { shown = connection.GetProfile().nickname; });
    connection.ChangeName("Rude Fox", {}, {connection, [&] { isRefused = true; }});
    ASSERT_TRUE(player.StepUntil([&] { return isRefused; }));
    EXPECT_EQ(connection.GetProfile().nickname, "Calm Fox");
    EXPECT_EQ(shown, "Calm Fox");
}

TEST_F(GameServerConnectionTest, WhatIsChosenDuringALoginIsNewerThanItsAnswer)
{
    // On another device, before.
    server.SetNickname("Quick Fox");
    connection.ChangeName("Calm Fox", {}, {});
    connection.ChangeAvatar("grob_tolk");
    // Three rounds, because later answers must not bring back the Quick Fox either, whether they
    // come before or after the new name is confirmed.
    for (int i = 0; i < 3; i++) {
        ASSERT_TRUE(player.Synchronize());
        ASSERT_TRUE(player.StepUntil([&] { return player.progress->GetServerNickname() == "Calm Fox"; }));
        EXPECT_EQ(connection.GetProfile().nickname, "Calm Fox");
        EXPECT_EQ(connection.GetProfile().avatar, "grob_tolk");
    }
}

TEST_F(GameServerConnectionTest, APictureThatIsRefusedGivesWayToTheOneBefore)
{
    ASSERT_TRUE(player.Synchronize());
    server.SetLiar([](const engine::WebServer::Request& request, engine::WebServer::Reply& reply) {
        if (request.path == "player/profile")
            reply = {.status = 400};
    });
    connection.ChangeAvatar("grob_tolk");
    // This says that the request has arrived, not that its answer was handled. The refused name
    // change after it gives that answer the time to come.
    ASSERT_TRUE(player.StepUntil([&] { return HasServerHeard("player/profile"); }));
    bool isNextAnswered = false;
    connection.ChangeName("Calm Fox", {}, {connection, [&] { isNextAnswered = true; }});
    ASSERT_TRUE(player.StepUntil([&] { return isNextAnswered; }));
    EXPECT_EQ(connection.GetProfile().avatar, "grob_tolk") << "there is none before the first";

    server.SetLiar({});
    connection.ChangeAvatar("grob_tolk");
    // Now there is a confirmed picture to fall back on. The next one is shown at once and gives
    // way to it when the refusal arrives.
    ASSERT_TRUE(player.StepUntil([&] { return player.progress->GetServerAvatar() == "grob_tolk"; }));
    server.SayInstead({{.status = 400}});
    connection.ChangeAvatar("grob_hesk");
    EXPECT_EQ(connection.GetProfile().avatar, "grob_hesk");
    EXPECT_TRUE(player.StepUntil([&] { return connection.GetProfile().avatar == "grob_tolk"; }));
}

// Without the deleted key the client does not know that the server has grob_tolk. The new picture
// is chosen before it goes online, and the first answer must not pass for something newer than
// that choice.
TEST_F(GameServerConnectionTest, WhatIsChosenRightAfterAnUpdateIsNotLost)
{
    connection.ChangeAvatar("grob_tolk");
    ASSERT_TRUE(player.StepUntil([&] { return player.progress->GetServerAvatar() == "grob_tolk"; }));
    // Earlier versions did not have it.
    player.prefs->DeleteKey("ServerAvatar");
    player.Step();
    player.userFolder.Finish();

    PlayerServices later(folder.GetPath(), server.GetAddress());
    later.network->GetConnection().ChangeAvatar("grob_hesk");
    later.orvel.isOnline = true;
    ASSERT_TRUE(later.Synchronize());
    EXPECT_EQ(later.progress->GetPlayerAvatar(), "grob_hesk");
    EXPECT_TRUE(later.StepUntil([&] { return later.progress->GetServerAvatar() == "grob_hesk"; }));
}

// Four calls, four reports: without a network each has to end rather than wait for a connection,
// and no login may stay open. Operations go on locally meanwhile.
TEST_F(GameServerConnectionTest, WithoutANetworkEveryCallReportsAndTheGamePlaysOn)
{
    player.orvel.isOnline = false;
    int reports = 0;
    const engine::Callback<> report{connection, [&] { reports++; }};
    connection.SendOperationQueueToServer(report);
    connection.ChangeName("Kavu", {}, report);
    connection.ConnectFacebook("1", {}, report);
    connection.Login(report);
    EXPECT_TRUE(player.StepUntil([&] { return reports == 4; }));
    EXPECT_FALSE(connection.IsLoginInProgress());
    AddCoins(3);
    EXPECT_EQ(GetCoins(), 3);
}

}
