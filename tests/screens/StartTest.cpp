#include "app/CoreInstaller.h"
#include "app/TemporaryFolder.h"
#include "engine/Stage.h"
#include "engine/core/UserFolder.h"
#include "engine/ui/Text.h"
#include "screens/AppManager.h"
#include "screens/Scenes.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/TimeManager.h"
#include "services/levels/GameManager.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "tools/cloud/CloudFolder.h"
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
    explicit StartedGame(const std::string& folder, CloudFolder* cloud = nullptr)
        : userFolder(folder)
    {
        services.Offer(userFolder);
        if (cloud)
            services.Offer(*cloud);
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        services.Get<Scenes>().GoToStartScreen();
    }

    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        for (int i = 0; i < 1200 && !hasHappened(); i++)
            stage.Step(Stage::FRAME);
        return hasHappened();
    }
    bool Reaches(const char* scene)
    {
        return StepUntil([&] { return services.Get<Scenes>().IsSceneLoaded(scene) && !GetTransition().IsActive(); });
    }
    TransitionEffect& GetTransition() { return services.Get<PopupManager>().GetTransition(); }
    void Resume(std::chrono::milliseconds after) { stage.GetRuntime().GetSignals().Get<GameSignals::OnAppPause>().Dispatch(false, after); }

    UserFolder userFolder;
    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& services = stage.GetServices();
};

}

TEST(Start, LeadsNewPlayersIntoTheFirstLevelAndOthersToTheMap)
{
    const TemporaryFolder folder;
    {
        StartedGame game(folder.GetPath());
        // Offline there is nothing to wait for, so it leaves as soon as it stands.
        EXPECT_TRUE(game.StepUntil([&] { return game.services.Get<Scenes>().IsSceneLoaded(Scenes::START); }));
        EXPECT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
        game.services.Get<GameManager>().HandleLevelCompleted(5000);
        game.stage.Step(Stage::FRAME);
    }
    StartedGame game(folder.GetPath());
    ASSERT_TRUE(game.Reaches(Scenes::MAP));
    const SceneObject* play = game.stage.GetTree().Find("Play");
    ASSERT_TRUE(play);
    EXPECT_EQ(play->GetChildren().front()->Get<Text>()->GetText(), "Play 2");
}

TEST(Start, EndsAlsoWhenTheNetworkFallsSilentAfterTheLogin)
{
    const TemporaryFolder folder;
    CloudFolder online(CONTENT_FOLDER + "/cloud", CONTENT_FOLDER, folder.GetPath());
    auto& cloud = static_cast<LocalCloud&>(online.GetLibrary());
    StartedGame game(folder.GetPath(), &online);
    const Connection silencing
        = game.stage.GetRuntime().GetSignals().Get<GameSignals::OnOrvelLoginStart>().Listen([&cloud] { cloud.isSilent = true; });
    ASSERT_TRUE(game.StepUntil([&cloud] { return cloud.isSilent; }));
    const Clock& clock = game.stage.GetRuntime().GetClock();
    const double begin = clock.GetRealTime();
    EXPECT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL) || game.Reaches(Scenes::INFINITE_LEVEL));
    EXPECT_GT(clock.GetRealTime() - begin, 10) << "it has waited for newer content";
    EXPECT_LT(clock.GetRealTime() - begin, 15);
    EXPECT_GT(game.services.Get<GameProgress>().GetCurrentStarPinataState().currentStarPinataRequirement, 0) << "what needs levels is ready";
}

TEST(Start, WaitsForTheLevelsAndThenForWhatTheGameServerKnows)
{
    const TemporaryFolder folder;
    CloudFolder online(CONTENT_FOLDER + "/cloud", CONTENT_FOLDER, folder.GetPath());
    auto& cloud = static_cast<LocalCloud&>(online.GetLibrary());
    cloud.lateFile = LevelLoader::LEVEL_PACK;
    StartedGame game(folder.GetPath(), &online);
    ASSERT_TRUE(game.StepUntil([&] { return game.services.Get<Orvel>().IsLoggedIn(); }));
    for (int i = 0; i < 60; i++)
        game.stage.Step(Stage::FRAME);
    EXPECT_TRUE(game.services.Get<Scenes>().IsSceneLoaded(Scenes::START));
    cloud.lateFile.clear();
    EXPECT_TRUE(game.Reaches(Scenes::MAP)) << "this player has won levels on another device";
}

TEST(StartMenu, LeadsToTheMapOnceTheGameKnowsItsContent)
{
    const TemporaryFolder folder;
    StartedGame game(folder.GetPath());
    game.stage.GetTemplates().Create(TemplateName("scenes/start-menu"), game.stage.GetTree().GetRoot());
    const LogCapture log;
    game.stage.Step(Stage::FRAME);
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
    game.Resume(std::chrono::hours(5));
    game.stage.Step(Stage::FRAME);
    game.stage.Step(Stage::FRAME);
    EXPECT_TRUE(game.services.Get<Scenes>().IsSceneLoaded(Scenes::INFINITE_LEVEL));
    game.services.Get<Scenes>().GoToMap();
    ASSERT_TRUE(game.Reaches(Scenes::MAP));
    const auto isAtStart = [&] { return game.services.Get<Scenes>().IsSceneLoaded(Scenes::START); };
    game.Resume(std::chrono::minutes(30));
    for (int i = 0; i < 60; i++)
        game.stage.Step(Stage::FRAME);
    EXPECT_FALSE(isAtStart());
    game.Resume(std::chrono::minutes(30) + std::chrono::seconds(3));
    EXPECT_TRUE(game.StepUntil(isAtStart));
}

TEST(Scenes, ChangeBehindAClosedCurtainEvenWhileTimeStandsStill)
{
    const TemporaryFolder folder;
    StartedGame game(folder.GetPath());
    ASSERT_TRUE(game.Reaches(Scenes::INFINITE_LEVEL));
    const Clock& clock = game.stage.GetRuntime().GetClock();
    TimeManager& time = game.services.Get<TimeManager>();
    time.Pause();
    const double begin = clock.GetRealTime();
    Scenes& scenes = game.services.Get<Scenes>();
    scenes.GoToStartScreen();
    // Whoever changes their mind gets what they want.
    scenes.GoToMap();
    EXPECT_TRUE(game.services.Get<PopupManager>().IsInputLocked());
    ASSERT_TRUE(game.StepUntil([&] { return scenes.IsSceneLoaded(Scenes::MAP); }));
    EXPECT_EQ(game.GetTransition().GetColor().a, 0);
    EXPECT_GE(clock.GetRealTime() - begin, 0.5 - 1e-6);
    const double loaded = clock.GetRealTime();
    ASSERT_TRUE(game.Reaches(Scenes::MAP));
    EXPECT_GE(clock.GetRealTime() - loaded, 1.5 - 1e-6);
    EXPECT_EQ(clock.GetScale(), 0);
    time.UnPause();
    EXPECT_EQ(clock.GetScale(), 1);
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
    popups.SetActive(false);
    EXPECT_TRUE(game.StepUntil([&] { return game.services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); }));
    popups.SetActive(true);
    EXPECT_TRUE(game.Reaches(Scenes::MAP));
}

}
