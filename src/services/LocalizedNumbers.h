#pragma once
#include <string>
#include <string_view>

namespace zarn {

class ILocalization;

// A text with numbers as FormatText writes them, "45,320 points" or "1.5 MB", with the signs that the player's language puts between digits.
std::string LocalizeNumbers(const ILocalization& localization, std::string_view text);

}
