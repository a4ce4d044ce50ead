/*
 * Plays the beginning of the game headless, frame by frame, and checks which scene it reaches,
 * after how long, and what it knows by then. StartedGame builds the stage and services on a user
 * folder and asks for the start screen; nothing moves until a test steps the stage. OnlineGame
 * puts a local cloud behind it, whose silence, late files and metadata a test changes between
 * steps. OldGameTest writes a minimum version into the user folder before the first step. Times
 * are read from the game's own clock, so a wait of thirty seconds is simulated by steps.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/ui/Text.h"
#include "screens/AppManager.h"
#include "screens/Scenes.h"
#include "services/Localization.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/TimeManager.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/config/RemoteAppConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "tools/cloud/CloudFolder.h"
#include "ui/dialogs/PopupForcedUpdate.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"
#include <functional>
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

// The game from its start screen on, without any network unless there is a cloud, as one player has it on their device.
class StartedGame {
public:
    // Without a cloud none is offered to the services, and the game runs offline. The constructor
    // only asks for the start screen; tests can still change things before the first step.
    explicit StartedGame(const std::string& folder, CloudFolder* cloud = nullptr)
        : userFolder(folder)
    {
        // The folder and the cloud are offered ahead of Install, so they are already in the
        // container when the game's own services are set up.
        services.Offer(userFolder);
        if (cloud)
            services.Offer(*cloud);
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        services.Get<Scenes>().GoToStartScreen();
    }

    // The condition is asked before each step and once more at the end, so one that already holds
    // costs no step, and one that comes true in the last of the 1200 steps still counts.
    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        for (int i = 0; i < 1200 && !hasHappened(); i++)
            stage.Step(Stage::FRAME);
        return hasHappened();
    }
    bool Reaches(const char* scene)
    {
        // A scene counts as loaded while the transition still lies over it, so both are asked for.
        // Tests that care about the moment of loading ask IsSceneLoaded themselves.
        return StepUntil([&] { return services.Get<Scenes>().IsSceneLoaded(scene) && !GetTransition().IsActive(); });
    }
    bool IsAtStart() { return services.Get<Scenes>().IsSceneLoaded(Scenes::START); }
    // Goes in steps of 0.05 seconds and rounds up: StepFor(1) takes about twenty steps, and any
    // rest shorter than a step takes a whole one.
    void StepFor(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += SLOW_FRAME)
            stage.Step(SLOW_FRAME);
    }
    // Real time runs on while the game is paused and its time scale is 0.
    double GetTime() { return stage.GetRuntime().GetClock().GetRealTime(); }
    // Tells when that was, in seconds since the game began.
    double LeaveStart()
    {
        // The start screen must be there first, or the loop below would end at once and report a
        // time before the start. The loop gives up after 400 steps of 0.05, which is 20 seconds,
        // so a start that never ends yields a time beyond the limits the tests allow.
        StepUntil([this] { return IsAtStart(); });
        for (int i = 0; i < 400 && IsAtStart(); i++)
            stage.Step(SLOW_FRAME);
        return GetTime();
    }
    TransitionEffect& GetTransition() { return services.Get<PopupManager>().GetTransition(); }
    // Tells the game that a pause is over and how long it was. No clock is moved, so hours away
    // cost no steps.
    void Resume(std::chrono::milliseconds after) { stage.GetRuntime().GetSignals().Get<GameSignals::OnAppPause>().Dispatch(false, after); }

    // For long waits.
    static constexpr double SLOW_FRAME = 0.05;

    // The order of these three matters: the services are taken from the stage, and the folder,
    // declared first, is destroyed after the stage that uses it.
    UserFolder userFolder;
    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& services = stage.GetServices();
};

// The same with a backend, which can fall silent.
class OnlineGame {
public:
    OnlineGame()
    {
        // The game has been built by now but has not made a step, so these rules are in place
        // before its first frame.
        cloud.configuration = "{}";
        cloud.signature = "newest";
    }
    Orvel& GetLogin() { return game.services.Get<Orvel>(); }
    bool HasNewestRules() { return game.services.Get<RemoteAppConfig>().GetConfigSignature() == "newest"; }
    // The game server does not answer what begins like this.
    void SilenceServer(const std::string& path)
    {
        // The path is captured by value because the handler outlives this call. A matching request
        // gets no byte and no hang-up, so the game sees neither an answer nor an error; other
        // requests keep the reply they had.
        online.GetServer().SetLiar([path](const WebServer::Request& request, WebServer::Reply& reply) {
            if (request.path.starts_with(path))
                reply = {.sentBytes = 0, .hangsUp = false};
        });
    }

    // Each member needs the ones above it: the cloud writes into the folder, and the game is given
    // the cloud's address. The game is therefore destroyed first.
    const TemporaryFolder folder;
    CloudFolder online{CONTENT_FOLDER + "/cloud", CONTENT_FOLDER, folder.GetPath()};
    LocalCloud& cloud = online.GetLibrary();
    StartedGame game{folder.GetPath(), &online};
};

}

TEST(Start, LeadsNewPlayersIntoTheFirstLevelAndOthersToTheMap)
{
    const TemporaryFolder folder;
    {
        // The inner block ends this first game before the second one opens the same folder, so the
        // second knows only what was saved there.
        StartedGame game(folder.GetPath());
        // Offline there is nothing to wait for, so it leaves as soon as it stands.
        EXPECT_TRUE(game.StepUntil([&game] { return game.IsAtStart(); }));
        EXPECT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
        // Winning the first level is what makes the next start lead to the map, with level 2 on
        // the play button. One more frame runs before the game is closed.
        game.services.Get<GameManager>().HandleLevelCompleted(5000);
        game.stage.Step(Stage::FRAME);
    }
    StartedGame game(folder.GetPath());
    ASSERT_TRUE(game.Reaches(Scenes::MAP));
    const SceneObject* play = game.stage.GetTree().Find("Play");
    ASSERT_TRUE(play);
    EXPECT_EQ(play->GetChildren().front()->Get<Text>()->GetText(), "Play 2");
}

// Each case begins a new game and silences one part of the backend, at once or after some
// progress. The start must then end between 2 and 10.5 seconds after the game began.
TEST(Start, WaitsTenSecondsAtMostWhoeverIsSilent)
{
    struct Silence {
        const char* of;
        std::function<void(OnlineGame&)> begin;
    };
    // Only the file's pointer is captured. That is enough for the constants, and for the name of
    // the bundle list because the string below outlives the loop.
    const auto holdBack = [](const char* file) { return [file](OnlineGame& player) { player.cloud.lateFile = file; }; };
    const std::string bundles = AssetBundleDownloader::GetAssetBundlePlatformName();
    for (const Silence& silence : std::vector<Silence>{
             {"everybody from the beginning", [](OnlineGame& player) { player.cloud.isSilent = true; }},
             {"everybody after a slow beginning",
                 [](OnlineGame& player) {
                     player.cloud.isSilent = true;
                     // The 5 silent seconds count toward the ten. If the login began a new wait,
                     // the start would end near 15 seconds and miss the limit of 10.5.
                     player.game.StepFor(5);
                     player.cloud.isSilent = false;
                     player.game.StepUntil([&player] { return player.GetLogin().IsLoggedIn(); });
                     player.cloud.isSilent = true;
                 }},
             {"everybody after the login",
                 [](OnlineGame& player) {
                     player.game.StepUntil([&player] { return player.GetLogin().IsLoggedIn() && !player.GetLogin().IsLoginInProgress(); });
                     player.cloud.isSilent = true;
                 }},
             {"the rules", holdBack(LocalCloud::RULES)},
             {"the forced versions", holdBack(RemoteAppConfig::FORCED_VERSIONS_FILE_NAME)},
             {"the levels", holdBack(LevelLoader::LEVEL_PACK)},
             {"the texts", holdBack(Localization::LOCALIZATION_ASSET_NAME)},
             {"the list of bundles", holdBack(bundles.c_str())},
             {"a download after a slow beginning",
                 [](OnlineGame& player) {
                     player.game.services.Get<AssetBundleManager>().SetDownloadConsent(true);
                     player.cloud.lateFile = "theme_meadow_day";
                     // With no bytes coming, the download stands still from the moment it begins.
                     // As 8 seconds have passed by the time the cloud speaks, about 2.5 remain, so
                     // a stalled download must not get ten seconds of its own.
                     player.cloud.lateBytes = 0;
                     player.cloud.metadata[player.cloud.lateFile] = {.hash = "new", .size = 1'000'000};
                     player.cloud.isSilent = true;
                     player.game.StepFor(8);
                     player.cloud.isSilent = false;
                 }},
             {"the game server", [](OnlineGame& player) { player.SilenceServer("login"); }},
             {"the chapters",
                 [](OnlineGame& player) {
                     ChapterResponse chapter;
                     chapter.updateTime = 1;
                     player.online.GetServer().SetChapters({chapter});
                     player.SilenceServer("progress/chapter");
                 }},
         }) {
        SCOPED_TRACE(silence.of);
        OnlineGame player;
        silence.begin(player);
        // LeaveStart tells the time since the game began, so seconds already spent inside begin
        // are included.
        const double end = player.game.LeaveStart();
        // The lower limit proves that the silence really held the start back; a case that silenced
        // nothing would leave sooner and fail here.
        EXPECT_GT(end, 2) << "nothing was missing";
        EXPECT_LT(end, 10.5);
        EXPECT_GT(player.game.services.Get<GameProgress>().GetCurrentStarPinataState().currentStarPinataRequirement, 0)
            << "what needs rules and levels is ready";

        // Lifts the cloud's silence and the late file, but not the silence of the game server,
        // which the rules do not depend on here.
        player.cloud.isSilent = false;
        player.cloud.lateFile.clear();
        EXPECT_TRUE(player.game.StepUntil([&player] { return player.HasNewestRules(); })) << "news that comes later is taken all the same";
    }
}

TEST(Start, TakesAsLongAsANewPlayerReadsAndThenBringsTheNewestRulesOverASlowNetwork)
{
    OnlineGame player;
    player.cloud.tosState = Nimb::TosDialog::TosState::TosStateNotAccepted;
    // Answers come every four seconds.
    double nextAnswer = 4;
    // The cloud speaks for a single step each time: at 4 seconds it opens and the next answer
    // moves to 8, so the following step is silent again. The listener refers to nextAnswer and
    // player, and being declared after them it is gone before they are.
    const Connection slowness = player.game.stage.GetRuntime().Listen(Phase::Input, [&] {
        player.cloud.isSilent = player.game.GetTime() < nextAnswer;
        nextAnswer += player.cloud.isSilent ? 0 : 4;
    });
    // The callback is empty until the game asks about the terms, and it is called further down, so
    // the test has to stop here if it never comes.
    ASSERT_TRUE(player.game.StepUntil([&player] { return bool(player.cloud.answerTos); }));
    // Thirty seconds are well past the ten a silent backend gets, which shows that the player's
    // reading time is not limited.
    player.game.StepFor(30);
    EXPECT_TRUE(player.game.IsAtStart());
    player.cloud.answerTos(Nimb::TosDialog::TosState::TosStateAccepted);
    player.game.LeaveStart();
    EXPECT_TRUE(player.HasNewestRules());
}

// In both rounds a slow download keeps the start waiting for 30 seconds, well past the usual ten.
// Then it either completes, and the start ends within a second, or stops, and about ten more
// seconds are granted from that point.
TEST(Start, WaitsForADownloadAsLongAsItMoves)
{
    const std::string bundle = "theme_meadow_day";
    for (const bool arrives : {true, false}) {
        // Made before the game so that it also catches what is logged while the game is being
        // built.
        const LogCapture log;
        OnlineGame player;
        player.game.services.Get<AssetBundleManager>().SetDownloadConsent(true);
        player.cloud.metadata[bundle] = {.hash = "new", .size = 1'000'000};
        player.cloud.files[bundle] = CONTENT_FOLDER;
        player.cloud.lateFile = bundle;
        player.game.StepFor(30);
        EXPECT_TRUE(player.game.IsAtStart());
        if (arrives)
            player.cloud.lateFile.clear();
        else
            player.cloud.lateBytes = 0;
        // LeaveStart counts from the beginning of the game, so the 30 seconds already spent are
        // taken off.
        const double begin = player.game.GetTime();
        const double waited = player.game.LeaveStart() - begin;
        EXPECT_GT(waited, arrives ? 0 : 9);
        EXPECT_LT(waited, arrives ? 1 : 10.5);
        // The warning belongs to giving up. A download that completes must not cause it, however
        // long it took.
        EXPECT_EQ(log.Has(LogLevel::Warning, "The start has waited for long enough"), !arrives);
    }
}

TEST(Start, WaitsForTheLevelsAndThenForWhatTheGameServerKnows)
{
    OnlineGame player;
    player.cloud.lateFile = LevelLoader::LEVEL_PACK;
    // The login is over while the levels are still held back, so only the missing levels can keep
    // the game at the start a second later.
    ASSERT_TRUE(player.game.StepUntil([&player] { return player.GetLogin().IsLoggedIn(); }));
    player.game.StepFor(1);
    EXPECT_TRUE(player.game.IsAtStart());
    player.cloud.lateFile.clear();
    // A new player would reach INFINITE_LEVEL, as in the first test. Arriving at the map shows
    // that the server's progress was known before the way was chosen.
    EXPECT_TRUE(player.game.Reaches(Scenes::MAP)) << "this player has won levels on another device";
}

namespace {

// A game without a network, which knows from an earlier start that it is too old.
class OldGameTest : public testing::Test {
protected:
    OldGameTest()
    {
        // This clock moves only when a test sets it. The constructor's body runs after the members
        // are made, so the clock exists although it is declared below the game.
        game.stage.GetRuntime().GetClock().SetWallClock(clock);
        SetOldestVersion("99.0.0");
    }
    void SetOldestVersion(const std::string& version)
    {
        // For "1.0.0" this writes {"minVersions": [{"version": "1.0.0", "distributionChannels":
        // ["all"]}]}. It replaces what an earlier call wrote.
        game.userFolder.Write(
            RemoteAppConfig::FORCED_VERSIONS_FILE_NAME, R"({"minVersions": [{"version": ")" + version + R"(", "distributionChannels": ["all"]}]})");
    }
    // Whoever returns logs in again, and finds out anew what may be played.
    void LeaveFor(std::chrono::minutes time)
    {
        game.stage.GetRuntime().Pause();
        // The clock has to move between Pause and Resume, since the difference is the time the
        // player was away.
        clock->SetUtc(clock->GetUtc() + time);
        game.stage.GetRuntime().Resume();
    }
    PopupForcedUpdate* FindDialog() { return game.services.Get<PopupManager>().GetOpenedPopup<PopupForcedUpdate>(); }

    const TemporaryFolder folder;
    StartedGame game{folder.GetPath()};
    const std::shared_ptr<SteppedWallClock> clock = std::make_shared<SteppedWallClock>(UtcTime(std::chrono::seconds(1'800'000'000)));
};

}

// Three minutes away is a short pause, forty is past the half hour after which the game starts
// over. Fifteen seconds of steps then exceed the longest wait at the start, so a game that slipped
// past its dialog would have left by then.
TEST_F(OldGameTest, StaysBeneathItsDialogHoweverLongThePlayerIsAway)
{
    ASSERT_TRUE(game.StepUntil([this] { return FindDialog() && FindDialog()->IsOpened(); }));
    // The second time, the game wants to begin anew and closes everything.
    for (const auto time : {std::chrono::minutes(3), std::chrono::minutes(40)}) {
        LeaveFor(time);
        game.StepFor(15);
        EXPECT_TRUE(game.IsAtStart());
        EXPECT_TRUE(FindDialog() && FindDialog()->IsOpened()) << "nobody would know why";
    }
}

TEST_F(OldGameTest, GoesOnWithoutTheDialogWhenItMayBePlayedAfterAll)
{
    // However soon it turns out.
    ASSERT_TRUE(game.StepUntil([this] { return FindDialog() != nullptr; }));
    // Must be written before the player leaves, because the return is when the game looks again.
    // The dialog has only been found, not waited for until open, so it may be caught while still
    // opening.
    SetOldestVersion("1.0.0");
    LeaveFor(std::chrono::minutes(3));
    EXPECT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
    game.StepFor(1);
    EXPECT_FALSE(FindDialog());
}

TEST(StartMenu, LeadsToTheMapOnceTheGameKnowsItsContent)
{
    const TemporaryFolder folder;
    StartedGame game(folder.GetPath());
    game.stage.GetTemplates().Create(TemplateName("scenes/start-menu"), game.stage.GetTree().GetRoot());
    const LogCapture log;
    game.stage.Step(Stage::FRAME);
    // Only one frame has passed, so the game does not know its content yet: the tap logs an error
    // and the game goes on to the first level. The same tap leads to the map later.
    game.stage.GetInput().TapButton("Play");
    game.stage.Step(Stage::FRAME);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Asset bundles have not been set up correctly"));
    ASSERT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
    game.stage.GetInput().TapButton("Play");
    EXPECT_TRUE(game.Reaches(Scenes::MAP));
}

TEST(Start, BeginsAnewAfterALongPauseButNotInALevel)
{
    const TemporaryFolder folder;
    StartedGame game(folder.GetPath());
    ASSERT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
    // Five hours would be more than enough to start over from the map; in a level the game stays
    // where it is.
    game.Resume(std::chrono::hours(5));
    game.stage.Step(Stage::FRAME);
    game.stage.Step(Stage::FRAME);
    EXPECT_TRUE(game.services.Get<Scenes>().IsSceneLoaded(Scenes::INFINITE_LEVEL));
    game.services.Get<Scenes>().GoToMap();
    ASSERT_TRUE(game.Reaches(Scenes::MAP));
    // Exactly thirty minutes is still a short pause; three seconds more, below, bring the start
    // screen back.
    game.Resume(std::chrono::minutes(30));
    game.StepFor(1);
    EXPECT_FALSE(game.IsAtStart());
    game.Resume(std::chrono::minutes(30) + std::chrono::seconds(3));
    EXPECT_TRUE(game.StepUntil([&game] { return game.IsAtStart(); }));
}

TEST(Scenes, ChangeBehindAClosedCurtainEvenWhileTimeStandsStill)
{
    const TemporaryFolder folder;
    StartedGame game(folder.GetPath());
    ASSERT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
    const Clock& clock = game.stage.GetRuntime().GetClock();
    TimeManager& time = game.services.Get<TimeManager>();
    time.Pause();
    // Measured in real time, as the scaled time stands still during the pause.
    const double begin = clock.GetRealTime();
    Scenes& scenes = game.services.Get<Scenes>();
    scenes.GoToStartScreen();
    // Whoever changes their mind gets what they want.
    scenes.GoToMap();
    // Input is locked as soon as a change is asked for, before any step, so no tap can reach the
    // scene that is about to go.
    EXPECT_TRUE(game.services.Get<PopupManager>().IsInputLocked());
    ASSERT_TRUE(game.StepUntil([&] { return scenes.IsSceneLoaded(Scenes::MAP); }));
    EXPECT_EQ(game.GetTransition().GetColor().a, 0);
    // The map may load half a second after the request at the earliest, and the transition lasts
    // at least another 1.5 seconds after that. The small tolerance absorbs rounding in the summed
    // frame times.
    EXPECT_GE(clock.GetRealTime() - begin, 0.5 - 1e-6);
    const double loaded = clock.GetRealTime();
    ASSERT_TRUE(game.Reaches(Scenes::MAP));
    EXPECT_GE(clock.GetRealTime() - loaded, 1.5 - 1e-6);
    EXPECT_EQ(clock.GetScale(), 0);
    time.UnPause();
    EXPECT_EQ(clock.GetScale(), 1);
    // Pauses are counted: two of them and one UnPause leave the scale at 0. This lets several
    // parts of the game pause it independently.
    time.Pause();
    time.Pause();
    time.UnPause();
    EXPECT_EQ(clock.GetScale(), 0);
}

TEST(Scenes, ChangeEvenIfSomebodySwitchesOffWhatLiesOverThem)
{
    const TemporaryFolder folder;
    StartedGame game(folder.GetPath());
    ASSERT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
    game.services.Get<Scenes>().GoToMap();
    game.stage.Step(Stage::FRAME);
    SceneObject& popups = game.services.Get<PopupManager>().GetObject();
    // The scene must load even while the popups' object is inactive. Once it is active again, the
    // transition must still come to its end, which is what Reaches waits for.
    popups.SetActive(false);
    EXPECT_TRUE(game.StepUntil([&] { return game.services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); }));
    popups.SetActive(true);
    EXPECT_TRUE(game.Reaches(Scenes::MAP));
}

}
