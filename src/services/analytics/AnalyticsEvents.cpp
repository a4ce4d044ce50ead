/*
 * Turns what happens in the game into named analytics events whose parameters are text. The
 * methods gather their own parameters and pass them to Send, or to SendWithPlayerState, which adds
 * the player's state first; both give up unless CanSend agrees, and nothing is kept for later.
 * Gains and uses of currency and items run through a few shared methods, so that names and keys
 * stay alike. The tutorial funnel also keeps a state: its step lives in the tutorial manager and
 * is only ever raised here.
 */
#include "services/analytics/AnalyticsEvents.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "foundation/definitions/CurrencyType.h"
#include "foundation/definitions/PowerUp.h"
#include "meta/gacha/GachaConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/quests/QuestBase.h"
#include "meta/shop/ShopConfig.h"
#include "meta/tutorials/TutorialManager.h"
#include "services/Orvel.h"
#include "services/gameserver/ServerReplies.h"
#include <algorithm>
#include <array>
#include <boost/algorithm/string/case_conv.hpp>
#include <stdexcept>

using namespace engine;

namespace zarn {

void AnalyticsEvents::Inject(Container& services)
{
    services.Get(m_orvel, m_tutorialManager, m_inventory);
    m_parameters.Inject(services);
}

// The last condition guards the pointer that Send uses without a further check.
bool AnalyticsEvents::CanSend() const { return m_orvel->IsLoggedIn() && m_orvel->IsOnline() && m_orvel->GetAnalytics(); }

void AnalyticsEvents::Send(const std::string& eventName, const Parameters& parameters) const
{
    if (CanSend())
        m_orvel->GetAnalytics()->Log(eventName, {parameters.begin(), parameters.end()});
}

// Asks before it gathers the player's state, which would otherwise be collected for nothing. The
// parameters are a copy, because that state is added to them.
void AnalyticsEvents::SendWithPlayerState(const std::string& eventName, Parameters parameters) const
{
    if (!CanSend())
        return;
    m_parameters.AddPlayerState(parameters);
    Send(eventName, parameters);
}

AnalyticsEvents::Parameters AnalyticsEvents::GetLevelEndParameters(const LevelWinCondition& winCondition,
    const LevelInfoConfig::LevelMetaData* levelMeta, const GameGrid& gameGrid, const std::string& exitScreen) const
{
    return m_parameters.GetLevelEnd(winCondition, levelMeta, gameGrid, exitScreen);
}

void AnalyticsEvents::LevelEnd(
    const LevelWinCondition& winCondition, const LevelInfoConfig::LevelMetaData* levelMeta, const GameGrid& gameGrid, const std::string& exitScreen)
{
    if (CanSend())
        Send("level_end", GetLevelEndParameters(winCondition, levelMeta, gameGrid, exitScreen));
}

void AnalyticsEvents::LevelEndProgress(const std::vector<std::shared_ptr<BadgeState>>& leveledUpBadges)
{
    SendWithPlayerState("level_end_progress", m_parameters.GetLevelEndProgress(leveledUpBadges));
}

void AnalyticsEvents::AppStartState() { SendWithPlayerState("app_start_state", m_parameters.GetAppStart()); }

void AnalyticsEvents::QuestComplete(const QuestBase& quest)
{
    // The cast cuts off fractions, so 90.7 seconds are reported as 90. A quest completed some
    // seconds after its end time gives a negative number.
    const auto left = std::chrono::duration_cast<std::chrono::seconds>(quest.endTime - GetClock().GetUtc());
    Send("quest_complete",
        {{"quest_type", quest.questType == QuestType::DailyMaster ? "daily_master" : "daily"}, {"quest_id", quest.uniqueId},
            {"quest_time_left", std::to_string(left.count())}});
}

void AnalyticsEvents::EventComplete(const std::string& eventName, const EventRankingInfo& leaderboard)
{
    // Places from the ninth on get nothing.
    constexpr int REWARDED_PLACES = 8;
    // An index of -1 becomes a huge unsigned number, so one comparison covers both a negative
    // index and one past the end. Without a place, score and rewards are reported as 0.
    const auto own = static_cast<std::size_t>(leaderboard.myIndex);
    const bool hasPlace = own < leaderboard.players.size();
    const int score = hasPlace ? leaderboard.players[own].score : 0;
    // The index counts from 0, so the first place gives 8 - 0 = 8, the eighth 8 - 7 = 1, and later
    // ones 0.
    const int rewards = hasPlace ? std::max(REWARDED_PLACES - leaderboard.myIndex, 0) : 0;
    Send("event_complete",
        {{"event_name", eventName}, {"event_sub_name1", leaderboard.id}, {"event_id", leaderboard.groupId},
            {"rewards_reached", std::to_string(rewards)}, {"score_count", std::to_string(score)}});
}

// Steps can be skipped but not made up for: after step 8, a call with 5 does nothing. The numbers
// must therefore rise in the order in which a player meets the steps.
void AnalyticsEvents::TutorialStepStart(int stepNumber, const std::string& stepName)
{
    if (stepNumber <= m_tutorialManager->GetFunnelTutorialStep())
        return;
    // Also when nobody can be told: the funnel counts first times only.
    m_tutorialManager->SetFunnelTutorialStep(stepNumber);
    const Parameters parameters{{"tutorial_step_number", std::to_string(stepNumber)}, {"tutorial_step_name", stepName},
        {"tutorial_version", std::to_string(m_tutorialManager->GetConfig().GetData().tutorialVersion)}};
    // Listeners get the three parameters without the player's state, and get them even when
    // CanSend refuses the event.
    Dispatch<GameSignals::TutorialStepStarted>(parameters);
    SendWithPlayerState("tutorial_step_start", parameters);
}

void AnalyticsEvents::LevelStepStart(LevelStep step, int levelNumber)
{
    struct Row {
        std::string_view name;
        // In the first levels.
        std::array<int, 3> numbers;
    };
    // The value of the LevelStep picks the row, so the rows must stand in the order of that
    // enumeration. The numbers rise from level to level, 4, 5, 8, then 9, 10, 12, then 13, 14, 17;
    // otherwise TutorialStepStart would drop some. The second row at level 2 gives step 10, named
    // level_2_goal_pop_up.
    constexpr std::array ROWS{Row{"open_level_{0}", {4, 9, 13}}, Row{"level_{0}_goal_pop_up", {5, 10, 14}}, Row{"level_{0}_complete", {8, 12, 17}}};
    const Row& row = ROWS.at(static_cast<std::size_t>(step));
    if (levelNumber >= 1 && levelNumber <= static_cast<int>(row.numbers.size()))
        TutorialStepStart(row.numbers.at(static_cast<std::size_t>(levelNumber - 1)), FormatText(row.name, levelNumber));
}

void AnalyticsEvents::AudioSession(const zarn::AudioSession& session)
{
    SendWithPlayerState("audio_session",
        {{"avg_sfx_volume", std::to_string(session.avgSfxVolume)}, {"avg_music_volume", std::to_string(session.avgMusicVolume)},
            {"avg_device_media_volume", std::to_string(session.avgDeviceMediaVolume)}, {"session_time", std::to_string(session.sessionTime)},
            {"audio_measured_time", std::to_string(session.audioMeasuredTime)}, {"audio_active_time", std::to_string(session.audioActiveTime)},
            {"muted_hardware_time", std::to_string(session.mutedHardwareTime)}, {"muted_sfx_time", std::to_string(session.mutedSfxTime)},
            {"muted_music_time", std::to_string(session.mutedMusicTime)}, {"headphones_time", std::to_string(session.headphonesTime)},
            {"game_context", session.gameContext}});
}

void AnalyticsEvents::ShopOpen(const std::string& origin, const std::string& shopType)
{
    SendWithPlayerState("shop_open", {{"origin_element", origin}, {"shop_type", shopType}});
}

void AnalyticsEvents::GachaShopOpen(const std::string& origin, LootTableCategory category, bool isFree)
{
    ShopOpen(origin, GetGachaType(category, isFree));
}

void AnalyticsEvents::ItemGain(int amount, const std::string& action, const std::string& actionSub1, const std::string& actionSub2)
{
    SendWithPlayerState(
        "item_gain", {{"amount_item", std::to_string(amount)}, {"action", action}, {"action_sub1", actionSub1}, {"action_sub2", actionSub2}});
}

// The kind of gacha becomes part of the action here, as in reward_gacha_free, while
// CurrencyGainFromGacha keeps the action fixed and puts the kind into action_sub1.
void AnalyticsEvents::ItemGainFromGacha(
    int amount, const std::string& actionSub1, const std::string& actionSub2, LootTableCategory category, bool isFree)
{
    ItemGain(amount, "reward_" + GetGachaType(category, isFree), actionSub1, actionSub2);
}

// Uses item_category and item instead of the action keys of ItemGain. Level 7 with a count of 2
// gives an amount of 2 and the item player_lvl_7.
void AnalyticsEvents::ItemGainFromLevelUp(int level, int leveledLevelsCount)
{
    SendWithPlayerState("item_gain",
        {{"amount_item", std::to_string(leveledLevelsCount)}, {"item_category", "player"}, {"item", "player_lvl_" + std::to_string(level)}});
}

// The fallbacks are used for currencies only: lives and power-ups supply their own sub actions, so
// 5 lives end in 5_lives. Items of other types are passed over silently. IsAnalyticsCurrency must
// not accept a type that GetCurrency does not know, or the call throws.
void AnalyticsEvents::GainBundleItem(
    const BundleItem& bundleItem, const std::string& action, const std::string& actionSub1Fallback, const std::string& actionSub2Fallback)
{
    const auto& [type, id, amount] = bundleItem;
    // The balance is what the inventory holds at this moment, so it includes the gain only if the
    // item was added before the call.
    if (CurrencyTypeExtensions::IsAnalyticsCurrency(type))
        CurrencyGain(type, id, amount, m_inventory->GetCount(type, id), action, actionSub1Fallback, actionSub2Fallback);
    else if (type == ItemType::Lives)
        ItemGain(amount, action, LIVES, std::to_string(amount) + "_lives");
    else if (type == ItemType::PowerUp)
        ItemGain(amount, action, PowerUpMethods::GetAnalyticsActionSub1(PowerUpMethods::GetPowerUp(id)), id);
}

void AnalyticsEvents::ItemGainsFromShopProduct(const ShopProduct& shopProduct)
{
    for (const BundleItem& item : shopProduct.bundleItems)
        GainBundleItem(item, "purchase", shopProduct.name, shopProduct.productId);
}

void AnalyticsEvents::ClaimedRewardFromEventEnd(const BundleItem& reward, const std::string& eventType)
{
    // SpaceRace has a fixed name. Other types are put in lower case, so a type Race would give
    // reward_race_event, and for a currency reward_race_event_complete as action_sub1.
    const std::string action = eventType == "SpaceRace" ? "reward_eoc_event" : "reward_" + boost::algorithm::to_lower_copy(eventType) + "_event";
    GainBundleItem(reward, action, action + "_complete");
}

void AnalyticsEvents::CurrencyGain(ItemType itemType, const std::string& itemId, int amount, int balance, const std::string& action,
    const std::string& actionSub1, const std::string& actionSub2)
{
    // The name is looked up before CanSend is asked, so a type that is no currency throws even
    // when no event could be sent.
    CurrencyGain(GetCurrency(itemType, itemId), amount, balance, action, actionSub1, actionSub2);
}

void AnalyticsEvents::CurrencyGainFromGacha(
    ItemType itemType, const std::string& itemId, int amount, int balance, LootTableCategory category, bool isFree)
{
    CurrencyGain(itemType, itemId, amount, balance, "reward_gacha", "reward_" + GetGachaType(category, isFree));
}

void AnalyticsEvents::CurrencyUse(
    ItemType itemType, const std::string& itemId, int amount, const std::string& action, const std::string& actionSub1, const std::string& actionSub2)
{
    CurrencyUse(GetCurrency(itemType, itemId), amount, action, actionSub1, actionSub2);
}

void AnalyticsEvents::CurrencyGain(
    const std::string& currency, int amount, int balance, const std::string& action, const std::string& actionSub1, const std::string& actionSub2)
{
    SendWithPlayerState("currency_gain",
        {{"currency", currency}, {"amount_cur", std::to_string(amount)}, {"action", action}, {"action_sub1", actionSub1}, {"action_sub2", actionSub2},
            {"currency_balance", std::to_string(balance)}});
}

void AnalyticsEvents::CurrencyUse(
    const std::string& currency, int amount, const std::string& action, const std::string& actionSub1, const std::string& actionSub2)
{
    SendWithPlayerState("currency_use",
        {{"currency", currency}, {"amount_cur", std::to_string(amount)}, {"action", action}, {"action_sub1", actionSub1},
            {"action_sub2", actionSub2}});
}

void AnalyticsEvents::StarCurrencyGain(
    int amount, int balance, const std::string& action, const std::string& actionSub1, const std::string& actionSub2)
{
    // GetCurrency has no case for star currency, so its name goes directly to the shared method.
    CurrencyGain(STAR_CURRENCY, amount, balance, action, actionSub1, actionSub2);
}

void AnalyticsEvents::StarCurrencyUse(int amount, const std::string& action, const std::string& actionSub1, const std::string& actionSub2)
{
    CurrencyUse(STAR_CURRENCY, amount, action, actionSub1, actionSub2);
}

std::string AnalyticsEvents::GetCurrency(ItemType itemType, const std::string& itemId)
{
    switch (itemType) {
    case ItemType::SoftCurrency:
        return SOFT_CURRENCY;
    case ItemType::HardCurrency:
        return HARD_CURRENCY;
    case ItemType::CharacterTokens:
        // The id in front gives each character's tokens a currency of their own. The other
        // currencies ignore the id.
        return itemId + CHARACTER_TOKEN_CURRENCY_POSTFIX;
    case ItemType::Experience:
        return EXPERIENCE;
    default:
        throw std::invalid_argument(std::string(GetEnumeratorName(itemType)) + " is no currency");
    }
}

std::string AnalyticsEvents::GetGachaType(LootTableCategory category, bool isFree)
{
    // Comes first, so a free one is reported as gacha_free whatever its category.
    if (isFree)
        return "gacha_free";
    switch (category) {
    case LootTableCategory::Basic:
        return "gacha_basic";
    case LootTableCategory::Premium:
        return "gacha_premium";
    case LootTableCategory::Star:
        return "gacha_star";
    default:
        return "gacha";
    }
}

}
