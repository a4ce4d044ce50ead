/*
 * Gathers digits until another sign comes; a known unit letter then turns them into the language's
 * text for that unit.
 */
#include "services/LocalizedTime.h"
#include "engine/core/TextFormatter.h"
#include "services/ILocalization.h"
#include <algorithm>

namespace zarn {

std::string LocalizeTime(const ILocalization& localization, std::string_view time)
{
    constexpr std::pair<char, std::string_view> UNITS[]{{'d', "time.days"}, {'h', "time.hours"}, {'m', "time.minutes"}, {'s', "time.seconds"}};
    std::string text;
    std::string number;
    for (const char sign : time) {
        if (sign >= '0' && sign <= '9') {
            number += sign;
            continue;
        }
        const auto unit = std::ranges::find(UNITS, sign, &std::pair<char, std::string_view>::first);
        // A unit letter with no digits before it is ordinary text.
        if (unit != std::end(UNITS) && !number.empty())
            text += engine::FormatText(localization.GetString(unit->second), number);
        else
            text += number + sign;
        number.clear();
    }
    // Digits at the end still wait: of "5:07" the loop has added "5:".
    return text + number;
}

}
