/*
 * Walks through a whole text and replaces commas and points only where they stand inside a number.
 */
#include "services/LocalizedNumbers.h"
#include "services/ILocalization.h"

namespace zarn {

std::string LocalizeNumbers(const ILocalization& localization, std::string_view text)
{
    // How the language writes 1,234.5. Without texts, numbers stay as they are.
    const std::string example = localization.GetString("number.example");
    if (!example.starts_with('1'))
        return std::string(text);
    const auto getBetween = [&example](char left, char right) {
        const std::size_t begin = example.find(left) + 1;
        return example.substr(begin, example.find(right) - begin);
    };
    // At i = 0 the place before wraps to the largest size_t and fails the size check, so the first
    // sign never counts as within a number.
    const auto isDigit = [text](std::size_t place) { return place < text.size() && text[place] >= '0' && text[place] <= '9'; };
    std::string localized;
    for (std::size_t i = 0; i < text.size(); i++) {
        // In "1,234, ok." only the first comma has digits on both sides; the rest is punctuation.
        const bool isWithinNumber = isDigit(i - 1) && isDigit(i + 1);
        if (isWithinNumber && text[i] == ',')
            localized += getBetween('1', '2');
        else if (isWithinNumber && text[i] == '.')
            localized += getBetween('4', '5');
        else
            localized += text[i];
    }
    return localized;
}

}
