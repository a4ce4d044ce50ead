#pragma once
#include "engine/core/Clock.h"
#include "engine/scene/Service.h"
#include "foundation/EngineRandom.h"
#include "meta/gacha/GachaConfig.h"
#include <map>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class FeatureUnlockConfig;
class GameProgress;
class IUserPrefs;
class RemoteAppConfig;
class ZarnInventory;
struct RemoteAppConfigData;

// Holds the rules of the piñatas that are in force, and what the player has of them: when the next free one comes, and which presents of
// a fixed order came out already.
class GachaManager : public engine::Service {
public:
    // Stored among the player's values.
    struct Data {
        engine::UtcTime freeGachaTime = {};
        // By loot table, the next set of fixed order.
        std::map<std::string, int> gachaProgress = {};
    };

    GachaManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Inject(engine::Container& services);
    void Initialize();
    void Tick();

    const GachaConfig& GetConfig() const { return m_gachaConfig; }
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);
    // The one for the player's place in the saga; none when there is none.
    std::shared_ptr<const GachaLootTable> GetLootTable(LootTableCategory category) const;
    int GetLootTableProgress(const std::string& tableName) const;
    void SaveLootTableProgress(const std::string& tableName, int progress);
    IGameRandom& GetRandomGenerator() { return m_random; }

    // The free piñata of the day.
    bool HasFreeGacha() const;
    engine::UtcTime GetFreeGachaTime() const { return m_data.freeGachaTime; }
    engine::UtcTime GetNextFreeGachaTime() const;
    // It was opened.
    void ConsumeFreeGacha();
    void CheatSetFreeGachaTimer(int seconds);

    // None when the menu has no basic piñata.
    const PinataOffer* GetBasicPinataOffer() const;
    bool HasEnoughTokensForBasicGacha() const;
    bool GetAffordableBasicGachaAvailable() const { return HasFreeGacha() || HasEnoughTokensForBasicGacha(); }

    bool GetFeatureUnlocked() const;
    // The level that opens the royal piñata is told either way; 0 when none does.
    bool GetPremiumPinataUnlocked(int& unlockLevel) const;

    // Sets the first goal of a player who has none.
    void EnsureStarPinataInitialState();
    // The player has opened a star piñata with the stars collected so far, and goes on to the next goal.
    void ClaimStarPinata();

    // The rewards whose place in a piñata is taken by others, because their characters cannot grow any more.
    GachaLootTable::RewardTypes GetRewardTypesToFilterOut(LootTableCategory category) const;
    // Turns the tokens of such characters into gems. Where they make none, the player gets the tokens.
    std::vector<GachaItem> ExchangeMaxedOutCharacterTokens(std::vector<GachaItem> basket) const;

private:
    void ReadPlayer();
    void SetFreeGachaTime(engine::UtcTime time);
    void Save();

    EngineRandom m_random;
    GachaConfig m_gachaConfig;
    IUserPrefs* m_userPrefs = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    GameProgress* m_gameProgress = nullptr;
    ZarnInventory* m_inventory = nullptr;
    Data m_data;
    // Whoever shows the free piñata has yet to hear that it is ready.
    bool m_isWaiting = false;
};
BOOST_DESCRIBE_STRUCT(GachaManager::Data, (), (freeGachaTime, gachaProgress))

}
