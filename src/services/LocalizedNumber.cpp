/*
 * Swaps the comma and point of a formatted number for what the language's example has between the
 * same digits; every other sign is copied.
 */
#include "services/LocalizedNumber.h"
#include "services/ILocalization.h"

namespace zarn {

std::string LocalizeNumber(const ILocalization& localization, std::string_view number)
{
    // How the language writes 1,234.5.
    const std::string example = localization.GetString("number.example");
    // With "1.234,5" the '1' and '2' enclose ".", the '4' and '5' ",".
    const auto getBetween = [&example](char left, char right) {
        const std::size_t begin = example.find(left) + 1;
        return example.substr(begin, example.find(right) - begin);
    };
    std::string text;
    for (const char sign : number) {
        if (sign == ',')
            text += getBetween('1', '2');
        else if (sign == '.')
            text += getBetween('4', '5');
        else
            text += sign;
    }
    return text;
}

}
