#pragma once
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/CurrencyType.h"
#include "meta/characters/CharacterState.h"
#include "meta/inventory/InventoryBase.h"
#include <optional>

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class BadgeManager;
class ClaimGachaOperation;
class CalendarEventManager;
class CharacterDatabase;
class GachaManager;
class GameConfig;
class GameProgress;
class NetworkManager;
class RemoteAppConfig;
struct PlayerProfile;

// The game's one inventory: coins, gems, lives with their clock, characters with their tokens, power-ups and experience.
class ZarnInventory : public InventoryBase {
public:
    // Rewards of lives with this identifier count in minutes.
    static constexpr const char* UNLIMITED_LIVES_ITEM_ID = "unlimited";
    static bool IsUnlimitedLives(ItemType type, std::string_view id) { return type == ItemType::Lives && id == UNLIMITED_LIVES_ITEM_ID; }
    static constexpr const char* OPERATION_SOURCE_LEVEL_COMPLETE = "LevelComplete";

    using InventoryBase::InventoryBase;
    void Inject(engine::Container& services);
    void Initialize();

    GameProgress& GetGameProgress() const { return *m_gameProgress; }
    BadgeManager& GetBadgeManager() const { return *m_badgeManager; }
    CalendarEventManager& GetCalendarEvents() const { return *m_calendarEvents; }
    PlayerProfile& GetPlayerProfile() const;
    LivesInventoryItem& GetLivesItem() const { return *m_lives; }

    // Counts the lives that have come back since.
    int GetLivesCount();
    int GetMaxLivesCount() const;
    // Negative once the next life is due.
    std::chrono::milliseconds GetTimeTillLiveRefill() const;
    void SetTimeTillLiveRefill(int seconds);
    void AddLives(int count) override;
    // Fills up the lives and says how many came.
    int RefillLives();
    void ConsumeLives(int count);
    // Takes a life, and returns how things stood before.
    LivesInventoryItem ReduceLive();
    // As if no life had been taken since. What has come in the meantime stays.
    void RestoreLivesState(const LivesInventoryItem& saved);
    bool CanPlayLevel() { return IsUnlimitedLivesActive() || GetLivesCount() > 0; }
    bool IsUnlimitedLivesActive() const { return GetUnlimitedLivesTime() > std::chrono::milliseconds(0); }
    void AddUnlimitedLivesPeriod(int minutes);
    void SetUnlimitedLivesEndTime(engine::UtcTime end);
    // Until when they are unlimited as far as the server knows. What it has yet to hear of comes on top.
    void SyncUnlimitedLives(engine::UtcTime serverEnd);
    void ExpireUnlimitedLives();
    std::chrono::milliseconds GetUnlimitedLivesTime() const;

    int GetSoftCurrency() const { return GetCount(ItemType::SoftCurrency); }
    int GetHardCurrency() const { return GetCount(ItemType::HardCurrency); }
    // Throws for anything but coins and gems.
    int GetCurrency(CurrencyType currency) const;
    bool HasEnoughCurrency(CurrencyType currency, int requiredAmount) const { return GetCurrency(currency) >= requiredAmount; }
    int GetBoostersAmount(std::string_view boosterId) const { return GetCount(ItemType::PowerUp, boosterId); }

    CharacterInventoryItem* GetCharacterItem(std::string_view characterId) const;
    std::vector<CharacterInventoryItem*> GetAllCharacterItems() const;
    int GetUnlockedCharactersCount() const { return static_cast<int>(GetAllCharacterItems().size()); }
    std::vector<std::string> GetUnlockedCharacterIds() const;
    int GetCharacterTokensCount(std::string_view characterId) const { return GetCount(ItemType::CharacterTokens, characterId); }
    bool HasEnoughCharacterTokens(std::string_view characterId, int requiredAmount) const;
    // Whether the player ever had any.
    bool HasCountDefined(ItemType itemType, std::string_view itemId = {}) const;
    // Those that cannot grow any more.
    std::vector<CharacterType> GetMaxedOutCharacters() const;
    void SetProfileFlag(std::int64_t flag);

    void OnLevelCompleteAddCoins(int coins);
    // The coins from won levels since the last call.
    int ConsumeGainedCoins();
    void AddExperience(int xp, const std::string& source);
    int GetGainedExperienceToVisualize() const { return m_gainedExperienceToVisualize; }
    void ProcessPlayerXPGainVisualization() { m_gainedExperienceToVisualize = 0; }

    // Something that the player has got, and what new tokens have made of their character.
    struct Gain {
        BundleItem item = {};
        CharacterState before = {};
        CharacterState after = {};
    };
    using Gains = std::vector<Gain>;
    // Whatever may hold a character's tokens comes through one of these: the character grows in the same frame.
    //
    // Unlimited lives begin at once.
    Gains Grant(const std::vector<BundleItem>& items, const std::string& source, std::int64_t parentOpId = OperationBase::NO_PARENT_ID,
        const GrowthCalls& calls = {});
    // Nothing for a bundle that is not there. The server itself counts unlimited lives in it.
    Gains Claim(const std::string& bundleId);
    Gains ClaimGacha(std::unique_ptr<ClaimGachaOperation> claim, const std::vector<BundleItem>& items, const GrowthCalls& calls);

    // The lives and the currencies begin anew.
    void ClearEverything() override;

    int GetAmountOfAvailableLevelUps() const;
    void LevelUpAndDepositRewards();
    // Only the next level, if the experience reaches so far.
    std::optional<Gains> LevelUp(const GrowthCalls& calls = {});
    // The player gets gems for tokens of characters that cannot grow any more.
    std::vector<BundleItem> GetRewardsWithMaxedOutCharactersExchanged(const std::vector<BundleItem>& rewards) const;

private:
    void OnInventoryDeserialized() override;
    std::int64_t OnOperationApplied(std::unique_ptr<OperationBase> operation) override;
    void SaveIfNeeded();
    Gains BeginGains(const std::vector<BundleItem>& items) const;
    void Grow(Gain& gain, std::int64_t parentOpId, const GrowthCalls& calls);
    void EnsureBasicItems();
    void UpdateLivesCount();
    // How far the clock is behind the one by which unlimited lives were given.
    std::chrono::milliseconds GetClockSetBack() const;
    void FollowClock();
    engine::UtcTime GetNow() const;

    IUserPrefs* m_userPrefs = nullptr;
    GameConfig* m_gameConfig = nullptr;
    GameProgress* m_gameProgress = nullptr;
    RemoteAppConfig* m_remoteAppConfig = nullptr;
    NetworkManager* m_networkManager = nullptr;
    GachaManager* m_gachaManager = nullptr;
    AnalyticsEvents* m_analyticsEvents = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    BadgeManager* m_badgeManager = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    // Stands among the items.
    LivesInventoryItem* m_lives = nullptr;
    int m_gainedCoins = 0;
    int m_gainedExperienceToVisualize = 0;
    engine::Connection m_saving;
};

}
