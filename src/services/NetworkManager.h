#pragma once
#include "engine/scene/Service.h"
#include "services/gameserver/GameServerConnection.h"
#include <optional>

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class CharacterDatabase;
class FeatureUnlockConfig;
class GachaManager;
class GameConfig;
class IChapterDatabase;
class TargetedOfferManager;

// Owns the connection to the game server, and tells whether there is one. After each login at the backend it waits for the rules and the
// levels, and then begins what needs both.
class NetworkManager : public engine::Service {
public:
    // What has arrived since the last login.
    enum InitSteps { None = 0, ConfigsLoaded = 1, LevelPacksLoaded = 2, ChaptersSynced = 4, Initialized = 3, Online = 7 };

    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    GameServerConnection& GetConnection() { return *m_connection; }
    ServerRequestHandler& GetRequestHandler() { return *m_requestHandler; }
    bool IsOnline() const;
    bool IsLoggedInAndOnline() const { return IsOnline() && m_connection->IsLoggedIn(); }
    // Another account continues with what is on this device: what was not sent yet goes to it.
    void NewUserReLogin();
    void MarkStep(InitSteps step);

private:
    void OnInitialized();
    void OnOnline();
    // Whoever has won levels before there was any experience gets it once.
    void DepositGainedXpToOldPlayerIfNeeded();

    ServerRequestHandler* m_requestHandler = nullptr;
    ZarnInventory* m_inventory = nullptr;
    GameProgress* m_gameProgress = nullptr;
    GameConfig* m_gameConfig = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    GachaManager* m_gachaManager = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    const IChapterDatabase* m_chapters = nullptr;
    TargetedOfferManager* m_offers = nullptr;
    AnalyticsEvents* m_analyticsEvents = nullptr;

    int m_initSteps = None;
    std::optional<GameServerConnection> m_connection;
};

}
