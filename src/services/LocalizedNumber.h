#pragma once
#include <string>
#include <string_view>

namespace zarn {

class ILocalization;

// A number as FormatText writes it, "45,320" or "1.5", with the signs that the player's language puts between its digits.
std::string LocalizeNumber(const ILocalization& localization, std::string_view number);

}
