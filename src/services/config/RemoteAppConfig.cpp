#include "services/config/RemoteAppConfig.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "foundation/JsonHelper.h"
#include "services/BuildConfig.h"
#include "services/IServiceScreens.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/backend/nimb/AppConfiguration.h"
#include "services/player/IUserPrefs.h"

using namespace engine;

namespace zarn {

namespace {

bool IsPowerUpId(const std::string& id)
{
    return std::ranges::any_of(GetEnumerators<PowerUp>(), [&](const auto& powerUp) { return PowerUpMethods::GetId(powerUp.value) == id; });
}

// Nobody can be given less than nothing, or a power-up of a later version.
bool HasImpossibleItem(const std::vector<BundleItem>& items)
{
    return std::ranges::any_of(
        items, [](const BundleItem& item) { return item.amount < 0 || (item.type == ItemType::PowerUp && !IsPowerUpId(item.id)); });
}

// What the game could not live with; empty when there is nothing.
std::string FindFault(const GameConfigData& config)
{
    constexpr int LONGEST_REFILL = 24 * 60 * 60;
    if (config.lives.refillTimeSeconds < 1 || config.lives.refillTimeSeconds > LONGEST_REFILL || config.lives.refillableMaxCount < 1)
        return "players would never get a life back";
    if (config.lives.initialCount < 0 || config.lives.refillCost < 0 || config.data.extraTurnsCost < 0 || config.data.extraTurnsTurnCount < 1
        || config.data.extraTurnsFromPowerUpCount < 0 || config.data.extraTurnsWithAdsCount < 0 || config.data.instantChargePrice < 0
        || config.data.coinsPerLevelWin < 0)
        return "a negative amount, or no turns for a price";
    if (!(config.inputConfig.maxVelocity > 0))
        return "maxVelocity is no speed";
    for (const GameConfigData::InGameProduct& product : config.inGameProducts)
        if (product.price.amount < 0 || product.items.empty() || HasImpossibleItem(product.items))
            return "the product " + product.productId + " gives nothing, or what cannot be given";
    return {};
}

std::string FindFault(const TutorialData& config)
{
    for (const LevelTutorialConfig& tutorial : config.levelTutorials)
        if (tutorial.tutorialID.empty() || (tutorial.type == LevelTutorialType::HammerTutorial && !tutorial.hintPosition))
            return "a lesson has no name, or the hammer has nothing to hit";
    return {};
}

std::string FindFault(const NicknamesData& config) { return config.nouns.empty() || config.adjectives.empty() ? "a list without words" : ""; }

std::string FindFault(const PlayerProfileData& config)
{
    if (static_cast<int>(config.levels.size()) < config.maxLevel - 1)
        return "levels are missing below the highest one";
    for (const PlayerLevelConfig& level : config.levels)
        if (level.xpRequired < 0 || HasImpossibleItem(level.rewards))
            return "a level has a negative price, or gives what cannot be given";
    return config.xpPerSagaLevelWin < 0 ? "a negative amount" : "";
}

std::string FindFault(const RewardConfigData& config)
{
    for (const RewardConfigData::RewardBucket& bucket : config.buckets)
        for (const RewardConfigData::RewardItem& item : bucket.items)
            if (item.minAmount < 0 || item.maxAmount < item.minAmount || item.weight < 0)
                return "the bucket " + bucket.name + " has a negative amount, or none at all";
    return {};
}

std::string FindFault(const GachaConfigData& config)
{
    if (config.starPinataInterval < 1)
        return "starPinataInterval is below 1";
    if (config.freeGachaRegenerateTime < 0 || config.freeGachaRegenerateTime > 24)
        return "freeGachaRegenerateTime is no hour of the day";
    if (config.tokensToGemsExchangeRate < 0)
        return "tokensToGemsExchangeRate is negative";
    for (const PinataOffer& offer : config.pinataMenuOffers)
        if (offer.cost < 0 || offer.currency == CurrencyType::Unknown)
            return "a price that cannot be paid";
    for (const GachaLootTable& table : config.lootTables) {
        for (const GachaItem* item : table.GetAllItems())
            if (item->weight < 0 || item->amount < 0 || item->rewardType == GachaRewardType::Unknown)
                return "the loot table " + table.tableName + " has a negative weight or amount, or gives nothing";
        for (const GachaItemSet& set : table.sets)
            if (set.weight < 0)
                return "the loot table " + table.tableName + " has a negative weight";
    }
    return {};
}

std::string FindFault(const ShopConfigData& config)
{
    for (const ShopProduct& product : config.products)
        if (HasImpossibleItem(product.bundleItems))
            return "the product " + product.productId + " gives what cannot be given";
    return {};
}

std::string FindFault(const OfferConfigData& config)
{
    for (const TargetedOfferInfo& offer : config.targetedOffers)
        if (offer.duration < 0 || offer.cooldown < 0)
            return "the offer " + offer.offerID + " has a negative time";
    return {};
}

bool IsPayable(const QuestRewardItem& reward)
{
    return reward.rewardCount == 0 || (reward.rewardCount > 0 && reward.rewardType != CurrencyType::Unknown);
}

std::string FindFault(const QuestData& config)
{
    if (config.questsRegenTime < 0 || config.dailyQuestXP < 0 || config.masterQuestXP < 0)
        return "a negative amount";
    if (!IsPayable({config.masterQuestRewardType, config.masterQuestRewardAmount}))
        return "the master quest has a reward that cannot be paid";
    for (const DailyQuestConfig& quest : config.questConfigs)
        if (quest.targetAmount < 1 || !std::ranges::all_of(quest.rewards, IsPayable))
            return "the quest " + quest.questId + " asks for nothing, or has a reward that cannot be paid";
    return {};
}

std::string FindFault(const BadgeConfigData& config)
{
    for (const Badge* badge : config.GetAllBadges())
        for (const BadgeLevel& level : badge->badgeLevels)
            if (level.requirement < 1 || level.xpReward < 0)
                return "the badge " + badge->iconId + " has a level that asks for nothing, or a negative reward";
    return {};
}

std::optional<RemoteAppConfigData> Parse(std::string_view json, const RemoteAppConfigData& shipped)
{
    try {
        return RemoteAppConfigData::Parse(json, *shipped.gameConfig);
    } catch (const JsonError& error) {
        LogWarning(std::string("Invalid RemoteAppConfigData : ") + error.what());
        return std::nullopt;
    }
}

template <class TData>
void ReadSection(
    const json::value& from, std::shared_ptr<const TData>& to, const JsonPlace& place, std::shared_ptr<TData> data = std::make_shared<TData>())
{
    ReadValue(from, *data, place);
    if (const std::string fault = FindFault(*data); !fault.empty())
        place.Fail(fault);
    to = std::move(data);
}

// Every section with its key in the document. Older documents use the name of the section instead.
template <class Data, class Visit> void ForEachSection(Data& data, Visit visit)
{
    visit("gameConfig", "GameConfig", data.gameConfig);
    visit("tutorialConfig", "TutorialConfig", data.tutorialConfig);
    visit("nicknames", "Nicknames", data.nicknames);
    visit("playerProfileConfig", "PlayerProfileConfig", data.playerProfileConfig);
    visit("rewardConfig", "RewardConfig", data.rewardConfig);
    visit("gachaConfig", "GachaConfig", data.gachaConfig);
    visit("shopConfig", "ShopConfig", data.shopConfig);
    visit("targetedOfferConfig", "OfferConfig", data.targetedOfferConfig);
    visit("dailyQuestConfig", "DailyQuests", data.dailyQuestConfig);
    visit("badgeConfig", "BadgeConfig", data.badgeConfig);
}

}

RemoteAppConfigData RemoteAppConfigData::Load(const std::string& folder)
{
    RemoteAppConfigData data;
    ForEachSection(data, [&](const std::string& key, const char*, auto& section) {
        const std::string file = folder + "/" + key + ".json";
        ReadSection(ReadJsonFile(file), section, JsonPlace(file));
    });
    return data;
}

RemoteAppConfigData RemoteAppConfigData::Parse(std::string_view json, const GameConfigData& shippedGameConfig)
{
    RemoteAppConfigData data;
    const JsonPlace place("the configuration", UnknownKeys::Ignored);
    const json::value document = ParseJson(json, "the configuration");
    const json::object& sections = detail::GetObject(document, place);
    ForEachSection(data, [&](std::string_view key, std::string_view oldKey, auto& section) {
        const json::value* found = sections.if_contains(key);
        found = found ? found : sections.if_contains(oldKey);
        if (!found || found->is_null())
            return;
        try {
            // A list is served as a whole. Single values that are not named stay as they came with the game.
            if constexpr (std::is_same_v<decltype(section), std::shared_ptr<const GameConfigData>&>)
                ReadSection(*found, section, place / key, std::make_shared<GameConfigData>(shippedGameConfig));
            else
                ReadSection(*found, section, place / key);
        } catch (const JsonError& error) {
            LogWarning(std::string("A section is refused: ") + error.what());
        }
    });
    return data;
}

RemoteAppConfig::RemoteAppConfig(Runtime& runtime, RemoteAppConfigData shipped)
    : Service(runtime)
    , m_shipped(std::move(shipped))
{
}

void RemoteAppConfig::Inject(Container& services)
{
    services.Get(m_userPrefs);
    m_screens = services.Find<IServiceScreens>();
    services.Get(m_folder, m_build);
}

void RemoteAppConfig::Initialize()
{
    LogInfo("Init RemoteAppConfig");
    m_configSignature = m_userPrefs->GetString(KeyLastConfigSignature);
    Listen<GameSignals::UserChanged>([this] { m_configSignature = m_userPrefs->GetString(KeyLastConfigSignature); });
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { OnOrvelLogin(orvel); });
}

std::string RemoteAppConfig::GetStatus() const
{
    const auto say = [](bool flag) { return flag ? "True\n" : "False\n"; };
    return std::string("m_fetchingConfigs: ") + say(m_fetchingConfigs) + "m_fetchingForcedVersions: " + say(m_fetchingForcedVersions)
        + "m_forcedVersion: " + say(m_forcedVersion.empty());
}

void RemoteAppConfig::OnOrvelLogin(Orvel& orvel)
{
    LogInfo(std::string("Loading remote configs, online = ") + (orvel.IsLoggedIn() ? "True" : "False"));
    m_logins++;
    if (!orvel.IsLoggedIn())
        return LoadLocalData();
    Reset();
    FetchConfigs(orvel);
    FetchForcedVersions(orvel);
}

void RemoteAppConfig::Reset()
{
    m_fetchingConfigs = true;
    m_fetchingForcedVersions = true;
    ForEachInstance([](auto& section, auto) { section.SetConfigData(nullptr); });
    m_forcedVersionsData.reset();
    m_forcedVersion.clear();
}

void RemoteAppConfig::FetchConfigs(Orvel& orvel)
{
    const auto onError = [this, login = m_logins](int status, const std::string& message) {
        if (login != m_logins)
            return;
        LogError("Failed to Fetch Orvel AppConfig err=" + std::to_string(status) + ". " + message + " defaulting to local configs");
        LoadLocalData();
    };
    Nimb::AppConfiguration* service = orvel.GetAppConfig();
    if (!service)
        return onError(0, "there is no such service");
    service->Fetch([this, login = m_logins, userId = m_userPrefs->GetCurrentUserId(), service](
                       const std::string& json) { OnFetched(login, userId, json, service->GetSignature()); },
        onError);
}

void RemoteAppConfig::OnFetched(int login, const std::string& userId, const std::string& json, const std::string& signature)
{
    const std::optional<RemoteAppConfigData> data = Parse(json, m_shipped);
    if (data)
        m_folder->Write(GetLocalConfigFile(userId), json);
    if (login != m_logins)
        return;
    if (!data)
        return LoadLocalData();
    if (userId == m_userPrefs->GetCurrentUserId()) {
        m_configSignature = signature;
        m_userPrefs->SetString(KeyLastConfigSignature, signature);
        Adopt(*data);
    }
    m_fetchingConfigs = false;
}

void RemoteAppConfig::FetchForcedVersions(Orvel& orvel)
{
    orvel.LoadAssets(
        {FORCED_VERSIONS_FILE_NAME},
        [this, login = m_logins](const Nimb::Assets::Files& files) {
            if (login != m_logins)
                return;
            const auto file = files.find(FORCED_VERSIONS_FILE_NAME);
            const std::string text = file == files.end() ? "" : ReadFile(file->second).value_or("");
            m_folder->Write(FORCED_VERSIONS_FILE_NAME, text);
            SetForcedVersionsData(text);
            m_fetchingForcedVersions = false;
        },
        [this, login = m_logins](const Nimb::Assets::Failure& failure) {
            if (login != m_logins)
                return;
            LogWarning("Failed to download ForcedVersions data: " + failure.message);
            m_fetchingForcedVersions = false;
        });
}

std::string RemoteAppConfig::GetLocalConfigFile(const std::string& userId) const
{
    // Another version may understand other things.
    std::string version = m_build->buildVersion;
    std::ranges::replace(version, '.', '_');
    return m_userPrefs->GetUserDataPath(userId) + "/appConfig_" + version + ".json";
}

std::optional<RemoteAppConfigData> RemoteAppConfig::ReadLocalConfig() const
{
    std::optional<RemoteAppConfigData> data;
    m_folder->Read(GetLocalConfigFile(m_userPrefs->GetCurrentUserId()), [&](const std::string& json) {
        data = RemoteAppConfigData::Parse(json, *m_shipped.gameConfig);
        return true;
    });
    return data;
}

void RemoteAppConfig::LoadLocalData()
{
    Reset();
    Adopt(ReadLocalConfig().value_or(m_shipped));
    m_fetchingConfigs = false;
    if (const std::optional<std::string> versions = m_folder->Read(FORCED_VERSIONS_FILE_NAME))
        SetForcedVersionsData(*versions);
    m_fetchingForcedVersions = false;
}

void RemoteAppConfig::SetFromJson(std::string_view json) { Adopt(Parse(json, m_shipped).value_or(RemoteAppConfigData())); }

void RemoteAppConfig::SetForcedVersionsData(std::string_view json)
{
    LogInfo("[RemoteAppConfig.SetForcedVersionsData]");
    try {
        m_forcedVersionsData = JsonHelper::Deserialize<ForcedVersions>(json, FORCED_VERSIONS_FILE_NAME);
    } catch (const JsonException& error) {
        LogWarning(std::string("Failed to parse forced version JSON:") + error.what());
    }
    if (!m_forcedVersionsData)
        return;
    const std::string& channel = m_build->orvelDistributionChannel;
    m_forcedVersion = m_forcedVersionsData->FindRequiredVersion(m_build->buildVersion, channel);
    if (m_forcedVersion.empty())
        return;
    LogWarning("Forced version found: " + m_forcedVersion + " for version: " + m_build->buildVersion + " and distribChannel: " + channel);
    if (m_screens)
        m_screens->Show(ForcedUpdateScreen{.storeAddress = m_forcedVersionsData->GetStoreAddress(channel)});
}

template <class Visit> void RemoteAppConfig::ForEachInstance(Visit visit)
{
    visit(m_gameConfig, &RemoteAppConfigData::gameConfig);
    visit(m_tutorialConfig, &RemoteAppConfigData::tutorialConfig);
    visit(m_nicknames, &RemoteAppConfigData::nicknames);
    visit(m_playerProfileConfig, &RemoteAppConfigData::playerProfileConfig);
    visit(m_rewardConfig, &RemoteAppConfigData::rewardConfig);
    visit(m_gachaConfig, &RemoteAppConfigData::gachaConfig);
    visit(m_shopConfig, &RemoteAppConfigData::shopConfig);
    visit(m_targetedOfferConfig, &RemoteAppConfigData::targetedOfferConfig);
    visit(m_dailyQuestConfig, &RemoteAppConfigData::dailyQuestConfig);
    visit(m_badgeConfig, &RemoteAppConfigData::badgeConfig);
}

void RemoteAppConfig::Adopt(const RemoteAppConfigData& data)
{
    ForEachInstance([&](auto& section, auto loaded) {
        if (data.*loaded)
            section.SetConfigData(data.*loaded);
    });
    Dispatch<GameSignals::RemoteConfigsLoaded>(*this);
    Dispatch<GameSignals::AllConfigsReady>();
}

}
