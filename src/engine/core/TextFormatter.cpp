/*
 * Puts values into the numbered placeholders of a pattern. FormatText finds each placeholder and
 * hands its format to TextValue::Format, which goes by the kind of value held. Numbers become a
 * Decimal, and FormatNumber writes it by letter, by picture or plainly; moments are written part
 * by part. Write only copies digits and would cut off the surplus, so a number is rounded before
 * it gets there. What cannot be read as a placeholder stays in the text as it is.
 */
#include "engine/core/TextFormatter.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>

namespace engine {

namespace {

// A number as people write it down. Rounding happens on these digits, halves away from zero, so that 0.285 becomes 0.29.
struct Decimal {
    bool negative = false;
    std::string digits;
    // How many of the digits stand before the point; may be negative or beyond their end.
    int point = 0;

    // The minus is cut from the text rather than the number negated, because the smallest 64-bit
    // number has no positive counterpart.
    explicit Decimal(std::int64_t number)
        : negative(number < 0)
        , digits(std::to_string(number).substr(negative ? 1 : 0))
        , point(static_cast<int>(digits.size()))
    {
    }

    // Needs a finite number, as the text of any other has no exponent; Format sorts those out
    // beforehand. Without a precision, to_chars gives the fewest digits that read back as the same
    // double.
    explicit Decimal(double number)
        : negative(std::signbit(number))
    {
        std::array<char, 32> text{};
        const auto end = std::to_chars(text.data(), text.data() + text.size(), std::abs(number), std::chars_format::scientific).ptr;
        const char* exponent = std::find(text.data(), end, 'e');
        std::copy_if(text.data(), const_cast<char*>(exponent), std::back_inserter(digits), [](char c) { return c != '.'; });
        // 1234.5 arrives as 1.2345e+03: digits 12345, exponent 3, and point 4, since one digit
        // already stands before the point. from_chars refuses a plus sign, so that is skipped,
        // while a minus is read along.
        std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, point);
        point++;
    }

    bool IsZero() const { return digits.find_first_not_of('0') == std::string::npos; }

    void Round(int decimals)
    {
        // 0.285 has digits 285 and point 0; with two decimals, 2 digits are kept, and the 5 after
        // them turns 28 into 29.
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size()))
            return;
        // Even the first digit lies beyond the place that decides, so nothing can round up: 0.04
        // without decimals is 0.
        if (kept < 0) {
            digits = "0";
            point = 1;
            return;
        }
        const bool up = digits[static_cast<std::size_t>(kept)] >= '5';
        digits.resize(static_cast<std::size_t>(kept));
        if (!up)
            return;
        auto digit = digits.rbegin();
        for (; digit != digits.rend() && *digit == '9'; digit++)
            *digit = '0';
        if (digit != digits.rend()) {
            ++*digit;
        } else {
            // Either all kept digits were nines, as when 9.96 becomes 10.0, or none was kept, as
            // when 0.6 becomes 1.
            digits.insert(0, 1, '1');
            point++;
        }
    }

    // Zeros on both sides of the digits are not stored: 1200.0 is 12 with point 4, and 0.05 is 5
    // with point -1.
    char DigitAt(int place) const { return place >= 0 && place < static_cast<int>(digits.size()) ? digits[static_cast<std::size_t>(place)] : '0'; }
};

struct NumberLook {
    int wholeDigits = 1;
    int minDecimals = 0;
    int maxDecimals = 0;
    bool grouped = false;
};

// The sign is left to the caller.
std::string Write(const Decimal& number, const NumberLook& look)
{
    std::string whole;
    for (int place = 0; place < number.point; place++)
        whole += number.DigitAt(place);
    // A zero leaves nothing here, and wholeDigits brings back as many zeros as wanted. With none
    // wanted, 0.5 is written as ".5".
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    if (whole.size() < static_cast<std::size_t>(look.wholeDigits))
        whole.insert(0, static_cast<std::size_t>(look.wholeDigits) - whole.size(), '0');
    // Goes from right to left, so that the commas put in do not shift the places still to come.
    if (look.grouped)
        for (int place = static_cast<int>(whole.size()) - 3; place > 0; place -= 3)
            whole.insert(static_cast<std::size_t>(place), 1, ',');
    std::string decimals;
    for (int place = 0; place < look.maxDecimals; place++)
        decimals += number.DigitAt(number.point + place);
    while (static_cast<int>(decimals.size()) > look.minDecimals && decimals.back() == '0')
        decimals.pop_back();
    return decimals.empty() ? whole : whole + '.' + decimals;
}

std::string WriteSigned(Decimal number, const NumberLook& look)
{
    // The sign is decided after rounding: -0.001 with two decimals is 0.00, without a minus.
    number.Round(look.maxDecimals);
    return (number.negative && !number.IsZero() ? "-" : "") + Write(number, look);
}

// A letter with an optional count, such as "D2".
std::optional<std::string> FormatByLetter(Decimal number, std::string_view format)
{
    constexpr int MOST_DIGITS = 30;
    int count = -1;
    const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), count);
    // A lone letter leaves count at -1, which stands for the defaults below. With other text
    // behind it the format is none of these, and FormatNumber goes on to try it as a picture.
    if (end != format.data() + format.size() || count > MOST_DIGITS)
        return std::nullopt;
    const int decimals = count < 0 ? 2 : count;
    switch (format.front()) {
    case 'D':
    case 'd':
        return WriteSigned(std::move(number), {.wholeDigits = std::max(count, 1)});
    case 'F':
    case 'f':
        return WriteSigned(std::move(number), {.minDecimals = decimals, .maxDecimals = decimals});
    case 'N':
    case 'n':
        return WriteSigned(std::move(number), {.minDecimals = decimals, .maxDecimals = decimals, .grouped = true});
    case 'P':
    case 'p':
        // Moving the point multiplies by 100 without any rounding error: 0.285 becomes 28.50%.
        number.point += 2;
        return WriteSigned(std::move(number), {.minDecimals = decimals, .maxDecimals = decimals, .grouped = true}) + '%';
    default:
        return std::nullopt;
    }
}

bool IsDigitMark(char c) { return c == '0' || c == '#'; }

// One section of a format drawn with digit marks, such as "+#" or "0.00%".
struct Picture {
    NumberLook look{.wholeDigits = 0};
    bool percent = false;

    explicit Picture(std::string_view section)
    {
        bool afterPoint = false;
        // A '#' before the first '0' asks for no digit, so "#,##0" wants one whole digit and
        // groups by thousands. After the point each mark allows one more decimal, and a '0'
        // demands all up to its place: "0.0#" writes 1.5 and 1.25.
        for (std::size_t i = 0; i < section.size(); i++) {
            const char c = section[i];
            if (c == '%')
                percent = true;
            else if (c == '.')
                afterPoint = true;
            else if (c == ',' && i + 1 < section.size() && IsDigitMark(section[i + 1]))
                look.grouped = true;
            else if (IsDigitMark(c) && afterPoint)
                look.minDecimals = ++look.maxDecimals > 0 && c == '0' ? look.maxDecimals : look.minDecimals;
            else if (c == '0' || (c == '#' && look.wholeDigits > 0))
                look.wholeDigits++;
        }
    }
};

// All digits take the place of the first mark; everything that is no mark is text.
std::string Fill(std::string_view section, const std::string& number)
{
    std::string text;
    bool written = false;
    for (const char c : section) {
        // Points and commas count as marks here, because Write has already put its own into the
        // number.
        if (!IsDigitMark(c) && c != '.' && c != ',')
            text += c;
        else if (!std::exchange(written, true))
            text += number;
    }
    return text;
}

std::string FormatByPicture(Decimal number, std::string_view format)
{
    // The sections are for positive numbers, negative ones and zero; what follows a third
    // semicolon is not read.
    std::array<std::string_view, 3> sections;
    std::size_t count = 0;
    for (bool more = true; more && count < sections.size(); count++) {
        const std::size_t end = std::min(format.find(';'), format.size());
        sections[count] = format.substr(0, end);
        more = end < format.size();
        format.remove_prefix(more ? end + 1 : end);
    }
    // A negative section brings its own sign: "0;(0)" writes -5 as (5). If it is empty or absent,
    // the first one serves, with a minus.
    const bool ownNegative = number.negative && count > 1 && !sections[1].empty();
    const std::string_view section = sections[ownNegative ? 1 : 0];
    const Picture picture(section);
    // Has to come before rounding: "0%" would otherwise round 0.285 to 0 instead of writing 29%.
    if (picture.percent)
        number.point += 2;
    number.Round(picture.look.maxDecimals);
    // Asked after rounding, so "0.0;-0.0;none" writes "none" for 0.001, too.
    if (number.IsZero() && count > 2)
        return Fill(sections[2], Write(number, Picture(sections[2]).look));
    return (number.negative && !ownNegative && !number.IsZero() ? "-" : "") + Fill(section, Write(number, picture.look));
}

std::string FormatNumber(Decimal number, std::string_view format)
{
    if (format.empty())
        return WriteSigned(std::move(number), {.maxDecimals = 15});
    if (std::isalpha(static_cast<unsigned char>(format.front())))
        if (std::optional<std::string> text = FormatByLetter(number, format))
            return *text;
    // Without a digit mark, Fill would lose the number, so it is written plainly. The empty format
    // ends the recursion at the first branch.
    if (std::ranges::none_of(format, IsDigitMark))
        return FormatNumber(std::move(number), {});
    return FormatByPicture(std::move(number), format);
}

std::string FormatMoment(TextValue::Moment moment, std::string_view format)
{
    using namespace std::chrono;
    // No calendar reaches further, and a broken clock may say anything.
    moment = std::clamp<TextValue::Moment>(moment, sys_days(year::min() / January / 1), sys_days(year::max() / December / 31));
    // Rounds down even before 1970, where cutting off would give the following day and a negative
    // time.
    const auto day = floor<days>(moment);
    const year_month_day date(day);
    const hh_mm_ss time(moment - day);
    std::string text;
    for (std::size_t i = 0; i < format.size();) {
        // A run of one letter is one part, and its length is the least width: on the fifth, "d"
        // gives 5 and "dd" gives 05. Longer values are not cut, except for the year, of which "yy"
        // keeps two digits.
        const std::size_t end = std::min(format.find_first_not_of(format[i], i), format.size());
        const int width = static_cast<int>(end - i);
        std::int64_t part = 0;
        switch (format[i]) {
        case 'y':
            part = width > 2 ? static_cast<int>(date.year()) : static_cast<int>(date.year()) % 100;
            break;
        case 'M':
            part = static_cast<unsigned>(date.month());
            break;
        case 'd':
            part = static_cast<unsigned>(date.day());
            break;
        case 'H':
            part = time.hours().count();
            break;
        case 'm':
            part = time.minutes().count();
            break;
        case 's':
            part = time.seconds().count();
            break;
        case 'f':
            part = time.subseconds().count();
            break;
        default:
            text.append(format, i, end - i);
            i = end;
            continue;
        }
        text += Write(Decimal(part), {.wholeDigits = width});
        i = end;
    }
    return text;
}

struct Placeholder {
    std::size_t index = 0;
    std::string_view format;
};

// Reads what stands between two braces.
std::optional<Placeholder> ReadPlaceholder(std::string_view inside)
{
    Placeholder placeholder;
    // The index is unsigned, so a minus is refused just as a name or an empty pair of braces is.
    // "0:0.00" gives index 0 and format "0.00".
    const auto [end, error] = std::from_chars(inside.data(), inside.data() + inside.size(), placeholder.index);
    if (error != std::errc())
        return std::nullopt;
    inside.remove_prefix(static_cast<std::size_t>(end - inside.data()));
    if (!inside.empty() && inside.front() != ':')
        return std::nullopt;
    placeholder.format = inside.substr(inside.empty() ? 0 : 1);
    return placeholder;
}

}

TextValue::TextValue(float number)
    : m_value(0.0)
{
    // The digits that the float was written with, not those that widening it brings to light.
    std::array<char, 64> text{};
    const auto end = std::to_chars(text.data(), text.data() + text.size(), number).ptr;
    // 0.1F passes through the text "0.1"; widened directly it would show as 0.100000001490116. The
    // member starts as 0.0 so that it holds a double to write into.
    std::from_chars(text.data(), end, std::get<double>(m_value));
}

std::string TextValue::Format(std::string_view format) const
{
    if (const auto* text = std::get_if<std::string_view>(&m_value))
        return std::string(*text);
    if (const auto* whole = std::get_if<std::int64_t>(&m_value))
        return FormatNumber(Decimal(*whole), format);
    if (const auto* number = std::get_if<double>(&m_value))
        return std::isfinite(*number) ? FormatNumber(Decimal(*number), format) : "?";
    return FormatMoment(std::get<Moment>(m_value), format.empty() ? "yyyy-MM-dd HH:mm:ss" : format);
}

std::string FormatText(std::string_view pattern, std::span<const TextValue> values)
{
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        const char c = pattern[i];
        // Looked at before placeholders, so "{{0}}" comes out as "{0}" and takes no value.
        if ((c == '{' || c == '}') && pattern.substr(i + 1).starts_with(c)) {
            text += c;
            i += 2;
            continue;
        }
        const std::size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
        const auto placeholder = end == std::string_view::npos ? std::nullopt : ReadPlaceholder(pattern.substr(i + 1, end - i - 1));
        // An index without a value leaves only the brace as text, and the scan goes on right
        // behind it, so "{7}" stays readable. Inserted values are not scanned again.
        if (placeholder && placeholder->index < values.size()) {
            text += values[placeholder->index].Format(placeholder->format);
            i = end + 1;
        } else {
            text += c;
            i++;
        }
    }
    return text;
}

}
