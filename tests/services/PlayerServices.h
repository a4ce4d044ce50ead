#pragma once
#include "engine/core/Preferences.h"
#include "engine/core/Runtime.h"
#include "engine/core/UserFolder.h"
#include "engine/net/WebClient.h"
#include "engine/scene/Container.h"
#include "foundation/signals/GameSignals.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/BuildConfig.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "services/player/UserPrefs.h"
#include "tests/Folders.h"
#include <chrono>
#include <filesystem>
#include <thread>

namespace zarn {

// A backend that does what the test says.
class TestOrvel : public Orvel {
public:
    bool isOnline = false;
    std::string accountId = "account";
    int forcedUpdates = 0;

    bool IsOnline() const override { return isOnline; }
    bool IsLoggedIn() const override { return isOnline; }
    std::string GetAccountId() const override { return accountId; }
    std::string GetCustomerId() const override { return "customer of " + accountId; }
    std::string GetAccessToken() const override { return "token"; }
    engine::Routine UpdateAccessToken(bool force) override
    {
        forcedUpdates += force;
        co_return;
    }
};

// Everything that belongs to the player, without a screen, as it is at one start of the game.
class PlayerServices {
public:
    explicit PlayerServices(const std::string& folder, const std::string& serverAddress = {})
        : userFolder(folder)
        , device(runtime, userFolder)
    {
        runtime.GetClock().SetWallClock(clock);
        services.Offer(userFolder);
        services.Offer(device);
        services.Offer<Orvel>(orvel);
        auto& build = services.Add<BuildConfig>();
        build.playerFileKey = "key";
        build.playerFileSalt = "salt";
        build.gameServers["dev"] = serverAddress;
        services.Add<engine::WebClient>(runtime);
        requestHandler = &services.Add<ServerRequestHandler>(runtime, ServerRequestHandler::Settings{.verboseLogs = false});
        const RemoteAppConfigData shipped = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
        prefs = &services.Add<UserPrefs>(runtime, userFolder, device, build);
        services.Offer<IUserPrefs>(*prefs);
        config = &services.Add<GameConfig>(runtime, shipped);
        remoteConfig = &services.Add<RemoteAppConfig>(runtime, shipped);
        progress = &services.Add<GameProgress>(runtime);
        network = &services.Add<NetworkManager>(runtime);
        characters
            = &services.Add<CharacterDatabase>(runtime, engine::Record<Characters>::ReadFile(CONTENT_FOLDER + "/balance/characters.json"));
        inventory = &services.Add<ZarnInventory>(runtime);
        services.Add<ChapterConfig>(engine::Record<ChapterConfig>::ReadFile(CONTENT_FOLDER + "/balance/chapterConfig.json"));
        levels = &services.Add<LevelLoader>(runtime, CONTENT_FOLDER + "/LevelData");
        services.Offer<IChapterDatabase>(*levels);
        events = &services.Add<CalendarEventManager>(runtime);
        services.Add<GachaManager>(runtime, shipped);
        services.Connect();
        services.Initialise();
        m_ticking = runtime.Listen(engine::Phase::Services, [this] { services.Tick(); });
    }

    void Step() { runtime.Step(1. / 60); }
    // Frame after frame until it has happened; false when it does not within some seconds.
    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        for (int i = 0; i < 5000 && !hasHappened(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return hasHappened();
    }
    // Sends the log and waits for what follows the answer.
    bool Synchronise()
    {
        bool isDone = false;
        network->GetConnection().SendOperationQueueToServer([&] { isDone = true; });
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
    TestOrvel orvel;
    engine::Container services;
    UserPrefs* prefs = nullptr;
    GameConfig* config = nullptr;
    RemoteAppConfig* remoteConfig = nullptr;
    GameProgress* progress = nullptr;
    NetworkManager* network = nullptr;
    CharacterDatabase* characters = nullptr;
    ZarnInventory* inventory = nullptr;
    LevelLoader* levels = nullptr;
    CalendarEventManager* events = nullptr;
    ServerRequestHandler* requestHandler = nullptr;

private:
    engine::Connection m_ticking;
};

// A new folder for one test.
class PlayerFolder {
public:
    PlayerFolder() { mkdtemp(path.data()); }
    ~PlayerFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    std::string path = (std::filesystem::temp_directory_path() / "player-XXXXXX").string();
};

}
