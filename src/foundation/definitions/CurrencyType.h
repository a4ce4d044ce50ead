#pragma once
#include "engine/core/Describe.h"
#include "foundation/definitions/ItemType.h"

namespace zarn {

// What a price can be paid in: coins or gems.
enum class CurrencyType {
    Unknown = 0,
    SoftCurrency = 1,
    HardCurrency = 2,
};
BOOST_DESCRIBE_ENUM(CurrencyType, Unknown, SoftCurrency, HardCurrency)

namespace CurrencyTypeExtensions {

constexpr ItemType ToItemType(CurrencyType currency)
{
    switch (currency) {
    case CurrencyType::SoftCurrency:
        return ItemType::SoftCurrency;
    case CurrencyType::HardCurrency:
        return ItemType::HardCurrency;
    default:
        return ItemType::Unknown;
    }
}

}

}
