#pragma once
#include "foundation/definitions/ItemType.h"
#include <string>

namespace zarn {

// Something that can be given to the player: part of a reward, of a bundle or of a product.
struct BundleItem {
    ItemType type = ItemType::Unknown;
    // A character or a power-up; "unlimited" for lives that count in minutes; empty for currencies.
    std::string id = {};
    int amount = 0;

    bool operator==(const BundleItem&) const = default;
};
BOOST_DESCRIBE_STRUCT(BundleItem, (), (type, id, amount))

}
