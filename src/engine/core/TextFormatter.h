#pragma once
#include <array>
#include <chrono>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// One value that a placeholder can show. It does not keep texts: they must stay where they are.
class TextValue {
public:
    // A moment on whatever clock the caller reads: it is shown as it stands, without a time zone.
    using Moment = std::chrono::sys_time<std::chrono::milliseconds>;

    TextValue(std::integral auto number)
        : m_value(static_cast<std::int64_t>(number))
    {
    }
    TextValue(double number)
        : m_value(number)
    {
    }
    TextValue(float number);
    TextValue(std::string_view text)
        : m_value(text)
    {
    }
    TextValue(const std::string& text)
        : m_value(std::string_view(text))
    {
    }
    TextValue(const char* text)
        : m_value(std::string_view(text ? text : ""))
    {
    }
    template <class Clock, class Duration>
    TextValue(std::chrono::time_point<Clock, Duration> moment)
        : m_value(Moment(std::chrono::floor<std::chrono::milliseconds>(moment.time_since_epoch())))
    {
    }

    // The value in the given format: "D2", "F1", "P0", "N0", "00", "0.0", "0%", "+#;-#;0" or "yyyy-MM-dd HH:mm:ss". A format that does
    // not suit the value is passed over.
    std::string Format(std::string_view format) const;

private:
    std::variant<std::int64_t, double, std::string_view, Moment> m_value;
};

// Puts the values into "{0}", "{1:D2}" and so on. Patterns come from translators and from data, so nothing here can fail: a
// placeholder without a value, or a lone brace, stays in the text as it is. "{{" and "}}" give plain braces.
std::string FormatText(std::string_view pattern, std::span<const TextValue> values);

template <std::convertible_to<TextValue>... Values> std::string FormatText(std::string_view pattern, const Values&... values)
{
    const std::array<TextValue, sizeof...(Values)> list{TextValue(values)...};
    return FormatText(pattern, std::span<const TextValue>(list));
}

}
