/*
 * Turns JSON into configuration sections and refuses the ones that the game could not live with.
 * Load reads the shipped sections from a folder, one file each, while Parse reads one served
 * document; both go through ForEachSection, which pairs the keys with the members. ReadSection
 * then fills a new object, runs the FindFault overload for its type, and hands the object over
 * only if that finds nothing. An error ends Load, but costs Parse only the section in which it
 * occurs, which stays null.
 */
#include "services/config/RemoteAppConfigData.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"
#include "meta/events/WinStreakEventState.h"

using namespace engine;

namespace zarn {

namespace {

bool IsPowerUpId(const std::string& id)
{
    // The known ids come from the enumeration itself, so a new PowerUp is accepted here without a
    // second list to maintain.
    return std::ranges::any_of(GetEnumerators<PowerUp>(), [&](const auto& powerUp) { return PowerUpMethods::GetId(powerUp.value) == id; });
}

// Nobody can be given less than nothing, or a power-up of a later version.
bool HasImpossibleItem(const std::vector<BundleItem>& items)
{
    // An amount of 0 passes. The id is compared only for power-ups; for other types it is not
    // looked at.
    return std::ranges::any_of(
        items, [](const BundleItem& item) { return item.amount < 0 || (item.type == ItemType::PowerUp && !IsPowerUpId(item.id)); });
}

// What the game could not live with; empty when there is nothing.
std::string FindFault(const GameConfigData& config)
{
    // In seconds, so a refill may take from 1 to 86400: 1800 passes, while 0 and 90000 are
    // refused.
    constexpr int LONGEST_REFILL = 24 * 60 * 60;
    if (config.lives.refillTimeSeconds < 1 || config.lives.refillTimeSeconds > LONGEST_REFILL || config.lives.refillableMaxCount < 1)
        return "players would never get a life back";
    // Prices and gifts may be 0, but extraTurnsTurnCount must be at least 1, since the player
    // would otherwise pay for no turns.
    if (config.lives.initialCount < 0 || config.lives.refillCost < 0 || config.data.extraTurnsCost < 0 || config.data.extraTurnsTurnCount < 1
        || config.data.extraTurnsFromPowerUpCount < 0 || config.data.extraTurnsWithAdsCount < 0 || config.data.instantChargePrice < 0
        || config.data.coinsPerLevelWin < 0)
        return "a negative amount, or no turns for a price";
    // Written as a negation so that NaN is refused too; a test for maxVelocity <= 0 would let it
    // pass.
    if (!(config.inputConfig.maxVelocity > 0))
        return "maxVelocity is no speed";
    // There may be more rewards than tiers, but not fewer.
    if (static_cast<int>(config.winStreakRewards.size()) < WinStreakEventState::MAX_WINSTREAK_TIER)
        return "a tier of the win streak without a reward";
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
    // A maxLevel of 50 needs at least 49 entries: 48 are refused, and more than 49 do no harm.
    if (static_cast<int>(config.levels.size()) < config.maxLevel - 1)
        return "levels are missing below the highest one";
    for (const PlayerLevelConfig& level : config.levels)
        if (level.xpRequired < 0 || HasImpossibleItem(level.rewards))
            return "a level has a negative price, or gives what cannot be given";
    return config.xpPerSagaLevelWin < 0 ? "a negative amount" : "";
}

std::string FindFault(const RewardConfigData& config)
{
    // The lowest and the highest amount may be equal: 5 to 5 passes, 5 to 3 does not. A weight of
    // 0 is allowed, and so is an empty bucket.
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
    // Both ends are allowed, 0 as well as 24.
    if (config.freeGachaRegenerateTime < 0 || config.freeGachaRegenerateTime > 24)
        return "freeGachaRegenerateTime is no hour of the day";
    if (config.tokensToGemsExchangeRate < 0)
        return "tokensToGemsExchangeRate is negative";
    // An offer that costs 0 must still name a known currency.
    for (const PinataOffer& offer : config.pinataMenuOffers)
        if (offer.cost < 0 || offer.currency == CurrencyType::Unknown)
            return "a price that cannot be paid";
    for (const GachaLootTable& table : config.lootTables) {
        // Sets have weights of their own beside those of the items, so they get a second loop.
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
    // A count of 0 passes whatever the currency, so a quest without a reward needs none. Three of
    // an Unknown currency are refused, and so is a negative count.
    return reward.rewardCount == 0 || (reward.rewardCount > 0 && reward.rewardType != CurrencyType::Unknown);
}

std::string FindFault(const QuestData& config)
{
    if (config.questsRegenTime < 0 || config.dailyQuestXP < 0 || config.masterQuestXP < 0)
        return "a negative amount";
    // The master quest keeps its type and amount in two plain fields; they are put together here
    // so that the same rule holds for both kinds of quest.
    if (!IsPayable({config.masterQuestRewardType, config.masterQuestRewardAmount}))
        return "the master quest has a reward that cannot be paid";
    // A quest with an empty list of rewards passes, because all_of is true for no elements.
    for (const DailyQuestConfig& quest : config.questConfigs)
        if (quest.targetAmount < 1 || !std::ranges::all_of(quest.rewards, IsPayable))
            return "the quest " + quest.questId + " asks for nothing, or has a reward that cannot be paid";
    return {};
}

std::string FindFault(const BadgeConfigData& config)
{
    // A requirement of 0 would be met before the player did anything, so 1 is the least.
    for (const Badge* badge : config.GetAllBadges())
        for (const BadgeLevel& level : badge->badgeLevels)
            if (level.requirement < 1 || level.xpReward < 0)
                return "the badge " + badge->iconId + " has a level that asks for nothing, or a negative reward";
    return {};
}

// The last parameter is what the values are read onto: a default object, unless the caller brings
// one whose values should show through where the JSON is silent.
template <class TData>
void ReadSection(
    const json::value& from, std::shared_ptr<const TData>& to, const JsonPlace& place, std::shared_ptr<TData> data = std::make_shared<TData>())
{
    ReadValue(from, *data, place);
    if (const std::string fault = FindFault(*data); !fault.empty())
        place.Fail(fault);
    // Comes last on purpose: when reading or checking throws, the target keeps what it had. From
    // here on the data is shared as const.
    to = std::move(data);
}

// Every section with its key in the document. Older documents use the name of the section instead.
template <class Data, class Visit> void ForEachSection(Data& data, Visit visit)
{
    // The first name is also the file name that Load uses, so renaming it means renaming the
    // shipped file. The second cannot be derived from the first, as DailyQuests for
    // dailyQuestConfig shows. A new section must be added here, or neither Load nor Parse will
    // fill it.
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
    // Nothing is caught here, so a bad file ends the whole load. The older names play no part, as
    // these files come with the game.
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
    // Stands outside the try below, so text that cannot be parsed throws to the caller instead of
    // giving a document without sections.
    const json::value document = ParseJson(json, "the configuration");
    const json::object& sections = detail::GetObject(document, place);
    ForEachSection(data, [&](std::string_view key, std::string_view oldKey, auto& section) {
        // The current key wins when both are there. If it is there but null, the section counts as
        // missing and the older key is not tried.
        const json::value* found = sections.if_contains(key);
        found = found ? found : sections.if_contains(oldKey);
        if (!found || found->is_null())
            return;
        // Caught for each section, so a bad shop does not cost the player good quests. The game
        // configuration starts from a copy of the shipped one, which stays unchanged. The
        // reference in the compared type is needed, since decltype of this parameter includes it.
        try {
            // A list is served as a whole. Single values that are not named stay as they came with the game.
            if constexpr (std::is_same_v<decltype(section), std::shared_ptr<const GameConfigData>&>)
                ReadSection(*found, section, place / key, std::make_shared<GameConfigData>(shippedGameConfig));
            else
                ReadSection(*found, section, place / key);
        } catch (const JsonError& error) {
            // Only JsonError is handled here; other exceptions leave Parse. The refused section is
            // still null, which readers must take as none.
            LogWarning(std::string("A section is refused: ") + error.what());
        }
    });
    return data;
}

}
