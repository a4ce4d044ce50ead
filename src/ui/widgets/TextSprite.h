#pragma once
#include "foundation/definitions/CurrencyType.h"
#include <string>
#include <string_view>

// Icons that stand among the letters of a text.
namespace zarn::TextSprite {

inline constexpr std::string_view GEM_SPRITE = "<sprite name=gem>";
inline constexpr std::string_view COIN_SPRITE = "<sprite name=coin>";
inline constexpr std::string_view XP_SPRITE = "<sprite name=experience>";

// Empty for what has no such icon.
std::string_view GetSprite(ItemType type);
inline std::string_view GetSprite(CurrencyType currency) { return GetSprite(CurrencyTypeExtensions::ToItemType(currency)); }
// Gems and coins with their icon, everything else as a plain number.
std::string FormatPrice(ItemType type, int amount);
inline std::string FormatPrice(CurrencyType currency, int price) { return FormatPrice(CurrencyTypeExtensions::ToItemType(currency), price); }

}
