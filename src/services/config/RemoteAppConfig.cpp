#include "services/config/RemoteAppConfig.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/signals/GameSignals.h"
#include "services/player/IUserPrefs.h"

using namespace engine;

namespace zarn {

namespace {

const std::string KEY_LAST_CONFIG_SIGNATURE = "LastConfigSignature";

bool HasNegativeAmount(const std::vector<BundleItem>& items)
{
    return std::ranges::any_of(items, [](const BundleItem& item) { return item.amount < 0; });
}

// What the game could not live with; empty when there is nothing.
std::string FindFault(const GameConfigData& config)
{
    if (config.lives.refillTimeSeconds < 1)
        return "refillTimeSeconds is below 1";
    if (config.lives.initialCount < 0 || config.lives.refillableMaxCount < 0 || config.lives.refillCost < 0 || config.data.extraTurnsCost < 0
        || config.data.instantChargePrice < 0 || config.data.coinsPerLevelWin < 0)
        return "a negative amount";
    for (const GameConfigData::InGameProduct& product : config.inGameProducts)
        if (product.price.amount < 0 || product.items.empty() || HasNegativeAmount(product.items))
            return "the product " + product.productId + " gives nothing, or a negative amount";
    return {};
}

std::string FindFault(const TutorialConfigData&) { return {}; }

std::string FindFault(const NicknamesData& config) { return config.nouns.empty() || config.adjectives.empty() ? "a list without words" : ""; }

std::string FindFault(const PlayerProfileData& config)
{
    if (static_cast<int>(config.levels.size()) < config.maxLevel - 1)
        return "levels are missing below the highest one";
    for (const PlayerLevelConfig& level : config.levels)
        if (level.xpRequired < 0 || HasNegativeAmount(level.rewards))
            return "a negative amount";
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
    if (config.tokensToGemsExchangeRate < 0)
        return "tokensToGemsExchangeRate is negative";
    for (const PinataOffer& offer : config.pinataMenuOffers)
        if (offer.cost < 0)
            return "a negative price";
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
        if (HasNegativeAmount(product.bundleItems))
            return "the product " + product.productId + " has a negative amount";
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

template <class TData> void ReadSection(const json::value& from, std::shared_ptr<const TData>& to, const JsonPlace& place)
{
    auto data = std::make_shared<TData>();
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

RemoteAppConfigData RemoteAppConfigData::Parse(std::string_view json)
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
            ReadSection(*found, section, place / key);
        } catch (const JsonError& error) {
            LogWarning(std::string("A section is refused: ") + error.what());
        }
    });
    return data;
}

RemoteAppConfig::RemoteAppConfig(Runtime& runtime, RemoteAppConfigData shipped)
    : m_runtime(runtime)
    , m_shipped(std::move(shipped))
{
}

void RemoteAppConfig::Inject(Container& services) { m_userPrefs = &services.Get<IUserPrefs>(); }

void RemoteAppConfig::Initialise()
{
    LogInfo("Init RemoteAppConfig");
    m_configSignature = m_userPrefs->GetString(KEY_LAST_CONFIG_SIGNATURE);
    m_userChanged = m_runtime.GetSignals().Get<GameSignals::UserChanged>().Listen(
        [this] { m_configSignature = m_userPrefs->GetString(KEY_LAST_CONFIG_SIGNATURE); });
    m_login = m_runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Listen([this] { LoadLocalData(); });
}

void RemoteAppConfig::LoadLocalData() { Adopt(m_shipped); }

void RemoteAppConfig::SetFromJson(std::string_view json)
{
    RemoteAppConfigData data;
    try {
        data = RemoteAppConfigData::Parse(json);
    } catch (const JsonError& error) {
        LogWarning(std::string("Invalid RemoteAppConfigData : ") + error.what());
    }
    Adopt(data);
}

void RemoteAppConfig::Adopt(const RemoteAppConfigData& data)
{
    const auto adopt = [](auto& section, const auto& loaded) {
        if (loaded)
            section.SetConfigData(loaded);
    };
    adopt(m_gameConfig, data.gameConfig);
    adopt(m_tutorialConfig, data.tutorialConfig);
    adopt(m_nicknames, data.nicknames);
    adopt(m_playerProfileConfig, data.playerProfileConfig);
    adopt(m_rewardConfig, data.rewardConfig);
    adopt(m_gachaConfig, data.gachaConfig);
    adopt(m_shopConfig, data.shopConfig);
    adopt(m_targetedOfferConfig, data.targetedOfferConfig);
    adopt(m_dailyQuestConfig, data.dailyQuestConfig);
    adopt(m_badgeConfig, data.badgeConfig);
    m_runtime.GetSignals().Get<GameSignals::RemoteConfigsLoaded>().Dispatch(*this);
    m_runtime.GetSignals().Get<GameSignals::AllConfigsReady>().Dispatch();
}

}
