// How a PopupPinata draws, pays and books. All of it happens in one frame, before the player sees anything.
#include "engine/core/TextFormatter.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/gifts/PopupPinata.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/player/GameProgress.h"
#include <algorithm>

using namespace engine;

namespace zarn {

// Draws and pays in Withdraw, claims the result in the inventory, and then queues one effect for
// each gain. If nothing was drawn, it stops before any claim, effect or message to the server.
void PopupPinata::WithdrawFromLootTable()
{
    const std::vector<GachaItem> rewards = Withdraw();
    if (rewards.empty())
        return;
    std::vector<BundleItem> items;
    std::ranges::transform(rewards, std::back_inserter(items), &GachaItem::ToInventoryItem);
    // ProcessItemsToDeposit also adds lives and reports to analytics, so it must run just once for
    // each draw.
    auto claim = std::make_unique<ClaimGachaOperation>(ProcessItemsToDeposit(rewards), m_isFree, GetClock());
    claim->desc = GetEnumeratorName(m_pinata.category);
    const ZarnInventory::Gains gains = m_inventory->ClaimGacha(std::move(claim), items, GetGrowthCalls());
    // The effects are built from the gains because character tokens need the counts before and
    // after the claim, which the rewards do not hold.
    for (std::size_t i = 0; i < gains.size(); i++) {
        SceneObject* destination = GetSummeryPosition(gains.size(), i);
        if (gains[i].item.type == ItemType::CharacterTokens)
            PushCharacterTokensEffect(gains[i].item, gains[i].before, gains[i].after, destination);
        else
            PushRewardBadgeEffect(gains[i].item, destination, rewards[i].tier);
    }
    // At once, because an answer that is already on its way does not know of new unlimited lives.
    m_networkManager->GetConnection().SendOperationQueueToServer();
    // Sent last, so that listeners find the inventory already changed.
    Dispatch<GameSignals::InventorySync>();
}

// Finds the table, draws, pays and merges, in that order. An empty result means that nothing was
// paid and no free draw was used up.
std::vector<GachaItem> PopupPinata::Withdraw()
{
    LootTableCategory category = m_isFree ? LootTableCategory::FreeDailyPinata : m_pinata.category;
    std::shared_ptr<const GachaLootTable> table = m_gachaManager->GetLootTable(category);
    if (!table && category == LootTableCategory::FreeDailyPinata) {
        LogWarning("Free daily pinata loot table not found, falling back to basic");
        // The category changes along with the table, so the filter and the warning below also go
        // by Basic.
        category = LootTableCategory::Basic;
        table = m_gachaManager->GetLootTable(category);
    }
    if (!table) {
        LogWarning(FormatText("Could not find loot table with category {0}", std::string(GetEnumeratorName(category))));
        return {};
    }
    const std::vector<GachaItem> basket
        = table->WithdrawItems(m_pinata.itemOrItemSetWithdrawCount, *m_gachaManager, m_gachaManager->GetRewardTypesToFilterOut(category));
    // Nobody pays for nothing.
    if (basket.empty())
        return {};
    // Paying waits until there is something in the basket, and this holds for the free draw as
    // well.
    Pay();
    for (const GachaItem& item : basket)
        LogInfo(FormatText("Withdrew {0} from {1}", item.id, table->tableName));
    // The exchange comes first, so that what it yields is merged with items of the same type. The
    // log above uses the basket because merged items no longer carry the drawn id.
    return CombineItemsByType(m_gachaManager->ExchangeMaxedOutCharacterTokens(basket));
}

// Settles the draw in one of three ways: the free draw is used up, the star callback is run, or
// the cost is taken from the inventory. The first two return early, so no currency is withdrawn
// for them here.
void PopupPinata::Pay()
{
    // Checked before the star, so a free draw never runs the star callback.
    if (m_isFree)
        return m_gachaManager->ConsumeFreeGacha();
    if (IsStar()) {
        // The amount is read before the callback, which is foreign code and could change the star
        // state.
        m_analytics->StarCurrencyUse(m_gameProgress->GetCurrentStarPinataState().GetRequiredAmountAfterLastClaim(), "gacha");
        // Taken out of the field before it is called, so the same callback cannot run twice.
        return std::exchange(m_onStarPinataOpened, {})();
    }
    const ItemType currency = CurrencyTypeExtensions::ToItemType(m_currencyType);
    auto payment = std::make_unique<InventoryWithdrawOperation>("Gacha", currency, m_cost);
    payment->desc = GetEnumeratorName(m_pinata.category);
    m_inventory->ApplyOperation(std::move(payment));
    m_analytics->CurrencyUse(currency, "", m_cost, "gacha");
}

// Adds up the amounts of items with the same reward type and keeps the order in which the types
// first appear. Lives 2, UnlimitedLives 1, Lives 3 become Lives 5, UnlimitedLives 1. Only type and
// amount are carried over.
std::vector<GachaItem> PopupPinata::CombineItemsByType(const std::vector<GachaItem>& basket)
{
    std::vector<GachaItem> combined;
    for (const GachaItem& item : basket) {
        const auto same = std::ranges::find(combined, item.rewardType, &GachaItem::rewardType);
        if (same != combined.end()) {
            same->amount += item.amount;
            continue;
        }
        GachaItem& first = combined.emplace_back();
        first.rewardType = item.rewardType;
        first.amount = item.amount;
    }
    return combined;
}

// Returns the items that go into the claim, and on the way reports each reward to analytics and
// adds lives to the inventory.
std::vector<BundleItem> PopupPinata::ProcessItemsToDeposit(const std::vector<GachaItem>& rewards)
{
    std::vector<BundleItem> claimed;
    for (const GachaItem& reward : rewards) {
        const BundleItem item = reward.ToInventoryItem();
        const std::string amount = std::to_string(item.amount);
        const auto reportItem = [&](const std::string& kind, const std::string& what) {
            m_analytics->ItemGainFromGacha(item.amount, kind, what, m_pinata.category, m_isFree);
        };
        if (reward.rewardType == GachaRewardType::Lives) {
            // Only the device counts lives.
            m_inventory->AddLives(item.amount);
            reportItem("lives", amount + "_lives");
            // Skips the push below, so lives stay out of the claim.
            continue;
        }
        // Unlimited lives are pushed here and also added below, so they are in the claim as well
        // as on the device.
        claimed.push_back(item);
        if (reward.rewardType == GachaRewardType::UnlimitedLives) {
            m_inventory->AddUnlimitedLivesPeriod(item.amount);
            reportItem("infinite_lives", amount + "_infinite");
        } else if (item.type == ItemType::PowerUp) {
            reportItem(PowerUpMethods::GetAnalyticsActionSub1(GachaExtensionMethods::ToPowerUp(reward.rewardType)), item.id);
        } else {
            m_analytics->CurrencyGainFromGacha(
                item.type, item.id, item.amount, m_inventory->GetCount(item.type, item.id), m_pinata.category, m_isFree);
        }
    }
    return claimed;
}

// Reports the unlocked character as one item, apart from the tokens, which ProcessItemsToDeposit
// reports.
void PopupPinata::OnCharacterUnlocked(const CharacterConfig& charConfig)
{
    const std::string id = charConfig.GetCharacterID();
    LogInfo(FormatText("Character {0} automatically unlocked", id));
    m_analytics->ItemGainFromGacha(1, "card", id, m_pinata.category, m_isFree);
}

void PopupPinata::OnCharacterUpgraded(const CharacterConfig& charConfig)
{
    const std::string id = charConfig.GetCharacterID();
    const int level = m_characterDatabase->GetCharacterLevel(id);
    // The level leads the reported name: level 4 of a character "abc" is sent as "4_abc".
    LogInfo(FormatText("Character {0} automatically upgraded to level {1}", id, level));
    m_analytics->ItemGainFromGacha(1, "card_lvl_up", std::to_string(level) + "_" + id, m_pinata.category, m_isFree);
}

// Queues the same effects as WithdrawFromLootTable, but from a prepared list that brings its own
// states before and after. Nothing is drawn, paid, claimed or reported.
void PopupPinata::PrepareDebugRewards()
{
    for (std::size_t i = 0; i < m_debugRewards.size(); i++) {
        const DebugReward& reward = m_debugRewards[i];
        const BundleItem item = reward.item.ToInventoryItem();
        SceneObject* destination = GetSummeryPosition(m_debugRewards.size(), i);
        if (item.type == ItemType::CharacterTokens)
            PushCharacterTokensEffect(item, reward.stateBefore, reward.stateAfter, destination);
        else
            PushRewardBadgeEffect(item, destination, reward.item.tier);
    }
}

}
