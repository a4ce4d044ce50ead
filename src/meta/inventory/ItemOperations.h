#pragma once
#include "meta/inventory/OperationBase.h"
#include "meta/offers/BundleItem.h"
#include <vector>

namespace engine {
class Clock;
}

namespace zarn {

// The player gets something. The source says why.
class InventoryDepositOperation : public OperationBase {
public:
    InventoryDepositOperation() = default;
    InventoryDepositOperation(std::string source, ItemType itemType, int amount, std::string itemId = {});

    std::string source;
    ItemType itemType = ItemType::Unknown;
    std::string itemId;
    int amount = 0;

    std::string ToString() const override;
    OperationResult Apply(InventoryBase& inventory) override;
    int GetUnlimitedLivesMinutes() const override;
    bool TryMerge(const OperationBase& other) override;
    bool CanComeBefore(const OperationBase&) const override { return true; }
    bool Gives(ItemType type, const std::string& id) const override { return type == itemType && id == itemId; }
    BOOST_DESCRIBE_CLASS(InventoryDepositOperation, (OperationBase), (source, itemType, itemId, amount), (), ())
};

// The player pays or uses something.
class InventoryWithdrawOperation : public OperationBase {
public:
    InventoryWithdrawOperation() = default;
    InventoryWithdrawOperation(std::string reason, ItemType itemType, int amount, std::string itemId = {});

    std::string reason;
    ItemType itemType = ItemType::Unknown;
    std::string itemId;
    int amount = 0;

    std::string ToString() const override;
    OperationResult Apply(InventoryBase& inventory) override;
    bool TryMerge(const OperationBase& other) override;
    // Before the other one, there may have been too little.
    bool CanComeBefore(const OperationBase& other) const override { return !other.Gives(itemType, itemId); }
    BOOST_DESCRIBE_CLASS(InventoryWithdrawOperation, (OperationBase), (reason, itemType, itemId, amount), (), ())
};

// The player takes a bundle that the server has granted.
class ClaimBundleOperation : public OperationBase {
public:
    ClaimBundleOperation() = default;
    explicit ClaimBundleOperation(std::string bundleId);

    std::string bundleId;

    OperationResult Apply(InventoryBase& inventory) override;
    // Nobody knows any more what was in the bundle.
    bool Gives(ItemType, const std::string&) const override { return true; }
    BOOST_DESCRIBE_CLASS(ClaimBundleOperation, (OperationBase), (bundleId), (), ())
};

// The player takes what fell out of a piñata.
class ClaimGachaOperation : public OperationBase {
public:
    ClaimGachaOperation() = default;
    // The clock tells the time zone, by which the server knows the player's midnight.
    ClaimGachaOperation(std::vector<BundleItem> items, bool free, const engine::Clock& clock);

    std::vector<BundleItem> items;
    bool free = false;
    int timezone = 0;

    OperationResult Apply(InventoryBase& inventory) override;
    int GetUnlimitedLivesMinutes() const override;
    bool TryMerge(const OperationBase& other) override;
    bool CanComeBefore(const OperationBase&) const override { return true; }
    bool Gives(ItemType type, const std::string& id) const override;
    BOOST_DESCRIBE_CLASS(ClaimGachaOperation, (OperationBase), (items, free, timezone), (), ())
};

}
