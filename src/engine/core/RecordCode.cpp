/*
 * Holds the parts of reading and writing JSON that do not depend on a record's type. The short
 * forms of Vec2 and Color are read here, the Get functions turn a wrong kind of value into an
 * error at its place, and the rest deals with unknown keys, lists of flags and numbers.
 */
#include "engine/core/RecordCode.h"
#include <charconv>

namespace engine {

void FromJson(const json::value& from, Vec2& to, const JsonPlace& place)
{
    // Goes to ReadMembers directly, because ReadValue would choose this FromJson again and never
    // end.
    if (!from.is_array())
        return detail::ReadMembers(detail::GetObject(from, place), to, place);
    std::array<float, 2> parts{};
    ReadValue(from, parts, place);
    to = {parts[0], parts[1]};
}

void FromJson(const json::value& from, Color& to, const JsonPlace& place)
{
    if (!from.is_string())
        return detail::ReadMembers(detail::GetObject(from, place), to, place);
    const std::string_view text = detail::GetText(from, place);
    std::uint32_t bits = 0;
    // Skips the '#'; the min keeps the start within an empty text.
    const auto [end, error] = std::from_chars(text.data() + std::min<std::size_t>(text.size(), 1), text.data() + text.size(), bits, 16);
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9) || error != std::errc() || end != text.data() + text.size())
        place.FailExpecting("color such as \"#ffcc00\"", from);
    // Six digits carry no opacity: ffcc00 becomes ffcc00ff, fully opaque.
    if (text.size() == 7)
        bits = bits << 8 | 0xFF;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
    to = {part(24), part(16), part(8), part(0)};
}

namespace detail {

std::string_view GetText(const json::value& from, const JsonPlace& place)
{
    if (!from.is_string())
        place.FailExpecting("text", from);
    return std::string_view(from.get_string());
}

const json::object& GetObject(const json::value& from, const JsonPlace& place)
{
    if (!from.is_object())
        place.FailExpecting("object", from);
    return from.get_object();
}

const json::array& GetArray(const json::value& from, const JsonPlace& place)
{
    if (!from.is_array())
        place.FailExpecting("list", from);
    return from.get_array();
}

void ReportUnknownKeys(const json::object& from, std::size_t used, const std::function<bool(std::string_view)>& isKnown, const JsonPlace& place)
{
    // A JSON object holds each key once, so when as many members were found as there are keys,
    // none is unknown.
    if (used == from.size() || place.GetUnknownKeys() == UnknownKeys::Ignored)
        return;
    for (const auto& [key, value] : from) {
        if (isKnown(std::string_view(key)))
            continue;
        if (place.GetUnknownKeys() == UnknownKeys::Refused)
            (place / std::string_view(key)).Fail("nothing reads this key");
        LogWarning((place / std::string_view(key)).ToText() + ": nothing reads this key");
    }
}

std::string_view TakeFlag(std::string_view& flags)
{
    // "Matched, Damaged" gives "Matched" and leaves " Damaged", whose space goes with the next
    // call; after the last flag nothing is left, which ends the caller's loop.
    const std::size_t comma = std::min(flags.find(','), flags.size());
    std::string_view flag = flags.substr(0, comma);
    flags.remove_prefix(std::min(comma + 1, flags.size()));
    flag.remove_prefix(std::min(flag.find_first_not_of(' '), flag.size()));
    return flag.substr(0, flag.find_last_not_of(' ') + 1);
}

json::value WriteNumber(double number) { return std::isfinite(number) ? json::value(number) : json::value(nullptr); }

json::value WriteNumber(float number)
{
    // Widening 0.1f directly would write 0.10000000149011612; its shortest text, 0.1, read back as
    // a double keeps the one digit.
    std::array<char, 32> text{};
    const auto end = std::to_chars(text.data(), text.data() + text.size(), number).ptr;
    double widened = number;
    std::from_chars(text.data(), end, widened);
    return WriteNumber(widened);
}

}

}
