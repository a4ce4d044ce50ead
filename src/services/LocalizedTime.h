#pragma once
#include <string>
#include <string_view>

namespace zarn {

class ILocalization;

// A time as countdowns and events tell it, "2d 5h", with the units of the player's language. What has no unit, as in "5:07", stays as it is.
std::string LocalizeTime(const ILocalization& localization, std::string_view time);

}
