/*
 * Plays advertisements through the game's own service against the cloud in the test process and
 * checks which callback runs, when it runs and whether the sound is off meanwhile. A test changes
 * the state of an advertisement on the device's cloud, lets the player take a step, and then reads
 * what has come of it. The player must be logged in first, because the cloud's handlers for
 * advertisements are set once the service has a session.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/services/backend/CloudPlayer.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

const std::string VIDEO = IAds::PlacementVideoRewardExtraTurns;

class AdsManagerTest : public testing::Test {
protected:
    // The handlers setAdState and setRewardResult on the cloud are empty functions until then, and
    // calling an empty std::function throws.
    AdsManagerTest() { player.WaitForLogin(); }

    // What came of it so far: "complete", "fail", or nothing yet.
    void ShowVideo()
    {
        // The callbacks append to the outcome, so one that ran twice would show up as
        // "completecomplete".
        outcome.clear();
        player.ads.ShowVideoForReward(VIDEO, {owner, [this] { outcome += "complete"; }}, {owner, [this] { outcome += "fail"; }});
    }

    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    // Declared before the player, which is built with a reference to it and has to be destroyed
    // first.
    CloudPlayer::Device device;
    CloudPlayer player{folder.GetPath(), device};
    engine::Object owner;
    std::string outcome;
};

}

TEST_F(AdsManagerTest, OnlyAWholeVideoIsRewardedAndTheGameIsSilentMeanwhile)
{
    ShowVideo();
    EXPECT_EQ(outcome, "fail") << "none is ready";

    using enum Nimb::Ads::RewardResult;
    for (const auto& [result, expected] : {std::pair(RewardCanceled, "fail"), std::pair(RewardCompleted, "complete"),
             std::pair(RewardConfirmed, "complete"), std::pair(RewardFailed, "fail")}) {
        // The state is set anew in each round, as the last round has used up its video.
        device.cloud.setAdState(VIDEO, Nimb::Ads::State::Ready);
        ShowVideo();
        player.Step();
        // Being on the screen decides nothing yet; the outcome waits for the reward result and the
        // step after it.
        EXPECT_EQ(outcome, "");
        EXPECT_TRUE(device.audio.isMuted);
        device.cloud.setRewardResult(VIDEO, result);
        player.Step();
        EXPECT_EQ(outcome, expected);
        EXPECT_FALSE(device.audio.isMuted);
    }

    ShowVideo();
    player.orvel.ReLogin();
    player.Step();
    EXPECT_EQ(outcome, "fail") << "the advertisements went with the session";
    EXPECT_FALSE(device.audio.isMuted);
}

TEST_F(AdsManagerTest, AnInterstitialReportsOnceItHasClosed)
{
    const std::string placement = IAds::PlacementLevelEndInterstitial;
    int closed = 0;
    // Counts instead of setting a flag, so that a second report of the same closing would be
    // noticed.
    const auto show = [&] { player.ads.ShowInterstitial(placement, {owner, [&] { closed++; }}); };
    show();
    EXPECT_EQ(closed, 1) << "there is none";

    using enum Nimb::Ads::State;
    device.cloud.setAdState(placement, Ready);
    show();
    for (const Nimb::Ads::State state : {Shown, Expanded}) {
        device.cloud.setAdState(placement, state);
        player.Step();
        EXPECT_EQ(closed, 1);
        EXPECT_TRUE(device.audio.isMuted);
    }
    device.cloud.setAdState(placement, Hidden);
    player.Step();
    EXPECT_EQ(closed, 2);
    EXPECT_FALSE(device.audio.isMuted);
}

TEST_F(AdsManagerTest, TellsWhetherAButtonCouldBeShown)
{
    using enum Nimb::Ads::State;
    player.ads.OnAdButtonShowAttempted(VIDEO);
    for (const Nimb::Ads::State state : {Ready, Hidden, Failed}) {
        device.cloud.setAdState(VIDEO, state);
        player.ads.OnAdButtonShowAttempted(VIDEO);
    }
    // Four attempts leave two events: the one made before the cloud told any state is not among
    // them, and Hidden and Failed together add a single Unavailable.
    const std::vector<std::pair<std::string, Nimb::Ads::EventType>> expected{
        {VIDEO, Nimb::Ads::EventType::Available}, {VIDEO, Nimb::Ads::EventType::Unavailable}};
    EXPECT_EQ(device.cloud.adEvents, expected);

    const Nimb::Ads::Box box = device.cloud.adBoxes[IAds::PlacementNewsFeed];
    // With x as the left edge the box is centred in a width of 1: 0.1615625 + 0.676875 + 0.1615625
    // = 1.
    EXPECT_FLOAT_EQ(box.x, 0.1615625F);
    EXPECT_FLOAT_EQ(box.width, 0.676875F);
}

}
