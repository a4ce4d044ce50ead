/*
 * Keeps the player's items together with a numbered log of operations, and brings both in line
 * with what the server sends. ApplyOperation numbers an operation, lets it change the items and
 * passes a success to OnOperationApplied, which merges it into the log or appends it.
 * UpdateFromData takes over the server's items, drops the confirmed entries and replays the rest.
 * m_lastOpId is the last number given, and m_lastSentOpId the border up to which entries are
 * closed to merging. Unclaimed bundles live beside this in memory only; Save does not write them.
 */
#include "meta/inventory/InventoryBase.h"
#include "engine/core/Runtime.h"
#include "foundation/TimeUtils.h"
#include "meta/inventory/InventorySerializer.h"
#include "services/player/IUserPrefs.h"
#include <algorithm>
#include <limits>
#include <stdexcept>

using namespace engine;

namespace zarn {

namespace {

// Stored inventories are found under these names. After a renaming, Load would find no list and
// read it as empty.
const std::string KEY_INVENTORY = "Inventory";
const std::string KEY_INVENTORY_HISTORY = "InventoryHistory";
const std::string KEY_INVENTORY_VERSION = "InventoryVersion";
const std::string KEY_LAST_OPERATION = "InventoryLastOperation";
const std::string KEY_LAST_SENT_OPERATION = "InventoryLastSentOperation";

// A damaged list reads as empty, and leaves the other one alone.
template <class List> List ReadList(const IUserPrefs& prefs, const std::string& key, List (*deserialize)(std::string_view))
{
    try {
        return deserialize(prefs.GetString(key, "[]"));
    } catch (const JsonError& error) {
        LogError(error.what());
        return {};
    }
}

}

void InventoryBase::Load(IUserPrefs& prefs)
{
    m_items.clear();
    m_opHistory.clear();
    m_unclaimedBundles.clear();
    // Whatever becomes of the rest, no number is given twice.
    m_lastOpId = prefs.GetLong(KEY_LAST_OPERATION);
    const int version = prefs.GetInt(KEY_INVENTORY_VERSION);
    // A stored 2 is still read, then stamped as 1 and saved again below, because it differs.
    // Anything under 1 starts empty, and the save below overwrites the old lists.
    m_needToSave = version != InventoryVersion;
    // Whoever goes back from a later version of the game keeps all that this one understands.
    if (version >= InventoryVersion) {
        LogInfo("Loading inventory saved on device");
        m_opHistory = ReadList(prefs, KEY_INVENTORY_HISTORY, InventorySerializer::DeserializeOperations);
        m_items = ReadList(prefs, KEY_INVENTORY, InventorySerializer::DeserializeItems);
        // The log may be ahead of the stored number: with 7 stored and 9 as the last entry, the
        // next operation becomes 10.
        if (!m_opHistory.empty())
            m_lastOpId = std::max(m_lastOpId, m_opHistory.back()->id);
    } else {
        LogInfo("New inventory");
    }
    prefs.SetInt(KEY_INVENTORY_VERSION, InventoryVersion);
    // Has to follow the final m_lastOpId. If nothing is stored, the loaded entries count as sent,
    // and nothing is merged into them.
    m_lastSentOpId = prefs.GetLong(KEY_LAST_SENT_OPERATION, m_lastOpId);
    // Runs before the check below, so that a subclass which calls SetNeedToSave here gets its
    // changes written at once.
    OnInventoryDeserialized();
    LogDebug(ToString());
    if (m_needToSave)
        Save(prefs);
}

void InventoryBase::Save(IUserPrefs& prefs)
{
    prefs.SetString(KEY_INVENTORY, InventorySerializer::SerializeItems(m_items));
    prefs.SetString(KEY_INVENTORY_HISTORY, InventorySerializer::SerializeOperations(m_opHistory));
    prefs.SetLong(KEY_LAST_OPERATION, m_lastOpId);
    prefs.SetLong(KEY_LAST_SENT_OPERATION, m_lastSentOpId);
    m_needToSave = false;
    LogDebug("Inventory saved");
}

std::int64_t InventoryBase::ApplyOperation(std::unique_ptr<OperationBase> operation, std::int64_t parentOpId)
{
    // Only a proposal: m_lastOpId moves on when the operation gets an entry of its own. After 7,
    // an operation tries 8; if it fails or is merged into 6, the next one tries 8 again.
    operation->id = m_lastOpId + 1;
    operation->time = TimeUtils::SecondsSinceEpoch(GetClock()) * 1000;
    if (parentOpId != OperationBase::NO_PARENT_ID)
        operation->parentId = parentOpId;
    LogDebug("Applying " + operation->ToString());
    // The items change before anything is logged, so a failed operation leaves no entry to replay.
    const OperationResult result = operation->Apply(*this);
    if (result == OperationResult::Succeed)
        return OnOperationApplied(std::move(operation));
    if (result != OperationResult::Ignore)
        LogWarning("Operation failed: " + operation->type);
    // This number stands for no log entry, as the operation did not succeed.
    return operation->id;
}

std::int64_t InventoryBase::OnOperationApplied(std::unique_ptr<OperationBase> operation)
{
    const std::int64_t id = operation->id;
    const OperationBase* logged = Merge(*operation);
    if (!logged) {
        logged = m_opHistory.emplace_back(std::move(operation)).get();
        m_lastOpId = id;
    }
    m_needToSave = true;
    // Copied before the signal, since a listener may change the log and leave the pointer
    // dangling. The signal carries the operation's own number and the caller gets the entry's:
    // after a merge of 8 into 6, these are 8 and 6.
    const std::int64_t loggedId = logged->id;
    OperationApplied.Dispatch(id);
    return loggedId;
}

// The log stays short, however long nobody hears of it: an older operation takes in an alike one, if all that lies between them could just as
// well have come later.
const OperationBase* InventoryBase::Merge(const OperationBase& operation)
{
    // Unlimited lives count from the moment when they were won.
    if (operation.GetUnlimitedLivesMinutes() > 0)
        return nullptr;
    // Goes from the newest entry backwards and stops at the first that was sent.
    for (auto earlier = m_opHistory.rbegin(); earlier != m_opHistory.rend() && (*earlier)->id > m_lastSentOpId; ++earlier) {
        // The entry has changed, so its stored text is dropped, as DiscardOperations does after
        // renumbering.
        if ((*earlier)->TryMerge(operation)) {
            (*earlier)->storedText.clear();
            return earlier->get();
        }
        // Merging into an older entry moves this operation ahead of those after it. With 5 and 6
        // logged, 5 is tried only if the operation may come before 6.
        if (!operation.CanComeBefore(**earlier))
            break;
    }
    return nullptr;
}

void InventoryBase::MarkOperationsSent()
{
    // With 9 as the last number, entries up to 9 are closed and only those from 10 on can take
    // something in.
    m_lastSentOpId = m_lastOpId;
    // Also after a restart, the server may know them.
    m_needToSave = true;
}

InventoryItemBase& InventoryBase::AddItem(std::unique_ptr<InventoryItemBase> item)
{
    m_items.push_back(std::move(item));
    m_needToSave = true;
    // The item lives on the heap, so the reference outlasts later growth of the list. Duplicates
    // are not looked for; that is up to the caller.
    return *m_items.back();
}

ConsumableInventoryItem& InventoryBase::EnsureConsumableItem(ItemType itemType, const std::string& itemId)
{
    if (auto* item = GetItem<ConsumableInventoryItem>(m_items, itemType, itemId))
        return *item;
    // The cast holds because AddItem returns the very object that was made here.
    return static_cast<ConsumableInventoryItem&>(AddItem(std::make_unique<ConsumableInventoryItem>(itemType, itemId, 0)));
}

void InventoryBase::AddCount(InventoryItemBase& item, int countToAdd)
{
    if (countToAdd < 0)
        throw std::invalid_argument("countToAdd can't be negative");
    // Stops at the largest int instead of overflowing: at 2147483640 there is room for 7, so
    // adding 10 gives 2147483647. The inner max keeps the subtraction itself from overflowing when
    // the count is negative.
    item.count = countToAdd > std::numeric_limits<int>::max() - std::max(item.count, 0) ? std::numeric_limits<int>::max() : item.count + countToAdd;
    LogDebug("New count (+" + std::to_string(countToAdd) + "): " + item.ToString());
    m_needToSave = true;
}

bool InventoryBase::ConsumeItem(InventoryItemBase* item, int countToConsume)
{
    const auto refuse = [](const std::string& why) {
        LogError(why);
        return false;
    };
    if (countToConsume < 0)
        return refuse("countToConsume can't be negative");
    if (!item)
        return refuse("Item to consume is null");
    auto* consumable = dynamic_cast<IConsumableInventoryItem*>(item);
    if (!consumable)
        return refuse(item->ToString() + " is not consumable");
    // Too small a stock is an ordinary answer and is not logged as an error, unlike the misuses
    // above.
    if (!consumable->Consume(countToConsume))
        return false;
    LogDebug("New count (-" + std::to_string(countToConsume) + "): " + item->ToString());
    m_needToSave = true;
    return true;
}

bool InventoryBase::ConsumeCount(int countToConsume, ItemType itemType, std::string_view itemId)
{
    // A missing item arrives as null and is refused with an error, even when 0 is asked for.
    return ConsumeItem(GetItem<ConsumableInventoryItem>(m_items, itemType, itemId), countToConsume);
}

int InventoryBase::GetCount(ItemType itemType, std::string_view itemId) const
{
    const auto* item = GetItem<ConsumableInventoryItem>(m_items, itemType, itemId);
    return item ? item->count : 0;
}

void InventoryBase::ClearHistory(std::int64_t lastOpId)
{
    const auto isKnown = [&](const std::unique_ptr<OperationBase>& operation) { return operation->id <= lastOpId; };
    const auto known = std::ranges::count_if(m_opHistory, isKnown);
    // Erases as many from the front as were counted, which relies on the numbers rising through
    // the log.
    m_opHistory.erase(m_opHistory.begin(), m_opHistory.begin() + known);
    // May now lie below the entries that are left. The callers make up for it: Replay takes the
    // last entry's number, and DiscardOperations renumbers.
    m_lastOpId = lastOpId;
    LogInfo("Clearing " + std::to_string(known) + " operations from history. New count: " + std::to_string(m_opHistory.size()));
}

void InventoryBase::DiscardOperations(std::int64_t lastOpId)
{
    LogInfo("Discarding operations");
    ClearHistory(lastOpId);
    // Closes the gaps: if 6 is discarded and 9 is left, 9 becomes 7. The items stay as they are.
    for (const std::unique_ptr<OperationBase>& operation : m_opHistory) {
        operation->id = ++m_lastOpId;
        operation->storedText.clear();
    }
}

void InventoryBase::UpdateFromData(Items items, std::int64_t lastOpId)
{
    LogInfo("Sync with server inventory state: " + std::to_string(items.size()) + " items, lastOpId=" + std::to_string(lastOpId));
    // The order matters: the server's items must be in place, and the operations they already
    // contain gone, before the rest is replayed. Otherwise those would count twice.
    TakeServerItems(std::move(items));
    ClearHistory(lastOpId);
    // The log must go on right after the server's number. If that is 6 and the log starts with 9,
    // then 7 and 8 are lost, and the server's items stand alone.
    if (!m_opHistory.empty() && m_opHistory.front()->id > m_lastOpId + 1) {
        LogError("Invalid inventory state. Discarding all " + std::to_string(m_opHistory.size()) + " operation history.");
        m_opHistory.clear();
    }
    Replay();
    LogDebug(ToString());
    m_needToSave = true;
}

void InventoryBase::TakeServerItems(Items items)
{
    const auto isSame = [](const InventoryItemBase& a, const InventoryItemBase& b) { return a.type == b.type && ItemIdsEqual(a.id, b.id); };
    // Our lives stay, whatever the server says.
    std::erase_if(m_items, [&](const std::unique_ptr<InventoryItemBase>& own) {
        const bool isGone = own->type != ItemType::Lives && std::ranges::none_of(items, [&](const auto& item) { return isSame(*own, *item); });
        if (isGone)
            LogInfo("Removing " + own->ToString());
        return isGone;
    });
    // Remembers which items the server's list has touched, so that a second one alike is reported
    // and copied into the same item instead of standing beside it. The pointers survive AddItem,
    // because the items are on the heap.
    std::vector<const InventoryItemBase*> taken;
    for (std::unique_ptr<InventoryItemBase>& item : items) {
        const auto first = std::ranges::find_if(taken, [&](const InventoryItemBase* other) { return isSame(*item, *other); });
        if (first != taken.end())
            LogError("Duplicate items came from server inventory. Merging " + item->ToString() + " with " + (*first)->ToString());
        if (auto* own = GetItem<InventoryItemBase>(m_items, item->type, item->id)) {
            own->CopyFrom(*item);
            taken.push_back(own);
        } else {
            LogInfo("Adding " + item->ToString());
            taken.push_back(&AddItem(std::move(item)));
        }
    }
}

void InventoryBase::Replay()
{
    // Our lives stayed, and have these gifts already.
    auto* lives = GetItem<LivesInventoryItem>(m_items, ItemType::Lives);
    const int count = lives ? lives->count : 0;
    // Calls Apply directly, not ApplyOperation: the entries are logged and numbered already, and
    // listeners are not told again.
    for (const std::unique_ptr<OperationBase>& operation : m_opHistory) {
        LogDebug("Applying from history " + operation->ToString());
        operation->Apply(*this);
    }
    // With 4 lives and a logged gift of 2, the replay may reach 6, and this brings back the 4.
    if (lives)
        lives->count = count;
    // Also after one that failed, so that no number is given twice.
    if (!m_opHistory.empty())
        m_lastOpId = m_opHistory.back()->id;
}

void InventoryBase::SetUnclaimedBundles(std::vector<ItemBundle> bundles)
{
    m_unclaimedBundles.clear();
    for (ItemBundle& bundle : bundles) {
        // Copied first, because the bundle that holds it is moved away in the next call.
        const std::string id = bundle.id;
        m_unclaimedBundles.try_emplace(id, std::move(bundle));
    }
}

std::vector<std::string> InventoryBase::GetUnclaimedBundleIds() const
{
    std::vector<std::string> ids;
    for (const auto& [id, bundle] : m_unclaimedBundles)
        ids.push_back(id);
    return ids;
}

const ItemBundle* InventoryBase::GetUnclaimedBundle(const std::string& bundleId) const
{
    const auto found = m_unclaimedBundles.find(bundleId);
    // Points into the map, so it must not be kept beyond a claim or a new set of bundles.
    return found == m_unclaimedBundles.end() ? nullptr : &found->second;
}

std::unique_ptr<ItemBundle> InventoryBase::ClaimBundle(const std::string& bundleId)
{
    const auto found = m_unclaimedBundles.find(bundleId);
    if (found == m_unclaimedBundles.end())
        return nullptr;
    // Moved out before the erase destroys the entry; the caller then owns the bundle.
    auto bundle = std::make_unique<ItemBundle>(std::move(found->second));
    m_unclaimedBundles.erase(found);
    return bundle;
}

const ItemBundle* InventoryBase::GetFirstUnclaimedBundleOfType(ItemBundleSource source) const
{
    for (const auto& [id, bundle] : m_unclaimedBundles)
        if (bundle.source == source)
            return &bundle;
    return nullptr;
}

bool InventoryBase::HasUnclaimedBundlesOfType(ItemBundleSource source, std::string_view eventType) const
{
    return std::ranges::any_of(m_unclaimedBundles, [&](const auto& entry) {
        // Event data is read only from bundles of the right source. One without such data does not
        // match.
        const std::optional<EventRewardSourceData> event = entry.second.source == source ? ReadEventReward(entry.second) : std::nullopt;
        return event && event->type == eventType;
    });
}

void InventoryBase::ClearEverything()
{
    // The two operation numbers stay, so the count goes on where it was. Writing the empty state
    // is left to a later Save.
    m_items.clear();
    m_opHistory.clear();
    m_unclaimedBundles.clear();
    m_needToSave = true;
    LogInfo("Inventory cleared");
}

std::string InventoryBase::ToString() const
{
    std::string text = "Inventory state:\n" + std::to_string(m_items.size()) + " items\n";
    for (const std::unique_ptr<InventoryItemBase>& item : m_items)
        text += item->ToString() + "\n";
    text += std::to_string(m_opHistory.size()) + " operations\n";
    for (const std::unique_ptr<OperationBase>& operation : m_opHistory)
        text += operation->ToString() + "\n";
    return text + "Last operation id: " + std::to_string(m_lastOpId);
}

}
