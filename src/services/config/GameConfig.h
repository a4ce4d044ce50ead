/*
 * Describes the general numbers of the game as plain structs and offers them through GameConfig,
 * the service that the rest of the game asks. The data sits in sections, each of which can be
 * replaced as a whole while the game runs. Most getters here only pass through to the game
 * section, so they follow a replacement without being told. The Boost.Describe lists make the
 * fields known by name and must be kept in step with the structs.
 */
#pragma once
#include "engine/scene/Service.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/definitions/UnlockableFeature.h"
#include "meta/offers/BundleItem.h"
#include "meta/offers/RewardConfig.h"
#include "meta/profile/PlayerProfileConfig.h"
#include <optional>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

// Declared only, since this header uses these types by pointer or reference; the source file
// includes their definitions.
class RemoteAppConfig;
struct BuildConfig;
struct RemoteAppConfigData;

// How several positions of a finger become one.
enum class InputAverage { Mean, Median, Mode };
// A new value must be added to this list too, or code that goes by the description will not know
// it.
BOOST_DESCRIBE_ENUM(InputAverage, Mean, Median, Mode)

// The numbers of the game that belong to no single feature.
struct GameConfigData {
    struct SurveyConfig {
        int surveyShownAfterPlayerLevel = 10;
    };
    struct ConfigData {
        SurveyConfig surveySettings = {};
        // In gems.
        int extraTurnsCost = 0;
        // This and the next two counts are kept apart so that gems, power-ups and ads can each
        // give a different number of turns; each has a getter of its own.
        int extraTurnsTurnCount = 0;
        int extraTurnsFromPowerUpCount = 0;
        int extraTurnsWithAdsCount = 0;
        // The last level of the saga in which extra turns are free.
        int extraTurnsFreeUntilLevel = 0;
        // GetAdHocPurchaseProductId picks one of these five ids by power-up. A new power-up needs
        // a field here, its name in the description below and a case there.
        std::string productRefillPowerUpsHammer = {};
        std::string productRefillPowerUpsRainbow = {};
        std::string productRefillPowerUpsSuperSwap = {};
        std::string productRefillPowerUpsExtraMoves = {};
        std::string productRefillSuperCharge = {};
        PowerUp preLevelPowerUpFromAds = PowerUp::None;
        int instantChargePrice = 0;
        int coinsPerLevelWin = 0;
        // The first level of the saga whose first win pays coins.
        int pinataTokenLevelLimit = 0;
        // Levels below this number go straight on to the next one.
        int ftueLevelCount = 0;
    };
    struct Price {
        ItemType type = ItemType::Unknown;
        int amount = 0;
    };
    // Found by productId through GetInGameProduct, which returns the first match, so a second
    // product with the same id would never be seen.
    struct InGameProduct {
        std::string productId = {};
        Price price = {};
        std::vector<BundleItem> items = {};
        // Throws std::out_of_range when the product has no items. The reference lives no longer
        // than the product does.
        const BundleItem& GetItem() const { return items.at(0); }
    };
    struct LivesConfig {
        int initialCount = 5;
        int refillableMaxCount = 5;
        // The default of 900 seconds is a quarter of an hour.
        int refillTimeSeconds = 900;
        // In gems, for all lives.
        int refillCost = 0;
    };
    struct PopupConfig {
        int popupSuggestFacebookInterval = 0;
    };
    struct FeatureUnlock {
        // The feature is open only to players whose highest level is above this number: with 12
        // here, a player at 12 still waits and one at 13 has it.
        int sagaLevel = 0;
        UnlockableFeature unlockedFeature = UnlockableFeature::Undefined;
    };
    // What the map promises on a level's button: a feature, or something new on the board.
    struct LevelButtonUnlock {
        // This list has no say in what can be used; CanUsePowerUp reads featureUnlocks alone.
        int sagaLevel = 0;
        std::string unlockedFeature = {};
    };
    struct InputConfig {
        // The prefix belongs to the described name of this field and the next two, so renaming
        // them also changes the name by which the description knows them.
        float m_discardWindow = 0.03F;
        float m_averagingWindow = 0.09F;
        InputAverage m_averagingMethod = InputAverage::Median;
        float maxVelocity = 15;
        float velocityTimeWindow = 0.25F;
        std::string curveId = {};
    };

    ConfigData data = {};
    std::vector<InGameProduct> inGameProducts = {};
    LivesConfig lives = {};
    PopupConfig popups = {};
    std::string fbRewardBucket = {};
    bool disableFacebookButton = false;
    // When true, it counts as consent to downloads even if the player gave none; see
    // AssetBundleManager::HasDownloadConsent.
    bool downloadAssetBundles = false;
    std::vector<int> ratingPromptSagaLevels = {};
    // The order does not matter to the power-up checks, which look for any entry that fits.
    std::vector<FeatureUnlock> featureUnlocks = {};
    InputConfig inputConfig = {};
    std::vector<int> winStreakRewards = {};
    std::vector<LevelButtonUnlock> levelButtonUnlocks = {};
};
// Each struct lists its fields here by hand. A field left out still compiles, but stays invisible
// to code that goes by the description.
BOOST_DESCRIBE_STRUCT(GameConfigData::SurveyConfig, (), (surveyShownAfterPlayerLevel))
BOOST_DESCRIBE_STRUCT(GameConfigData::ConfigData, (),
    (surveySettings, extraTurnsCost, extraTurnsTurnCount, extraTurnsFromPowerUpCount, extraTurnsWithAdsCount, extraTurnsFreeUntilLevel,
        productRefillPowerUpsHammer, productRefillPowerUpsRainbow, productRefillPowerUpsSuperSwap, productRefillPowerUpsExtraMoves,
        productRefillSuperCharge, preLevelPowerUpFromAds, instantChargePrice, coinsPerLevelWin, pinataTokenLevelLimit, ftueLevelCount))
BOOST_DESCRIBE_STRUCT(GameConfigData::Price, (), (type, amount))
BOOST_DESCRIBE_STRUCT(GameConfigData::InGameProduct, (), (productId, price, items))
BOOST_DESCRIBE_STRUCT(GameConfigData::LivesConfig, (), (initialCount, refillableMaxCount, refillTimeSeconds, refillCost))
BOOST_DESCRIBE_STRUCT(GameConfigData::PopupConfig, (), (popupSuggestFacebookInterval))
BOOST_DESCRIBE_STRUCT(GameConfigData::FeatureUnlock, (), (sagaLevel, unlockedFeature))
BOOST_DESCRIBE_STRUCT(GameConfigData::LevelButtonUnlock, (), (sagaLevel, unlockedFeature))
BOOST_DESCRIBE_STRUCT(
    GameConfigData::InputConfig, (), (m_discardWindow, m_averagingWindow, m_averagingMethod, maxVelocity, velocityTimeWindow, curveId))
BOOST_DESCRIBE_STRUCT(GameConfigData, (),
    (data, inGameProducts, lives, popups, fbRewardBucket, disableFacebookButton, downloadAssetBundles, ratingPromptSagaLevels, featureUnlocks,
        inputConfig, winStreakRewards, levelButtonUnlocks))

class OrvelGameConfig : public ConfigSection<GameConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Game Config"; }
    // This is the name that appears in the log when GameConfig takes over a new section.
    std::string_view GetConfigName() const override { return "GameConfig"; }
};

// The rules and prices in force. A new configuration may replace them between two frames, so nobody keeps references to them.
class GameConfig : public engine::Service {
public:
    using Item = BundleItem;

    // Copies the shipped sections, so the getters have data before any remote configuration
    // arrives. The shipped game section must therefore not be null.
    GameConfig(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Inject(engine::Container& services);
    // From here on the service follows RemoteConfigsLoaded; before that it stays with the shipped
    // sections unless LoadConfig is called directly.
    void Initialize();
    // Takes over the sections that the new configuration has.
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

    // Dereferences the section's pointer without a test. That holds because LoadConfig never takes
    // over a section that has no data.
    const GameConfigData& GetData() const { return m_orvelGameConfig.GetData(); }
    const GameConfigData::SurveyConfig& GetSurvey() const { return GetData().data.surveySettings; }
    int GetExtraTurnsCost() const { return GetData().data.extraTurnsCost; }
    int GetExtraTurnsTurnWithGemsCount() const { return GetData().data.extraTurnsTurnCount; }
    int GetExtraTurnsTurnWithPowerUpCount() const { return GetData().data.extraTurnsFromPowerUpCount; }
    int GetExtraTurnsTurnWithAdsCount() const { return GetData().data.extraTurnsWithAdsCount; }
    int GetExtraTurnsFreeUntilLevel() const { return GetData().data.extraTurnsFreeUntilLevel; }
    const GameConfigData::LivesConfig& GetLives() const { return GetData().lives; }
    bool GetFacebookDisabled() const { return GetData().disableFacebookButton; }
    const GameConfigData::PopupConfig& GetPopups() const { return GetData().popups; }
    const std::string& GetFbRewardBucket() const { return GetData().fbRewardBucket; }
    // Feeds the check for download consent, so a new configuration can change that answer during
    // the game.
    bool GetForceDownloadAssetBundles() const { return GetData().downloadAssetBundles; }
    const GameConfigData::InputConfig& GetInputSettings() const { return GetData().inputConfig; }
    const std::vector<int>& GetWinStreakRewards() const { return GetData().winStreakRewards; }
    const std::vector<GameConfigData::LevelButtonUnlock>& GetLevelButtonUnlocks() const { return GetData().levelButtonUnlocks; }
    const std::vector<GameConfigData::FeatureUnlock>& GetFeatureUnlocks() const { return GetData().featureUnlocks; }
    const RewardConfig& GetRewardConfig() const { return m_rewardConfig; }
    const PlayerProfileConfig& GetPlayerProfileConfig() const { return m_playerProfileConfig; }

    // The page of this game in the store for which it was built.
    const std::string& GetUrl() const;
    // The product that refills this power-up; empty for None. Throws for what is no power-up.
    std::string GetAdHocPurchaseProductId(PowerUp powerUp) const;
    // Null when no product has this id, so test it before use.
    const GameConfigData::InGameProduct* GetInGameProduct(std::string_view productId) const;
    // False for a power-up whose feature has no unlock entry, however far the player has come.
    bool CanUsePowerUp(PowerUp powerUp, int highestLevelReached) const;
    bool AtLeastOnePowerUpUnlocked(PowerUpType powerUpType, int highestLevelReached) const;

private:
    // Null until Inject; GetUrl is the method that needs it.
    const BuildConfig* m_build = nullptr;
    // These are sections of its own, not references into RemoteAppConfig. When that service
    // empties its sections for a new login, the rules in force here remain until new ones are
    // announced.
    OrvelGameConfig m_orvelGameConfig;
    RewardConfig m_rewardConfig;
    PlayerProfileConfig m_playerProfileConfig;
};

}
