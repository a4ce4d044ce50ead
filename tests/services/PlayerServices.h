#pragma once
#include "engine/core/Preferences.h"
#include "engine/core/Runtime.h"
#include "engine/core/UserFolder.h"
#include "engine/net/WebClient.h"
#include "engine/scene/Container.h"
#include "foundation/FPS.h"
#include "meta/badges/BadgeManager.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/offers/TargetedOfferFactory.h"
#include "meta/offers/TargetedOfferManager.h"
#include "meta/quests/QuestManager.h"
#include "meta/shop/ShopManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "services/BuildConfig.h"
#include "services/IScenes.h"
#include "services/Localization.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/analytics/PlaytestStatistics.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/levels/GameManager.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "services/player/RatingPrompt.h"
#include "services/player/UserPrefs.h"
#include "services/store/LocalStore.h"
#include "tests/Folders.h"
#include "tests/services/TestScreens.h"
#include <chrono>
#include <thread>

namespace zarn {

// Remembers what the game tells its makers.
class TestAnalytics : public Nimb::Analytics {
public:
    struct Event {
        std::string name = {};
        std::map<std::string, std::string> parameters = {};
    };
    void Log(const std::string& eventName, const std::map<std::string, std::string>& parameters) override
    {
        events.push_back({eventName, parameters});
    }

    std::vector<Event> events;
};

// A backend that does what the test says.
class TestOrvel : public Orvel {
public:
    using Orvel::Orvel;

    bool isOnline = false;
    std::string accountId = "account";
    int forcedUpdates = 0;
    mutable TestAnalytics analytics;

    bool IsOnline() const override { return isOnline; }
    bool IsLoggedIn() const override { return isOnline; }
    void RetryLogin() override { }
    std::string GetOrvelAppID() const override { return "game"; }
    std::string GetAccountId() const override { return accountId; }
    std::string GetCustomerId() const override { return "customer of " + accountId; }
    int GetSessionCount() const override { return 1; }
    Nimb::Analytics* GetAnalytics() const override { return &analytics; }
    std::string GetAccessToken() const override { return "token"; }
    engine::Routine UpdateAccessToken(bool force) override
    {
        forcedUpdates += force;
        co_return;
    }
};

// There is a network, but nobody ever answers.
struct SilentOrvel : TestOrvel {
    using TestOrvel::TestOrvel;
    bool IsOnline() const override { return true; }
    bool IsLoggedIn() const override { return false; }
    bool IsLoginInProgress() const override { return true; }
};

// Writes down where the game goes.
class WrittenScenes : public IScenes {
public:
    std::string log;
    void GoToStartScreen() override { log += "start "; }
    void GoToMap() override { log += "map "; }
    void GoToLevel() override { log += "level "; }
};

// Everything that belongs to the player, without a screen, as it is at one start of the game.
class PlayerServices {
public:
    // Something else can offer an Orvel; without it the test says whether somebody is logged in.
    explicit PlayerServices(
        const std::string& folder, const std::string& serverAddress = {}, const std::function<void(PlayerServices&)>& addBackend = {})
        : userFolder(folder)
        , device(runtime, userFolder)
    {
        runtime.GetClock().SetWallClock(clock);
        services.Offer(userFolder);
        services.Offer(device);
        if (!addBackend)
            services.Offer<Orvel>(orvel);
        services.Offer<IServiceScreens>(screens);
        auto& build = services.Add<BuildConfig>();
        build.playerFileKey = "key";
        build.playerFileSalt = "salt";
        build.gameServers["dev"] = serverAddress;
        build.orvelServer = serverAddress;
        build.googlePlayStoreURL = "https://store.test/";
        services.Add<engine::WebClient>(runtime);
        requestHandler = &services.Add<ServerRequestHandler>(runtime, ServerRequestHandler::Settings{.verboseLogs = false});
        const RemoteAppConfigData shipped = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
        prefs = &services.Add<UserPrefs>(runtime, userFolder, device, build);
        services.Offer<IUserPrefs>(*prefs);
        services.Offer<ILocalization>(services.Add<Localization>(runtime, CONTENT_FOLDER + "/strings"));
        config = &services.Add<GameConfig>(runtime, shipped);
        remoteConfig = &services.Add<RemoteAppConfig>(runtime, shipped);
        progress = &services.Add<GameProgress>(runtime);
        network = &services.Add<NetworkManager>(runtime);
        characters = &services.Add<CharacterDatabase>(runtime, engine::Record<Characters>::ReadFile(CONTENT_FOLDER + "/balance/characters.json"));
        inventory = &services.Add<ZarnInventory>(runtime);
        services.Add<FeatureUnlockConfig>();
        gacha = &services.Add<GachaManager>(runtime, shipped);
        services.Add<ShopManager>(runtime, shipped);
        store = &services.Add<LocalStore>(runtime, engine::Record<IStore::Catalog>::ReadFile(CONTENT_FOLDER + "/balance/localStore.json"));
        services.Offer<IStore>(*store);
        services.Add<TargetedOfferFactory>(runtime);
        offers = &services.Add<TargetedOfferManager>(runtime, shipped);
        services.Add<ChapterConfig>(engine::Record<ChapterConfig>::ReadFile(CONTENT_FOLDER + "/balance/chapterConfig.json"));
        levels = &services.Add<LevelLoader>(runtime, CONTENT_FOLDER + "/LevelData");
        services.Offer<IChapterDatabase>(*levels);
        events = &services.Add<CalendarEventManager>(runtime);
        gameState = &services.Add<GameStateObject>();
        mailbox = &services.Add<Mailbox>(runtime);
        badges = &services.Add<BadgeManager>(
            runtime, shipped, engine::Record<AutogeneratedIconMappingGroup>::ReadFile(CONTENT_FOLDER + "/balance/badgeIcons.json"));
        quests = &services.Add<QuestManager>(runtime, shipped);
        rating = &services.Add<RatingPrompt>(runtime);
        services.Add<FPS>(runtime.GetClock());
        services.Add<PlaytestStatistics>(runtime);
        analytics = &services.Add<AnalyticsEvents>(runtime);
        services.Add<TutorialManager>(runtime, shipped);
        services.Add<GoalConfig>(engine::Record<GoalConfig>::ReadFile(CONTENT_FOLDER + "/balance/goalConfig.json"));
        services.Offer<IScenes>(scenes);
        gameManager = &services.Add<GameManager>(runtime);
        if (addBackend)
            addBackend(*this);
        services.Connect();
        services.Initialize();
        m_ticking = runtime.Listen(engine::Phase::Services, [this] { services.Tick(); });
    }

    void Step() { runtime.Step(1.0 / 60); }
    // Frame after frame until it has happened; false when it does not within some seconds.
    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        for (int i = 0; i < 5000 && !hasHappened(); i++) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return hasHappened();
    }
    // Sends the log and waits for what follows the answer.
    bool Synchronize()
    {
        bool isDone = false;
        network->GetConnection().SendOperationQueueToServer({*network, [&] { isDone = true; }});
        return StepUntil([&] { return isDone; });
    }
    void LogIn(const std::string& accountId)
    {
        orvel.accountId = accountId;
        orvel.isOnline = true;
        runtime.GetSignals().Get<GameSignals::OnOrvelLoginStart>().Dispatch(orvel);
        runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Dispatch(orvel);
    }

    engine::Runtime runtime;
    std::shared_ptr<engine::SteppedWallClock> clock
        = std::make_shared<engine::SteppedWallClock>(engine::UtcTime(std::chrono::seconds(1'800'000'000)));
    engine::UserFolder userFolder;
    engine::Preferences device;
    TestOrvel orvel{runtime};
    TestScreens screens;
    engine::Container services;
    UserPrefs* prefs = nullptr;
    GameConfig* config = nullptr;
    RemoteAppConfig* remoteConfig = nullptr;
    GameProgress* progress = nullptr;
    NetworkManager* network = nullptr;
    CharacterDatabase* characters = nullptr;
    ZarnInventory* inventory = nullptr;
    CalendarEventManager* events = nullptr;
    AnalyticsEvents* analytics = nullptr;
    GachaManager* gacha = nullptr;
    LocalStore* store = nullptr;
    TargetedOfferManager* offers = nullptr;
    // None are loaded before a login.
    LevelLoader* levels = nullptr;
    ServerRequestHandler* requestHandler = nullptr;
    GameStateObject* gameState = nullptr;
    Mailbox* mailbox = nullptr;
    BadgeManager* badges = nullptr;
    QuestManager* quests = nullptr;
    RatingPrompt* rating = nullptr;
    GameManager* gameManager = nullptr;
    WrittenScenes scenes;

private:
    engine::Connection m_ticking;
};

}
