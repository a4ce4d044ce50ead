#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/scene/Service.h"
#include "meta/inventory/InventoryItems.h"
#include "meta/inventory/ItemBundle.h"
#include "meta/inventory/OperationBase.h"
#include <functional>
#include <memory>
#include <vector>

namespace zarn {

class IUserPrefs;

// What the player owns, and the log of changes that the game server has not confirmed yet. Changes that the server must know of are
// operations:
//
//     inventory.Apply<InventoryWithdrawOperation>("OutOfLives", ItemType::HardCurrency, price);
class InventoryBase : public engine::Service {
public:
    using Items = std::vector<std::unique_ptr<InventoryItemBase>>;
    using OperationLog = std::vector<std::unique_ptr<OperationBase>>;

    static constexpr int InventoryVersion = 1;

    using Service::Service;
    InventoryBase(const InventoryBase&) = delete;
    InventoryBase& operator=(const InventoryBase&) = delete;
    virtual ~InventoryBase() = default;

    void Load(IUserPrefs& prefs);
    void Save(IUserPrefs& prefs);
    bool GetNeedToSave() const { return m_needToSave; }

    // Carries out the operation and logs it. The number under which it stands in the log is the parent of what follows from it.
    std::int64_t ApplyOperation(std::unique_ptr<OperationBase> operation, std::int64_t parentOpId = OperationBase::NO_PARENT_ID);
    template <std::derived_from<OperationBase> T, class... Arguments> std::int64_t Apply(Arguments&&... arguments)
    {
        return ApplyOperation(std::make_unique<T>(std::forward<Arguments>(arguments)...));
    }
    // Carries the number that an operation was given.
    engine::Signal<std::int64_t> OperationApplied;

    // What the server has not confirmed, oldest first.
    const OperationLog& GetOperations() const { return m_opHistory; }
    int GetOperationHistorySize() const { return static_cast<int>(m_opHistory.size()); }
    // 1 for an empty log.
    std::int64_t GetFirstOpId() const { return m_opHistory.empty() ? 1 : m_opHistory.front()->id; }
    // From now on, nothing is merged into the operations logged so far: the server may have them already.
    void MarkOperationsSent();

    const Items& GetItems() const { return m_items; }
    // A missing identifier is the same as an empty one.
    static bool ItemIdsEqual(std::string_view a, std::string_view b) { return a == b; }
    template <class T> static T* GetItem(const Items& items, ItemType itemType, std::string_view itemId = {});
    template <class T> static std::vector<T*> GetItemsByType(const Items& items, ItemType itemType);
    InventoryItemBase& AddItem(std::unique_ptr<InventoryItemBase> item);
    ConsumableInventoryItem& EnsureConsumableItem(ItemType itemType, const std::string& itemId = {});
    // Throws for a negative count.
    void AddCount(InventoryItemBase& item, int countToAdd);
    void AddCount(int countToAdd, ItemType itemType, const std::string& itemId = {}) { AddCount(EnsureConsumableItem(itemType, itemId), countToAdd); }
    // False, and nothing is taken, when there is too little.
    bool ConsumeItem(InventoryItemBase* item, int countToConsume);
    bool ConsumeCount(int countToConsume, ItemType itemType, std::string_view itemId = {});
    int GetCount(ItemType itemType, std::string_view itemId = {}) const;
    virtual void AddLives(int) { }

    // The server does not want the operations up to this one.
    void DiscardOperations(std::int64_t lastOpId);
    // The server's items take the place of ours; then what it does not know yet is repeated on top.
    void UpdateFromData(Items items, std::int64_t lastOpId);

    void SetUnclaimedBundles(std::vector<ItemBundle> bundles);
    const engine::OrderedMap<std::string, ItemBundle>& GetUnclaimedBundles() const { return m_unclaimedBundles; }
    bool HasUnclaimedBundles() const { return !m_unclaimedBundles.empty(); }
    // A copy, so that bundles can be claimed on the way.
    std::vector<std::string> GetUnclaimedBundleIds() const;
    const ItemBundle* GetUnclaimedBundle(const std::string& bundleId) const;
    // Takes the bundle out; none when it is not there.
    std::unique_ptr<ItemBundle> ClaimBundle(const std::string& bundleId);
    const ItemBundle* GetFirstUnclaimedBundleOfType(ItemBundleSource source) const;
    bool HasUnclaimedBundlesOfType(ItemBundleSource source) const { return GetFirstUnclaimedBundleOfType(source) != nullptr; }
    // Whether a reward from an event with this template waits.
    bool HasUnclaimedBundlesOfType(ItemBundleSource source, std::string_view eventType) const;

    virtual void ClearEverything();
    // Everything, for the log.
    virtual std::string ToString() const;

protected:
    // Everything was read, or there was nothing to read.
    virtual void OnInventoryDeserialized() { }
    // Puts an operation that has succeeded into the log, and says under which number.
    virtual std::int64_t OnOperationApplied(std::unique_ptr<OperationBase> operation);
    void SetNeedToSave() { m_needToSave = true; }

private:
    // The logged operation that has taken this one in; none when it needs a place of its own.
    const OperationBase* Merge(const OperationBase& operation);
    void ClearHistory(std::int64_t lastOpId);
    void TakeServerItems(Items items);
    void Replay();

    Items m_items;
    OperationLog m_opHistory;
    std::int64_t m_lastOpId = 0;
    std::int64_t m_lastSentOpId = 0;
    bool m_needToSave = false;
    engine::OrderedMap<std::string, ItemBundle> m_unclaimedBundles;
};

template <class T> T* InventoryBase::GetItem(const Items& items, ItemType itemType, std::string_view itemId)
{
    for (const std::unique_ptr<InventoryItemBase>& item : items)
        if (item->type == itemType && ItemIdsEqual(item->id, itemId))
            if (auto* found = dynamic_cast<T*>(item.get()))
                return found;
    return nullptr;
}

template <class T> std::vector<T*> InventoryBase::GetItemsByType(const Items& items, ItemType itemType)
{
    std::vector<T*> found;
    for (const std::unique_ptr<InventoryItemBase>& item : items)
        if (auto* match = item->type == itemType ? dynamic_cast<T*>(item.get()) : nullptr)
            found.push_back(match);
    return found;
}

}
