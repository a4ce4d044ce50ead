#pragma once
#include "foundation/definitions/ItemType.h"
#include <cstdint>
#include <string>

namespace zarn {

class InventoryBase;

enum class OperationResult {
    Unknown = 0,
    Succeed = 1,
    Fail = 2,
    // Nothing to tell the server.
    Ignore = 3,
};

// One change of what the player has. It takes effect here at once, and the game server repeats it later. Its described members are what is
// stored and sent.
class OperationBase {
public:
    static constexpr std::int64_t NO_PARENT_ID = 0;

    OperationBase() = default;
    explicit OperationBase(std::string type)
        : type(std::move(type))
    {
    }
    virtual ~OperationBase() = default;

    // Given by the inventory, one after the other.
    std::int64_t id = 0;
    std::string type;
    // Which configuration was in force.
    std::string configSignature;
    // In milliseconds since 1970.
    std::int64_t time = 0;
    std::string desc;
    // The operation that this one follows from.
    std::int64_t parentId = NO_PARENT_ID;

    // How it is stored, so that a change of the log costs only what is new in it. Whoever changes the operation empties this.
    std::string storedText;

    virtual std::string ToString() const;
    // Only the inventory calls this, possibly more than once: after an answer, it repeats what the server does not know yet.
    virtual OperationResult Apply(InventoryBase& inventory) = 0;
    // How long it lets the player play without losing lives.
    virtual int GetUnlimitedLivesMinutes() const { return 0; }
    // Whether this operation has taken in the later one, which then is not needed any more.
    virtual bool TryMerge(const OperationBase&) { return false; }
    // Whether it could just as well have happened before the other one, which came first.
    virtual bool CanComeBefore(const OperationBase&) const { return false; }
    // Whether the player may have got some of these through it.
    virtual bool Gives(ItemType, const std::string&) const { return false; }

    BOOST_DESCRIBE_CLASS(OperationBase, (), (id, type, configSignature, time, desc, parentId), (), ())
};

}
