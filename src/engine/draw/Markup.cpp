/*
 * Turns UTF-8 text into a row of styled letters, with or without tags. MarkupReader walks through
 * the text once and keeps two stacks, one of tints and one of sizes; opening tags push, closing
 * tags pop, and each letter or icon takes the look on top. A tag that cannot be read changes
 * nothing and ends up as plain letters. Plain texts use the same reader but skip its search for
 * tags, so both drop the same invisible signs.
 */
#include "engine/draw/Markup.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>
#include <optional>

namespace engine {

namespace {

constexpr char32_t REPLACEMENT = U'\uFFFD';

// Takes one letter off the text. Broken bytes, which players' names may hold, read as one replacement each.
char32_t TakeLetter(std::string_view& text)
{
    // The text must not be empty. Where a sequence breaks off, only its first byte is gone, and
    // the next call starts at the byte after it.
    const auto lead = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (lead < 0x80)
        return lead;
    const std::size_t more = lead >= 0xF0 && lead < 0xF5 ? 3 : lead >= 0xE0 && lead < 0xF0 ? 2 : lead >= 0xC2 && lead < 0xE0 ? 1 : 0;
    if (more == 0 || text.size() < more)
        return REPLACEMENT;
    // The lead byte keeps the bits below its length mark: C3 A9 gives 3 from the lead, then 3 << 6
    // | 0x29, which is E9, an e with an acute accent.
    char32_t letter = lead & (0x3F >> more);
    for (std::size_t i = 0; i < more; i++) {
        const auto next = static_cast<unsigned char>(text[i]);
        if ((next & 0xC0) != 0x80)
            return REPLACEMENT;
        letter = letter << 6 | (next & 0x3F);
    }
    text.remove_prefix(more);
    constexpr std::array<char32_t, 4> SMALLEST{0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = letter >= 0xD800 && letter < 0xE000;
    // Letters written with more bytes than they need, halves of surrogate pairs and values past
    // the end of Unicode. Their bytes are all taken by now, so ED A0 80, which makes D800, gives
    // one replacement.
    return letter < SMALLEST[more] || letter > 0x10FFFF || isSurrogate ? REPLACEMENT : letter;
}

// Signs that only steer other letters: joiners, directions, variants. No font draws them.
bool IsInvisible(char32_t letter)
{
    // The line feed stays, because it breaks lines; the carriage return goes, so that "\r\n" is a
    // single break.
    return (letter < 0x20 && letter != '\n') || (letter >= 0x7F && letter < 0xA0) || letter == 0xAD || (letter >= 0x200B && letter <= 0x200F)
        || (letter >= 0x202A && letter <= 0x202E) || (letter >= 0x2060 && letter <= 0x206F) || (letter >= 0xFE00 && letter <= 0xFE0F)
        || letter == 0xFEFF || letter >= 0xE0000;
}

struct NamedColor {
    std::string_view name;
    Color color;
};
constexpr float HALF = 0.5F;
const NamedColor NAMED_COLORS[]{
    {"white", {1, 1, 1}},
    {"black", {0, 0, 0}},
    {"gray", {HALF, HALF, HALF}},
    {"red", {1, 0, 0}},
    {"green", {0, 1, 0}},
    {"blue", {0, 0, 1}},
    {"yellow", {1, 1, 0}},
    {"orange", {1, HALF, 0}},
    {"purple", {HALF, 0, 1}},
};

// Takes the whole text or nothing, so "12px" is no number. from_chars also reads "inf" and "nan",
// which no size can use.
std::optional<float> ReadNumber(std::string_view text)
{
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
        return {};
    return number;
}

// The shares of 255 in "#RRGGBB" or "#AA", as many as there are pairs of digits.
std::optional<std::vector<float>> ReadHexadecimal(std::string_view text)
{
    // The sign and whole pairs make an odd length, and the loop below relies on it to meet the end
    // exactly. "#FFD15C" gives 1, 0.82 and 0.36.
    if (text.size() < 3 || text.front() != '#' || text.size() % 2 == 0)
        return {};
    std::vector<float> shares;
    for (const char* at = text.data() + 1; at != text.data() + text.size(); at += 2) {
        std::uint8_t byte = 0;
        if (std::from_chars(at, at + 2, byte, 16).ptr != at + 2)
            return {};
        shares.push_back(static_cast<float>(byte) / 255);
    }
    return shares;
}

std::string_view Unquote(std::string_view text)
{
    return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
}

// Goes through a text and keeps what the tags have set so far.
class MarkupReader {
public:
    MarkupReader(float size, StyledText& result)
        : m_textSize(size)
        , m_result(result)
        , m_sizes{size}
    {
    }

    void Read(std::string_view text)
    {
        while (!text.empty()) {
            const std::size_t end = text.front() == '<' ? text.find('>') : std::string_view::npos;
            // If it is no tag, only the bracket is taken as a letter and the search goes on right
            // behind it: in "<3 <br>" the break is still found.
            if (end != std::string_view::npos && ReadTag(text.substr(1, end - 1)))
                text.remove_prefix(end + 1);
            else
                Add(TakeLetter(text));
        }
    }

    void Add(char32_t letter)
    {
        if (!IsInvisible(letter))
            m_result.letters.push_back(MakeLetter(letter));
    }

private:
    // A color tag sets the opacity as well, so that one without it makes letters opaque again.
    struct Tint {
        Color color;
        bool colored = false;
    };

    StyledLetter MakeLetter(char32_t letter) const
    {
        const Tint& tint = m_tints.back();
        return {.letter = letter, .icon = StyledLetter::NO_ICON, .size = m_sizes.back(), .color = tint.color, .colored = tint.colored};
    }

    // Whether it is one of ours.
    bool ReadTag(std::string_view tag)
    {
        if (tag == "b" || tag == "/b" || tag == "i" || tag == "/i")
            return true;
        if (tag == "br")
            return Add('\n'), true;
        // Both kinds lie on one stack, so either closing tag takes back the tint that was set
        // last.
        if (tag == "/color" || tag == "/alpha")
            return Close(m_tints);
        if (tag == "/size")
            return Close(m_sizes);
        if (tag.starts_with("color="))
            return ReadColor(Unquote(tag.substr(6)));
        if (tag.starts_with("alpha="))
            return ReadAlpha(Unquote(tag.substr(6)));
        if (tag.starts_with("size="))
            return ReadSize(Unquote(tag.substr(5)));
        if (tag.starts_with("sprite name="))
            return AddIcon(Unquote(tag.substr(12)));
        return false;
    }

    template <class T> static bool Close(std::vector<T>& open)
    {
        // The first entry stays for good, since MakeLetter reads the last one unasked. A closing
        // tag too many is swallowed without effect.
        if (open.size() > 1)
            open.pop_back();
        return true;
    }

    bool ReadColor(std::string_view value)
    {
        if (const auto named = std::ranges::find(NAMED_COLORS, value, &NamedColor::name); named != std::end(NAMED_COLORS)) {
            m_tints.push_back({named->color, true});
            return true;
        }
        const auto shares = ReadHexadecimal(value);
        if (!shares || shares->size() < 3 || shares->size() > 4)
            return false;
        m_tints.push_back({{shares->at(0), shares->at(1), shares->at(2), shares->size() == 4 ? shares->back() : 1}, true});
        return true;
    }

    bool ReadAlpha(std::string_view value)
    {
        const auto shares = ReadHexadecimal(value);
        if (!shares || shares->size() != 1)
            return false;
        // Starts from the current tint, so the color stays, and so does whether a tag chose it.
        // The new opacity replaces the old one and is not multiplied with it.
        Tint tint = m_tints.back();
        tint.color.a = shares->front();
        m_tints.push_back(tint);
        return true;
    }

    bool ReadSize(std::string_view value)
    {
        const bool isStep = value.starts_with('+') || value.starts_with('-');
        const bool isShare = value.ends_with('%');
        // from_chars refuses a plus but reads a minus as part of the number.
        if (value.starts_with('+'))
            value.remove_prefix(1);
        if (isShare)
            value.remove_suffix(1);
        const auto number = ReadNumber(value);
        if (!number)
            return false;
        // Measured by the text's own size, not by the tag around it. In a text of 30, "+5" gives
        // 35 even inside another "+5", "150%" gives 45, and "-40" ends at 0.
        const float size = isShare ? m_textSize * *number / 100 : isStep ? m_textSize + *number : *number;
        m_sizes.push_back(std::max(size, 0.0F));
        return true;
    }

    bool AddIcon(std::string_view name)
    {
        if (name.empty())
            return false;
        auto& icons = m_result.icons;
        auto known = std::ranges::find(icons, name);
        // Each name is kept once, and names are only added at the end, so the indices in earlier
        // letters stay right.
        if (known == icons.end())
            known = icons.emplace(icons.end(), name);
        StyledLetter icon = MakeLetter(0);
        icon.icon = static_cast<int>(known - icons.begin());
        // Goes around Add, which would drop the letter 0 as invisible.
        m_result.letters.push_back(icon);
        return true;
    }

    float m_textSize;
    StyledText& m_result;
    // Each with what was before any tag at its start.
    std::vector<Tint> m_tints{{}};
    std::vector<float> m_sizes;
};

}

void ReadMarkup(std::string_view text, float size, StyledText& result)
{
    result.letters.clear();
    result.icons.clear();
    MarkupReader(size, result).Read(text);
}

void ReadPlainText(std::string_view text, float size, StyledText& result)
{
    result.letters.clear();
    result.icons.clear();
    MarkupReader reader(size, result);
    while (!text.empty())
        reader.Add(TakeLetter(text));
}

}
