/*
 * Runs logins against a simulated cloud and checks which statuses reach the player's list. The
 * fixture's device and folder outlive the CloudPlayer objects built on them, so a second player
 * made from both acts as the next start of the game on the same phone. A test usually sets flags
 * on the cloud, steps the player until a condition holds or for a fixed number of frames, and then
 * reads what the login left in the preferences, the inventory and the screens. Where a dialog is
 * open, the test holds its answer function and decides when to call it.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "tests/services/backend/CloudPlayer.h"
#include "tools/cloud/GameServer.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using Status = zarn::UserLoginStatuses;

namespace zarn {
namespace {

class LoginFlowTest : public testing::Test {
protected:
    // Declared ahead of the device, and the players are locals of the tests, so the capture and
    // the folder are still there while those are being destroyed.
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    // Keeps the cloud's state apart from the players: deleted players and linked accounts survive
    // the end of one player's scope and are met by the next.
    CloudPlayer::Device device;
};

// Adds to what is there instead of setting a total, so 12 and later 5 make 17.
void EarnCoins(PlayerServices& player, int coins) { player.inventory->Apply<InventoryDepositOperation>("Level", ItemType::SoftCurrency, coins); }

}

TEST_F(LoginFlowTest, AWholeSessionLogsInAndSynchronizes)
{
    GameServer server;
    device.cloud.files = {{LevelLoader::MANIFEST, CONTENT_FOLDER + "/LevelData/levels_manifest.json"},
        {LevelLoader::LEVEL_PACK, CONTENT_FOLDER + "/LevelData/levels.zip"}};
    // Being logged in and having sent the coins are two different moments, so the wait asks for
    // both. It reads the server's count and not the inventory, since the inventory would show the
    // coins even if they had not been sent.
    const auto hasSynchronized = [&](CloudPlayer& player, int coins) {
        return player.StepUntil([&] { return player.network->IsLoggedInAndOnline() && server.GetCount(ItemType::SoftCurrency) == coins; });
    };
    {
        // The inner scope ends this session before the next player opens the same folder.
        CloudPlayer player(folder.GetPath(), device, server.GetAddress());
        EarnCoins(player, 12);
        ASSERT_TRUE(hasSynchronized(player, 12));
        EXPECT_THAT(player.logins, ElementsAre(Status::NewUser));
        EXPECT_EQ(player.prefs->GetCurrentUserId(), "player-1");
        EXPECT_EQ(player.orvel.GetFormattedCustomerId(), "10 001");
        EXPECT_GT(player.levels->GetChapterCount(), 0);
    }
    // The 12 coins are expected before any step and without waiting for a login, so they come from
    // what the first session left behind.
    CloudPlayer later(folder.GetPath(), device, server.GetAddress());
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 12);
    EarnCoins(later, 5);
    // 12 kept and 5 new make 17. A session that sent just its own coins would leave 12 and 5
    // apart, and one that counted the first ones twice would reach 29.
    ASSERT_TRUE(hasSynchronized(later, 17));
    EXPECT_THAT(later.logins, ElementsAre(Status::SameUser));
    EXPECT_EQ(later.orvel.GetSessionCount(), 2);
}

TEST_F(LoginFlowTest, WithoutANetworkOneFailureIsToldAndTheGameGoesOnUntilThereIsOne)
{
    device.cloud.isOnline = false;
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_GT(player.levels->GetChapterCount(), 0) << "those that came with the game";
    EarnCoins(player, 3);
    // 900 steps, which is fifteen seconds at sixty steps a second. A single Unknown after all of
    // them shows that going on without a network adds no further entries.
    for (int i = 0; i < 15 * 60; i++)
        player.Step();
    EXPECT_THAT(player.logins, ElementsAre(Status::Unknown));

    device.cloud.isOnline = true;
    for (int i = 0; i < 15 * 60; i++)
        player.Step();
    // The list grows over the player's whole life, so the earlier failure stays in front. No login
    // was asked for in between: the network coming back is enough.
    EXPECT_THAT(player.logins, ElementsAre(Status::Unknown, Status::NewUser));
    // Coins earned before there was a user go over to the user that is then created.
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 3);
    EXPECT_FALSE(player.orvel.IsLoginInProgress());
}

TEST_F(LoginFlowTest, ASocialAccountLeadsToItsPlayer)
{
    device.network.user = "kavu";
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_FALSE(player.orvel.IsFBConnected()) << "nobody is asked who has not asked for it";
    // Connecting has three outcomes here. An account linked to nobody upgrades a player who has
    // none, an account of another player switches to that player, and an unlinked account makes a
    // new player when the current one already has an account.
    player.orvel.ConnectFB();
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_EQ(player.logins.back(), Status::UpgradedUser);
    EXPECT_EQ(device.cloud.facebookUsers["player-1"], "kavu");
    // The search is for the whole JSON pair, so the name alone may still appear in the log.
    EXPECT_FALSE(log.Has(engine::LogLevel::Debug, "\"token\": \"kavu\"")) << "tokens are secret";

    // The next one belongs to somebody who plays elsewhere.
    device.cloud.facebookUsers["player-0"] = "tolk";
    device.network.user = "tolk";
    player.orvel.ConnectFB();
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_EQ(player.logins.back(), Status::SwitchedUser);
    // No login here created player-0. The entry in facebookUsers is enough to lead to it.
    EXPECT_EQ(player.prefs->GetCurrentUserId(), "player-0");
    ASSERT_TRUE(player.screens.GetFirst<UserChangedScreen>());
    EXPECT_EQ(player.screens.GetFirst<UserChangedScreen>()->title, "Welcome back");

    // And this one to nobody yet.
    device.network.user = "dris";
    player.orvel.ConnectFB();
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_EQ(player.logins.back(), Status::NewUser);
    // The number is 2 because player-0 was entered by hand and the logins so far created just
    // player-1.
    EXPECT_EQ(device.cloud.facebookUsers["player-2"], "dris");

    bool isRemoved = false;
    // An answer of false leaves the flag as it was, so the wait below fails in the same way as
    // when no answer comes.
    player.orvel.DisconnectFB([&](bool removed) { isRemoved = removed; });
    ASSERT_TRUE(player.StepUntil([&] { return isRemoved; }));
    EXPECT_FALSE(device.cloud.facebookUsers.contains("player-2"));
    EXPECT_FALSE(player.orvel.HasSavedFBAccessToken());
}

TEST_F(LoginFlowTest, APlayerWhoWasDeletedLeavesNothingBehind)
{
    {
        CloudPlayer player(folder.GetPath(), device);
        ASSERT_TRUE(player.WaitForLogin());
        EarnCoins(player, 12);
        player.Step();
    }
    device.cloud.deletedPlayers.insert("player-1");
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    // This list began empty with the second player. One NewUser therefore means that the vain
    // return to player-1 is not reported as a login of its own.
    EXPECT_THAT(player.logins, ElementsAre(Status::NewUser));
    EXPECT_EQ(player.prefs->GetCurrentUserId(), "player-2");
    // The folder is the same, but the 12 coins belonged to player-1 and must not pass to player-2.
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 0);
    EXPECT_EQ(player.screens.GetOpenCount(), 0U) << "there is nobody to tell";

    // Whoever finds out on the map reads of it, and the game begins anew.
    device.cloud.deletedPlayers.insert("player-2");
    player.orvel.ReLogin();
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_EQ(player.prefs->GetCurrentUserId(), "player-3");
    EXPECT_TRUE(player.screens.GetFirst<UserChangedScreen>());
}

TEST_F(LoginFlowTest, ANetworkThatDoesNotAnswerCountsAsNone)
{
    device.cloud.isSilent = true;
    CloudPlayer player(folder.GetPath(), device);
    // Counts frames, not real time: 9 seconds are 540 steps. The comparison is made in double, so
    // a fraction of a frame costs a whole step.
    const auto stepFor = [&](double seconds) {
        for (int frame = 0; frame < seconds * 60; frame++)
            player.Step();
    };
    // Brackets the time limit instead of naming the frame: the login is still trying after 540
    // steps and has given up after 660.
    stepFor(9);
    EXPECT_TRUE(player.orvel.IsLoginInProgress());
    stepFor(2);
    EXPECT_THAT(player.logins, ElementsAre(Status::Unknown));
    EXPECT_GT(player.levels->GetChapterCount(), 0) << "those that came with the game";

    device.cloud.isSilent = false;
    ASSERT_TRUE(player.StepUntil([&] { return player.orvel.IsLoggedIn(); }));

    // Now it does not even say whether there are terms to accept.
    device.cloud.isSilent = true;
    // IsLoggedIn turns true before the login is over, which leaves room to silence the cloud in
    // between. The login must still end, with a second entry after the Unknown from above.
    stepFor(11);
    EXPECT_FALSE(player.orvel.IsLoginInProgress());
    EXPECT_EQ(player.logins.size(), 2U);
}

TEST_F(LoginFlowTest, WaitsForTheTermsOfServiceAndGivesWayToANewLogin)
{
    using enum Nimb::TosDialog::TosState;
    device.cloud.tosState = TosStateNotAccepted;
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.StepUntil([&] { return bool(device.cloud.answerTos); }));
    // The slot is emptied before the old answer runs. A dialog that is shown again during the call
    // fills the slot anew, so the check below cannot mistake the old function for a new one.
    std::exchange(device.cloud.answerTos, {})(TosStateNotAccepted);
    ASSERT_TRUE(device.cloud.answerTos) << "it is shown again";
    // A copy is needed because the next login puts its own dialog into the same slot.
    const auto answerOldDialog = device.cloud.answerTos;

    player.orvel.ReLogin();
    // The old dialog is accepted after its login was replaced. Thirty steps give that answer time
    // to show an effect, and it must have none on the new login.
    answerOldDialog(TosStateAccepted);
    for (int i = 0; i < 30; i++)
        player.Step();
    EXPECT_THAT(player.logins, testing::IsEmpty());
    EXPECT_TRUE(player.orvel.IsLoginInProgress());

    device.cloud.answerTos(TosStateAccepted);
    ASSERT_TRUE(player.WaitForLogin());
    // SameUser although nothing was reported before: the first attempt had already created the
    // user when it stopped at the terms.
    EXPECT_THAT(player.logins, ElementsAre(Status::SameUser));
    EXPECT_TRUE(device.cloud.setAdState) << "advertisements come after that";
    EXPECT_EQ(player.services.Get<TutorialManager>().GetFunnelTutorialStep(), 2);
}

TEST_F(LoginFlowTest, LeavingTheAppDoesNotPassTheTermsOfService)
{
    device.cloud.tosState = Nimb::TosDialog::TosState::TosStateNotAccepted;
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.StepUntil([&] { return bool(device.cloud.answerTos); }));
    // Copied before the pause, because this very dialog must still be able to finish the login
    // after the return. Without its answer, thirty steps may report nothing.
    const auto answerOpenDialog = device.cloud.answerTos;
    player.runtime.Pause();
    player.runtime.Resume();
    for (int i = 0; i < 30; i++)
        player.Step();
    EXPECT_THAT(player.logins, testing::IsEmpty());

    answerOpenDialog(Nimb::TosDialog::TosState::TosStateAccepted);
    EXPECT_TRUE(player.WaitForLogin());
}

TEST_F(LoginFlowTest, TheNoticeThatDataWillBeErasedHoldsNobodyUp)
{
    device.cloud.isErasureDue = true;
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    ASSERT_TRUE(player.StepUntil([&] { return bool(device.cloud.dismissErasure); }));

    // Whoever returns after a short while reads it again, unless it still stands there.
    const auto isShownAfterReturning = [&] {
        device.cloud.dismissErasure = {};
        player.runtime.Pause();
        player.runtime.Resume();
        player.Step();
        return bool(device.cloud.dismissErasure);
    };
    const auto dismiss = device.cloud.dismissErasure;
    EXPECT_FALSE(isShownAfterReturning());
    dismiss();
    EXPECT_TRUE(isShownAfterReturning());

    // A login waits for the one that is open, whatever the backend says by then.
    device.cloud.isErasureDue = false;
    player.orvel.ConnectFB();
    // The notice from the second return is still open. Two steps let the login get under way
    // before the notice is dismissed.
    player.Step();
    player.Step();
    device.cloud.dismissErasure();
    EXPECT_TRUE(player.WaitForLogin());
}

TEST_F(LoginFlowTest, ReturningAfterMoreThanTwoMinutesLogsInAgain)
{
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    // The clock moves between Pause and Resume, so the time counts as absence. The answer is read
    // before any step, which means that Resume itself must begin the login.
    const auto leaveFor = [&](std::chrono::seconds time) {
        player.runtime.Pause();
        player.clock->SetUtc(player.clock->GetUtc() + time);
        player.runtime.Resume();
        return player.orvel.IsLoginInProgress();
    };
    // The limit is exclusive: 120 seconds away change nothing, 121 begin a login.
    EXPECT_FALSE(leaveFor(std::chrono::minutes(2)));
    EXPECT_TRUE(leaveFor(std::chrono::seconds(121)));
    ASSERT_TRUE(player.WaitForLogin());
    EXPECT_THAT(player.logins, ElementsAre(Status::NewUser, Status::SameUser));
}

TEST_F(LoginFlowTest, TheTokenIsRenewedWhenItHasRunOutOrSomebodyInsists)
{
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    // A routine that ends within Begin is no longer running when asked right afterwards, so false
    // means that the token at hand was good enough. Stepping to the end keeps one renewal from
    // running into the next.
    const auto mustWait = [&](bool force) {
        const engine::RoutineHandle updating = player.runtime.GetRoutines().Begin(player.orvel.UpdateAccessToken(force));
        const bool isWaiting = updating.IsRunning();
        player.StepUntil([&] { return !updating.IsRunning(); });
        return isWaiting;
    };
    EXPECT_FALSE(mustWait(false));
    EXPECT_TRUE(mustWait(true));
    device.cloud.isTokenExpired = true;
    EXPECT_TRUE(mustWait(false));
    EXPECT_FALSE(device.cloud.isTokenExpired);
    // A forced renewal still waits without a network. Its failure is looked up in the log, since
    // mustWait tells nothing of the outcome.
    device.cloud.isOnline = false;
    EXPECT_TRUE(mustWait(true));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Failed to UpdateAccessToken ErrorNetworkFailure"));
}

TEST_F(LoginFlowTest, ListsOfFilesArriveOneAfterTheOtherAlsoAcrossALogin)
{
    device.cloud.files = {{"a", "/a"}, {"b", "/b"}};
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    // What the game itself loads after a login comes first.
    for (int frame = 0; frame < 5 * 60; frame++)
        player.Step();
    std::vector<std::string> answers;
    const auto load = [&](const std::string& name) {
        // Both callbacks write into one list, so its order is the order of arrival. The name is
        // captured by value because the reference no longer holds when a late failure arrives.
        player.orvel.LoadAssets(
            {name}, [&](const Nimb::Assets::Files& files) { answers.push_back(files.begin()->second); },
            [&answers, name](const Nimb::Assets::Failure&) { answers.push_back("no " + name); });
    };
    load("a");
    load("c");
    load("b");
    // The session that was asked for the first one ends.
    player.orvel.ReLogin();
    ASSERT_TRUE(player.StepUntil([&] { return answers.size() == 3; }));
    // The session ends while "a" is being loaded, "c" is not among the cloud's files, and "b" is
    // still fetched after the new login. The answers keep the order of the requests, failures
    // included.
    EXPECT_THAT(answers, ElementsAre("no a", "no c", "/b"));
}

}
