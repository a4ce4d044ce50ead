/*
 * Maps the two currencies to item types and back, and tells which item types analytics counts as
 * currency. The way back searches by means of the way there, so the pairs are written down once,
 * in ToItemType.
 */
#pragma once
#include "engine/core/Describe.h"
#include "foundation/definitions/ItemType.h"
#include <initializer_list>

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

constexpr CurrencyType ToCurrencyType(ItemType itemType)
{
    // A new currency must join this list as well as the switch above, or its item type would come
    // back as Unknown.
    for (const CurrencyType currency : {CurrencyType::SoftCurrency, CurrencyType::HardCurrency})
        if (ToItemType(currency) == itemType)
            return currency;
    return CurrencyType::Unknown;
}

// What is earned and spent in amounts worth counting.
constexpr bool IsAnalyticsCurrency(ItemType itemType)
{
    // Wider than CurrencyType: character tokens and experience count here, though ToCurrencyType
    // gives Unknown for them.
    return itemType == ItemType::SoftCurrency || itemType == ItemType::HardCurrency || itemType == ItemType::CharacterTokens
        || itemType == ItemType::Experience;
}

}

}
