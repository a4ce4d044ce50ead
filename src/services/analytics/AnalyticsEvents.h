#pragma once
#include "engine/scene/Service.h"
#include "services/IAudioSessionReport.h"
#include "services/analytics/AnalyticsParameters.h"

namespace engine {
class Container;
}

namespace zarn {

class BadgeState;
class GameGrid;
class LevelWinCondition;
class Orvel;
class QuestBase;
class TutorialManager;
class ZarnInventory;
enum class ItemType;
enum class LootTableCategory;
struct BundleItem;
struct EventRankingInfo;
struct ShopProduct;

// Tells the makers of the game what players do in it: one call for each occasion. What happens without a connection is not told later.
class AnalyticsEvents : public engine::Service, public IAudioSessionReport {
public:
    using Parameters = AnalyticsParameters::Values;

    static constexpr const char* SOFT_CURRENCY = "sc";
    static constexpr const char* HARD_CURRENCY = "hc";
    static constexpr const char* EXPERIENCE = "xp";
    static constexpr const char* LIVES = "lives";
    static constexpr const char* CHARACTER_TOKEN_CURRENCY_POSTFIX = "_token";
    static constexpr const char* STAR_CURRENCY = "stars";

    using Service::Service;
    void Inject(engine::Container& services);

    // The way in which the player leaves the level is "completed", "failed" or "pause_exit". Levels outside of the saga have no metadata.
    void LevelEnd(const LevelWinCondition& winCondition, const LevelInfoConfig::LevelMetaData* levelMeta, const GameGrid& gameGrid,
        const std::string& exitScreen);
    Parameters GetLevelEndParameters(const LevelWinCondition& winCondition, const LevelInfoConfig::LevelMetaData* levelMeta, const GameGrid& gameGrid,
        const std::string& exitScreen) const;
    // What a level has brought, also to badges that rose with it.
    void LevelEndProgress(const std::vector<std::shared_ptr<BadgeState>>& leveledUpBadges);
    void AppStartState();
    void QuestComplete(const QuestBase& quest);
    // The type is the event's template, such as "SpaceRace".
    void EventComplete(const std::string& eventName, const EventRankingInfo& leaderboard);
    // A new player has come this far. Every step is told once, and none after a later one.
    void TutorialStepStart(int stepNumber, const std::string& stepName);
    // The same for the three steps that each of the first levels has: its start dialog, its goal and its end. Later levels have none.
    enum class LevelStep { Open, Goal, End };
    void LevelStepStart(LevelStep step, int levelNumber);
    void AudioSession(const zarn::AudioSession& session) override;

    void ShopOpen(const std::string& origin, const std::string& shopType);
    void IapShopOpen(const std::string& origin) { ShopOpen(origin, "iap"); }
    void GachaShopOpen(const std::string& origin, LootTableCategory category, bool isFree);
    void SpecialOfferShopOpen(const std::string& origin, const std::string& type) { ShopOpen(origin, type); }

    void ItemGain(int amount, const std::string& action, const std::string& actionSub1, const std::string& actionSub2);
    void ItemGainFromGacha(int amount, const std::string& actionSub1, const std::string& actionSub2, LootTableCategory category, bool isFree);
    void ItemGainFromLevelUp(int level, int leveledLevelsCount);
    // Whatever it is: a currency, lives or a power-up. The fallbacks go with currencies.
    void GainBundleItem(const BundleItem& bundleItem, const std::string& action, const std::string& actionSub1Fallback = {},
        const std::string& actionSub2Fallback = {});
    void ItemGainsFromShopProduct(const ShopProduct& shopProduct);
    void ClaimedRewardFromEventEnd(const BundleItem& reward, const std::string& eventType);

    // These throw for items that are no currency. The identifier is that of the character whose tokens they are.
    void CurrencyGain(ItemType itemType, const std::string& itemId, int amount, int balance, const std::string& action,
        const std::string& actionSub1 = {}, const std::string& actionSub2 = {});
    void CurrencyGainFromGacha(ItemType itemType, const std::string& itemId, int amount, int balance, LootTableCategory category, bool isFree);
    void CurrencyUse(ItemType itemType, const std::string& itemId, int amount, const std::string& action, const std::string& actionSub1 = {},
        const std::string& actionSub2 = {});
    void CurrencyGain(const std::string& currency, int amount, int balance, const std::string& action, const std::string& actionSub1 = {},
        const std::string& actionSub2 = {});
    void CurrencyUse(
        const std::string& currency, int amount, const std::string& action, const std::string& actionSub1 = {}, const std::string& actionSub2 = {});
    void StarCurrencyGain(int amount, int balance, const std::string& action, const std::string& actionSub1 = {}, const std::string& actionSub2 = {});
    void StarCurrencyUse(int amount, const std::string& action, const std::string& actionSub1 = {}, const std::string& actionSub2 = {});

    static std::string GetCurrency(ItemType itemType, const std::string& itemId);
    static std::string GetGachaType(LootTableCategory category, bool isFree);

private:
    bool CanSend() const;
    void Send(const std::string& eventName, const Parameters& parameters) const;
    void SendWithPlayerState(const std::string& eventName, Parameters parameters) const;

    Orvel* m_orvel = nullptr;
    TutorialManager* m_tutorialManager = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    AnalyticsParameters m_parameters;
};

}
