#pragma once
#include "engine/core/Clock.h"
#include "foundation/definitions/ItemType.h"
#include <chrono>
#include <string>
#include <string_view>

namespace zarn {

// Something that the player owns. Its kind and its identifier together say what it is.
class InventoryItemBase {
public:
    InventoryItemBase() = default;
    InventoryItemBase(ItemType type, std::string id, int count)
        : type(type)
        , id(std::move(id))
        , count(count)
    {
    }
    virtual ~InventoryItemBase() = default;

    ItemType type = ItemType::Unknown;
    // Empty for what exists only once, such as coins.
    std::string id;
    int count = 0;

    virtual std::string ToString() const;
    // Takes over how much or how good the other one is; both are the same thing.
    virtual void CopyFrom(const InventoryItemBase&) { }

    BOOST_DESCRIBE_CLASS(InventoryItemBase, (), (type, id, count), (), ())
};

// What can be used up.
class IConsumableInventoryItem {
public:
    virtual ~IConsumableInventoryItem() = default;
    virtual bool CanConsume(int count) const = 0;
    // False, and nothing is taken, when there is too little.
    virtual bool Consume(int count) = 0;
};

class ConsumableInventoryItem : public InventoryItemBase, public IConsumableInventoryItem {
public:
    using InventoryItemBase::InventoryItemBase;
    bool CanConsume(int consumed) const override { return count >= consumed; }
    bool Consume(int consumed) override;
    void CopyFrom(const InventoryItemBase& other) override { count = other.count; }

    BOOST_DESCRIBE_CLASS(ConsumableInventoryItem, (InventoryItemBase), (), (), ())
};

class CharacterInventoryItem : public InventoryItemBase {
public:
    CharacterInventoryItem() = default;
    CharacterInventoryItem(std::string characterId, int level)
        : InventoryItemBase(ItemType::Character, std::move(characterId), 0)
        , level(level)
    {
    }
    // From 1.
    int level = 0;

    std::string ToString() const override;
    void CopyFrom(const InventoryItemBase& other) override;

    BOOST_DESCRIBE_CLASS(CharacterInventoryItem, (InventoryItemBase), (level), (), ())
};

// The lives and their clock. Only this device counts them.
class LivesInventoryItem : public ConsumableInventoryItem {
public:
    using ConsumableInventoryItem::ConsumableInventoryItem;
    engine::UtcTime lastLifeRefillTime = {};
    engine::UtcTime unlimitedLivesEndTime = {};
    // When that end was set.
    engine::UtcTime unlimitedLivesSetTime = {};
    // By how much the device's clock was set back behind that moment. Both times are those of the clock as it was before.
    std::chrono::milliseconds clockSetBack = {};

    std::string ToString() const override;
    void CopyFrom(const InventoryItemBase& other) override;

    BOOST_DESCRIBE_CLASS(LivesInventoryItem, (ConsumableInventoryItem),
        (lastLifeRefillTime, unlimitedLivesEndTime, unlimitedLivesSetTime, clockSetBack), (), ())
};

}
