/*
 * Opens one piñata from the draw to the booking. WithdrawFromLootTable lets Withdraw pick a table,
 * draw, pay and tidy up the rewards, then turns them into a single claim operation for the
 * inventory. An empty list from Withdraw means that nothing was paid, and ends the matter. Inject
 * has to run first, because the service pointers start as null.
 */
#include "meta/gacha/PinataDraw.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ItemOperations.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/player/GameProgress.h"
#include <algorithm>

using namespace engine;

namespace zarn {

PinataDraw::PinataDraw(Runtime& runtime, Pinata pinata, PinataPrice price)
    : m_runtime(runtime)
    , m_pinata(std::move(pinata))
    , m_price(std::move(price))
{
}

void PinataDraw::Inject(Container& services) { services.Get(m_analytics, m_gachaManager, m_gameProgress, m_inventory); }

ZarnInventory::Gains PinataDraw::WithdrawFromLootTable(const GrowthCalls& calls)
{
    const std::vector<GachaItem> rewards = Withdraw();
    if (rewards.empty())
        return {};
    // Holds the whole of what fell out, while the claim carries only what ProcessItemsToDeposit
    // returns. With 2 lives and 50 gems there are two entries here and one in the claim.
    std::vector<BundleItem> items;
    std::ranges::transform(rewards, std::back_inserter(items), &GachaItem::ToInventoryItem);
    auto claim = std::make_unique<ClaimGachaOperation>(ProcessItemsToDeposit(rewards), m_price.isFree, m_runtime.GetClock());
    claim->desc = GetEnumeratorName(m_pinata.category);
    return m_inventory->ClaimGacha(std::move(claim), items, calls);
}

std::vector<GachaItem> PinataDraw::Withdraw()
{
    // Being free outweighs the piñata's own category when the table is chosen; the reports and the
    // claim's description still use the piñata's category.
    LootTableCategory category = m_price.isFree ? LootTableCategory::FreeDailyPinata : m_pinata.category;
    std::shared_ptr<const GachaLootTable> table = m_gachaManager->GetLootTable(category);
    if (!table && category == LootTableCategory::FreeDailyPinata) {
        LogWarning("Free daily pinata loot table not found, falling back to basic");
        // The category changes along with the table, so that the filter below also fits Basic.
        category = LootTableCategory::Basic;
        table = m_gachaManager->GetLootTable(category);
    }
    if (!table) {
        LogWarning(FormatText("Could not find loot table with category {0}", std::string(GetEnumeratorName(category))));
        return {};
    }
    // Drawn before paying, because only the result shows whether there is anything to pay for.
    const std::vector<GachaItem> basket
        = table->WithdrawItems(m_pinata.itemOrItemSetWithdrawCount, *m_gachaManager, m_gachaManager->GetRewardTypesToFilterOut(category));
    // Nobody pays for nothing.
    if (basket.empty())
        return {};
    Pay();
    for (const GachaItem& item : basket)
        LogInfo(FormatText("Withdrew {0} from {1}", item.id, table->tableName));
    // The exchange comes before the combining, so that what it turns into the same reward type is
    // added up too. The log lines above show the draw as it was before both.
    return CombineItemsByType(m_gachaManager->ExchangeMaxedOutCharacterTokens(basket));
}

void PinataDraw::Pay()
{
    // Asked first, so a free draw uses up the free turn and touches neither stars nor currency,
    // whatever the category.
    if (m_price.isFree)
        return m_gachaManager->ConsumeFreeGacha();
    if (m_pinata.category == LootTableCategory::Star) {
        // The required amount is read before the callback, which may claim the star piñata and so
        // move that state on.
        m_analytics->StarCurrencyUse(m_gameProgress->GetCurrentStarPinataState().GetRequiredAmountAfterLastClaim(), "gacha");
        return m_price.onStarPinataOpened();
    }
    const ItemType currency = CurrencyTypeExtensions::ToItemType(m_price.currency);
    auto payment = std::make_unique<InventoryWithdrawOperation>("Gacha", currency, m_price.cost);
    payment->desc = GetEnumeratorName(m_pinata.category);
    m_inventory->ApplyOperation(std::move(payment));
    m_analytics->CurrencyUse(currency, "", m_price.cost, "gacha");
}

std::vector<GachaItem> PinataDraw::CombineItemsByType(const std::vector<GachaItem>& basket)
{
    // Keeps the order in which the types first appear: 2 lives, 5 gems and 3 lives become 5 lives
    // and 5 gems. Only type and amount are carried over; an entry's id stays at its default.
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

std::vector<BundleItem> PinataDraw::ProcessItemsToDeposit(const std::vector<GachaItem>& rewards)
{
    std::vector<BundleItem> claimed;
    for (const GachaItem& reward : rewards) {
        const BundleItem item = reward.ToInventoryItem();
        const std::string amount = std::to_string(item.amount);
        const auto reportItem = [&](const std::string& kind, const std::string& what) {
            m_analytics->ItemGainFromGacha(item.amount, kind, what, m_pinata.category, m_price.isFree);
        };
        if (reward.rewardType == GachaRewardType::Lives) {
            // Only the device counts lives.
            m_inventory->AddLives(item.amount);
            reportItem("lives", amount + "_lives");
            continue;
        }
        claimed.push_back(item);
        // Unlimited lives start on the device here and also stay in the claim, unlike plain lives,
        // which skip it.
        if (reward.rewardType == GachaRewardType::UnlimitedLives) {
            m_inventory->AddUnlimitedLivesPeriod(item.amount);
            reportItem("infinite_lives", amount + "_infinite");
        } else if (item.type == ItemType::PowerUp) {
            reportItem(PowerUpMethods::GetAnalyticsActionSub1(GachaExtensionMethods::ToPowerUp(reward.rewardType)), item.id);
        } else {
            // Currencies and character tokens end here. The count is read before the claim is
            // handed to the inventory, so it does not yet contain this reward.
            m_analytics->CurrencyGainFromGacha(
                item.type, item.id, item.amount, m_inventory->GetCount(item.type, item.id), m_pinata.category, m_price.isFree);
        }
    }
    return claimed;
}

}
