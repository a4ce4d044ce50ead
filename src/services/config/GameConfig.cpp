/*
 * Holds the rules and prices in force and answers questions about products and unlocked power-ups.
 * It starts with the shipped sections, and once Initialize has run, each RemoteConfigsLoaded
 * signal leads to LoadConfig, which replaces the sections for which the new configuration has
 * data. The questions read the current sections at each call, so an answer may change after such a
 * signal.
 */
#include "services/config/GameConfig.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "services/BuildConfig.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"
#include <algorithm>
#include <stdexcept>

namespace zarn {

namespace {

// A section without data is passed over and the old one stays. RemoteAppConfig empties its
// sections while it loads, and an empty one taken over here would leave GetData without an object
// to return.
template <class Section> void Adopt(Section& section, const Section& loaded)
{
    if (!loaded.HasConfigData())
        return;
    engine::LogInfo("Updating " + std::string(loaded.GetConfigName()));
    section = loaded;
}

}

GameConfig::GameConfig(engine::Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_orvelGameConfig(shipped.gameConfig)
    , m_rewardConfig(shipped.rewardConfig)
    , m_playerProfileConfig(shipped.playerProfileConfig)
{
}

void GameConfig::Inject(engine::Container& services) { services.Get(m_build); }

void GameConfig::Initialize()
{
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
}

void GameConfig::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    Adopt(m_orvelGameConfig, remoteAppConfig.GetGameConfigInstance());
    Adopt(m_rewardConfig, remoteAppConfig.GetRewardConfigInstance());
    Adopt(m_playerProfileConfig, remoteAppConfig.GetPlayerProfileConfigInstance());
}

const std::string& GameConfig::GetUrl() const
{
    // Only the exact channel "amazon" selects the first page; any other channel gets the second.
    // Inject must have run, because m_build is null before.
    return m_build->orvelDistributionChannel == "amazon" ? m_build->amazonStoreURL : m_build->googlePlayStoreURL;
}

std::string GameConfig::GetAdHocPurchaseProductId(PowerUp powerUp) const
{
    const GameConfigData::ConfigData& data = GetData().data;
    // There is no default case, so a compiler can warn when a new power-up lacks one. A number
    // outside the enumeration reaches the throw below.
    switch (powerUp) {
    case PowerUp::None:
        return {};
    case PowerUp::Hammer:
        return data.productRefillPowerUpsHammer;
    case PowerUp::Rainbow:
        return data.productRefillPowerUpsRainbow;
    case PowerUp::SuperSwap:
        return data.productRefillPowerUpsSuperSwap;
    case PowerUp::ExtraMoves:
        return data.productRefillPowerUpsExtraMoves;
    case PowerUp::SuperCharge:
        return data.productRefillSuperCharge;
    }
    throw std::out_of_range("powerUp: " + std::to_string(static_cast<int>(powerUp)) + " is none");
}

const GameConfigData::InGameProduct* GameConfig::GetInGameProduct(std::string_view productId) const
{
    const auto& products = GetData().inGameProducts;
    const auto found = std::ranges::find(products, productId, &GameConfigData::InGameProduct::productId);
    // The pointer leads into the current data, so use it at once and do not keep it. Where an id
    // occurs twice, the first product is found.
    return found == products.end() ? nullptr : &*found;
}

bool GameConfig::CanUsePowerUp(PowerUp powerUp, int highestLevelReached) const
{
    const UnlockableFeature feature = PowerUpMethods::GetEquivalentUnlockableFeature(powerUp);
    // The level must have been passed, not just reached: an unlock at level 12 holds from 13 on. A
    // feature without an entry stays locked.
    return std::ranges::any_of(GetFeatureUnlocks(),
        [&](const GameConfigData::FeatureUnlock& unlock) { return unlock.unlockedFeature == feature && unlock.sagaLevel < highestLevelReached; });
}

bool GameConfig::AtLeastOnePowerUpUnlocked(PowerUpType powerUpType, int highestLevelReached) const
{
    return std::ranges::any_of(GetFeatureUnlocks(), [&](const GameConfigData::FeatureUnlock& unlock) {
        const PowerUp powerUp = PowerUpMethods::GetEquivalentPowerup(unlock.unlockedFeature);
        // Entries for features that are no power-up drop out here, as do those whose level is not
        // yet passed. One remaining entry that suits the asked type is enough.
        if (powerUp == PowerUp::None || unlock.sagaLevel >= highestLevelReached)
            return false;
        return (powerUpType == PowerUpType::PreLevel && PowerUpMethods::CanBeUsedAsPrelevelBooster(powerUp))
            || (powerUpType == PowerUpType::InLevel && PowerUpMethods::CanBeUsedAsInlevelBooster(powerUp));
    });
}

}
