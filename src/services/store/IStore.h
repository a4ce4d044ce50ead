#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Describe.h"
#include <string>
#include <vector>

namespace zarn {

// Where products are bought with money.
class IStore {
public:
    struct Item {
        // By which the shop's products are found.
        std::string name = {};
        // As the player reads it, with its currency.
        std::string price = {};
    };
    using Catalog = std::vector<Item>;

    virtual ~IStore() = default;

    // Empty while the store cannot be reached.
    virtual const Catalog& GetCatalog() const = 0;
    // Whether prices are only played for, and nobody pays. Players are told wherever they see one.
    virtual bool IsPlayMoney() const { return false; }
    // None for a product that the store does not sell.
    const Item* FindItem(const std::string& productId) const;

    // Always ends with one of the two, in a later frame. What was granted lies among the inventory's unclaimed bundles.
    virtual void Purchase(const std::string& productId, engine::Callback<> onGranted, engine::Callback<> onFailed) = 0;
};
BOOST_DESCRIBE_STRUCT(IStore::Item, (), (name, price))

}
