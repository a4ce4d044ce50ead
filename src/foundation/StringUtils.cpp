/*
 * Converts between text and numbers, makes random ids and rewrites names, keeping no state between
 * calls.
 */
#include "foundation/StringUtils.h"
#include "engine/core/TextFormatter.h"
#include <charconv>
#include <random>

namespace zarn::StringUtils {

std::optional<int> ParseNumber(std::string_view text)
{
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Comparing the end rejects "12a". Empty text, a leading space or plus sign, and numbers too
    // large for an int give none as well.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::string MakeGuid()
{
    std::random_device random;
    std::string guid;
    for (const int digits : {8, 4, 4, 4, 12}) {
        if (!guid.empty())
            guid += '-';
        for (int i = 0; i < digits; i++)
            guid += "0123456789abcdef"[random() % 16];
    }
    return guid;
}

std::string BytesToMegaBytes(std::int64_t bytes) { return engine::FormatText("{0:F1}", static_cast<double>(bytes) / 1024 / 1024); }

std::string ToLowerSnakeCase(std::string_view name)
{
    std::string text;
    for (const char letter : name) {
        const bool isCapital = letter >= 'A' && letter <= 'Z';
        // Each capital after the first letter starts a new word, so "UserID" becomes "user_i_d".
        if (isCapital && !text.empty())
            text += '_';
        text += isCapital ? static_cast<char>(letter - 'A' + 'a') : letter;
    }
    return text;
}

}
