/*
 * Changes the item counts of an inventory by deposits, withdrawals and claims. Apply makes the
 * change and its result says whether it worked and whether the server has to hear of it. TryMerge
 * joins a later operation into this one, so that one entry can stand for several; it checks
 * everything first and changes nothing when it returns false. It leaves storedText as it is, so
 * whoever merges has to empty that.
 */
#include "meta/inventory/ItemOperations.h"
#include "engine/core/RecordCode.h"
#include "foundation/TimeUtils.h"
#include "meta/inventory/InventoryBase.h"
#include "meta/inventory/ZarnInventory.h"
#include <algorithm>

template struct engine::Record<zarn::InventoryDepositOperation>;
template struct engine::Record<zarn::InventoryWithdrawOperation>;
template struct engine::Record<zarn::ClaimBundleOperation>;
template struct engine::Record<zarn::ClaimGachaOperation>;

namespace zarn {

namespace {

template <class Operation> std::string Describe(const Operation& operation)
{
    // Works for any operation with an itemType, an itemId and an amount, which deposits and
    // withdrawals share without a common base for them.
    return "Operation id=" + std::to_string(operation.id) + " action=" + operation.type + " itemType="
        + std::string(engine::GetEnumeratorName(operation.itemType)) + " itemId=" + operation.itemId + " amount=" + std::to_string(operation.amount);
}

// Together they must still be a number that can be stored.
template <class Operation> bool CanAdd(const Operation& operation, const Operation& other)
{
    // The sum is made in 64 bits, as it could overflow an int before being checked. 2000000000 and
    // 200000000 make 2200000000, which is above the largest 32-bit int of 2147483647, so the two
    // stay separate.
    return operation.itemType == other.itemType && operation.itemId == other.itemId
        && std::in_range<int>(std::int64_t(operation.amount) + other.amount);
}

// For unlimited lives the amount is a number of minutes; for everything else the answer is 0.
int CountUnlimitedLivesMinutes(ItemType type, const std::string& id, int amount) { return ZarnInventory::IsUnlimitedLives(type, id) ? amount : 0; }

}

InventoryDepositOperation::InventoryDepositOperation(std::string source, ItemType itemType, int amount, std::string itemId)
    : OperationBase("InventoryDeposit")
    , source(std::move(source))
    , itemType(itemType)
    , itemId(std::move(itemId))
    , amount(amount)
{
}

std::string InventoryDepositOperation::ToString() const { return Describe(*this); }

OperationResult InventoryDepositOperation::Apply(InventoryBase& inventory)
{
    inventory.AddCount(amount, itemType, itemId);
    // Adding 0 changes no amount, so the server need not be told. The placeholders for unreadable
    // log entries rely on this.
    return amount == 0 ? OperationResult::Ignore : OperationResult::Succeed;
}

int InventoryDepositOperation::GetUnlimitedLivesMinutes() const { return CountUnlimitedLivesMinutes(itemType, itemId, amount); }

bool InventoryDepositOperation::TryMerge(const OperationBase& other)
{
    const auto* deposit = dynamic_cast<const InventoryDepositOperation*>(&other);
    // The source has to match too, because the merged operation can name only one. Deposits of 10
    // and 5 from the same source become one of 15.
    if (!deposit || deposit->source != source || !CanAdd(*this, *deposit))
        return false;
    amount += deposit->amount;
    return true;
}

InventoryWithdrawOperation::InventoryWithdrawOperation(std::string reason, ItemType itemType, int amount, std::string itemId)
    : OperationBase("InventoryWithdraw")
    , reason(std::move(reason))
    , itemType(itemType)
    , itemId(std::move(itemId))
    , amount(amount)
{
}

std::string InventoryWithdrawOperation::ToString() const { return Describe(*this); }

OperationResult InventoryWithdrawOperation::Apply(InventoryBase& inventory)
{
    if (amount == 0)
        return OperationResult::Ignore;
    // When the inventory refuses the amount, the whole operation fails; there is no partial
    // withdrawal.
    return inventory.ConsumeCount(amount, itemType, itemId) ? OperationResult::Succeed : OperationResult::Fail;
}

bool InventoryWithdrawOperation::TryMerge(const OperationBase& other)
{
    const auto* withdrawal = dynamic_cast<const InventoryWithdrawOperation*>(&other);
    // As with deposits, one entry can carry only one reason, so different reasons are kept apart.
    if (!withdrawal || withdrawal->reason != reason || !CanAdd(*this, *withdrawal))
        return false;
    amount += withdrawal->amount;
    return true;
}

ClaimBundleOperation::ClaimBundleOperation(std::string bundleId)
    : OperationBase("ClaimBundle")
    , bundleId(std::move(bundleId))
{
}

OperationResult ClaimBundleOperation::Apply(InventoryBase& inventory)
{
    const std::unique_ptr<ItemBundle> bundle = inventory.ClaimBundle(bundleId);
    // The inventory hands over the bundle itself. Without one there is nothing to add, and the
    // claim fails.
    if (!bundle)
        return OperationResult::Fail;
    for (const BundleItem& item : bundle->items) {
        // There are three cases: other items are added by count, ordinary lives go through
        // AddLives, and unlimited lives are passed over here.
        if (item.type != ItemType::Lives)
            inventory.AddCount(item.amount, item.type, item.id);
        // The server itself tells until when lives are unlimited.
        else if (!ZarnInventory::IsUnlimitedLives(item.type, item.id))
            inventory.AddLives(item.amount);
    }
    return OperationResult::Succeed;
}

// The offset is taken when the operation is made, so a later change of time zone does not affect a
// claim that is still waiting.
ClaimGachaOperation::ClaimGachaOperation(std::vector<BundleItem> items, bool free, const engine::Clock& clock)
    : OperationBase("ClaimGachaItems")
    , items(std::move(items))
    , free(free)
    , timezone(TimeUtils::GetUtcOffsetHours(clock))
{
}

OperationResult ClaimGachaOperation::Apply(InventoryBase& inventory)
{
    for (const BundleItem& item : items)
        inventory.AddCount(item.amount, item.type, item.id);
    return OperationResult::Succeed;
}

bool ClaimGachaOperation::TryMerge(const OperationBase& other)
{
    const auto* claim = dynamic_cast<const ClaimGachaOperation*>(&other);
    // A free one comes once a day, which the server may want to check.
    if (!claim || free || claim->free || claim->desc != desc || claim->timezone != timezone)
        return false;
    for (const BundleItem& item : claim->items) {
        // An entry whose amount would overflow does not count as a match. The item is then
        // appended as a second entry of the same type and id, so an overflow does not stop the
        // merge.
        const auto same = std::ranges::find_if(items, [&](const BundleItem& own) {
            return own.type == item.type && own.id == item.id && std::in_range<int>(std::int64_t(own.amount) + item.amount);
        });
        // With 10 of one item here, a claim of 5 more and 1 of another ends as 15 and 1.
        if (same == items.end())
            items.push_back(item);
        else
            same->amount += item.amount;
    }
    return true;
}

bool ClaimGachaOperation::Gives(ItemType type, const std::string& id) const
{
    return std::ranges::any_of(items, [&](const BundleItem& item) { return item.type == type && item.id == id; });
}

int ClaimGachaOperation::GetUnlimitedLivesMinutes() const
{
    // One claim may hold several entries of unlimited lives, and their minutes add up.
    int minutes = 0;
    for (const BundleItem& item : items)
        minutes += CountUnlimitedLivesMinutes(item.type, item.id, item.amount);
    return minutes;
}

}
