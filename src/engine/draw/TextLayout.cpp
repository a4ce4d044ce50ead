/*
 * Breaks a styled text into lines, shrinks or shortens it to fit its room, and gives each letter a
 * place. Letters are measured once at full size, and a smaller scale is tried by enlarging the
 * room instead; the scale itself goes only into the final size and places. Breaking leaves its
 * result in m_lines, which the later steps read, so a search over several widths or scales must
 * break once more for the one it chooses.
 */
#include "engine/draw/TextLayout.h"
#include <algorithm>
#include <limits>
#include <string_view>
#include <utility>

namespace engine {

namespace {

constexpr float WITHOUT_BOUNDS = std::numeric_limits<float>::infinity();
constexpr char32_t ELLIPSIS = U'…';
// A hair of room, so that rounding never breaks a line that was measured to fit.
constexpr float TOLERANCE = 1.0001F;

// Signs that must not begin a line, and signs that must not end one.
constexpr std::u32string_view NEVER_FIRST
    = U"、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】〗〙’”…‥ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.!?:;)]}%»";
constexpr std::u32string_view NEVER_LAST = U"（［｛〔〈《「『【〖〘‘“([{«っ";

bool Contains(std::u32string_view letters, char32_t letter) { return letters.find(letter) != letters.npos; }
bool IsBlank(char32_t letter) { return letter == ' ' || letter == U'\u3000'; }
bool IsDigit(char32_t letter) { return letter >= '0' && letter <= '9'; }

// Chinese and Japanese run on without blanks; Korean has them.
bool IsWrittenWithoutBlanks(char32_t letter)
{
    return (letter >= 0x2E80 && letter < 0xA000) || (letter >= 0xF900 && letter < 0xFB00) || (letter >= 0xFF00 && letter < 0xFFF0)
        || (letter >= 0x20000 && letter < 0x40000);
}

// Japanese writes names and foreign words with them, which are read as one.
bool IsKatakana(char32_t letter) { return (letter >= U'ァ' && letter <= U'ヺ') || letter == U'ー'; }

// The first rule that applies decides, and what none of them covers stays together, such as two
// Latin letters. A blank on the right refuses, so that a run of blanks stays whole at the end of
// its line.
bool MayBreakBetween(const StyledLetter& left, const StyledLetter& right, bool leftFollowsIcon)
{
    if (Contains(NEVER_FIRST, right.letter) || IsBlank(right.letter))
        return false;
    // An icon stays with its number.
    if (IsBlank(left.letter))
        return !leftFollowsIcon;
    // "10-20" stays whole, while "well-known" may break after the hyphen.
    if (left.letter == '-' || left.letter == U'–')
        return !IsDigit(right.letter);
    if (IsKatakana(left.letter) && IsKatakana(right.letter))
        return false;
    return (IsWrittenWithoutBlanks(left.letter) || IsWrittenWithoutBlanks(right.letter)) && !Contains(NEVER_LAST, left.letter);
}

float Bound(float room) { return room > 0 ? room * TOLERANCE : WITHOUT_BOUNDS; }

}

void TextLayout::Arrange(StyledText& text, const TextFormat& format, const ILetterWidths& widths)
{
    Measure(text, format, widths);
    m_scale = 1;
    const bool fits = Fits(text, format, 1) || (format.smallest < 1 && Shrink(text, format));
    if (!fits && format.shorten)
        Shorten(text, format, widths);
    if (fits && format.wrap && format.room.x > 0 && format.alignment == TextAlignment::Center)
        Balance(text, Bound(format.room.x) / m_scale);
    m_size = MeasureLines(format, m_lines.size()) * m_scale;
    PlaceLetters(text, format);
}

void TextLayout::Measure(const StyledText& text, const TextFormat& format, const ILetterWidths& widths)
{
    const float digitWidth = format.evenDigits ? widths.GetWidth('0') : 0;
    m_letters.clear();
    for (std::size_t i = 0; i < text.letters.size(); i++) {
        const StyledLetter& from = text.letters[i];
        Letter& letter = m_letters.emplace_back();
        letter.endsLine = from.letter == '\n';
        letter.isBlank = letter.endsLine || IsBlank(from.letter);
        if (letter.endsLine)
            continue;
        letter.width = from.size * (from.IsIcon() ? ICON_SIZE : widths.GetWidth(from.letter));
        // If '0' is 30 wide and '1' is 20, the '1' gets a width of 30 and an inset of 5 on either
        // side.
        if (format.evenDigits && IsDigit(from.letter)) {
            letter.inset = (digitWidth * from.size - letter.width) / 2;
            letter.width = digitWidth * from.size;
        }
        if (i == 0)
            continue;
        const StyledLetter& before = text.letters[i - 1];
        if (!from.IsIcon() && !before.IsIcon() && !(format.evenDigits && (IsDigit(from.letter) || IsDigit(before.letter))))
            letter.kerning = widths.GetKerning(before.letter, from.letter) * std::min(from.size, before.size);
        m_letters[i - 1].mayBreakAfter = MayBreakBetween(before, from, i > 1 && text.letters[i - 2].IsIcon());
    }
}

bool TextLayout::BreakLines(const StyledText& text, float room)
{
    m_lines.clear();
    bool areWordsWhole = true;
    for (std::size_t begin = 0; begin < m_letters.size();) {
        begin = AddLine(text, begin, room);
        const Line& line = m_lines.back();
        const Letter& last = m_letters[line.end - 1];
        areWordsWhole &= line.width <= room && (line.end == m_letters.size() || last.endsLine || last.mayBreakAfter);
    }
    return areWordsWhole;
}

// Returns where the next line begins.
std::size_t TextLayout::AddLine(const StyledText& text, std::size_t begin, float room)
{
    Line line{.begin = begin, .end = begin};
    Line upToBreak = line;
    float width = 0;
    for (std::size_t i = begin; i < m_letters.size(); i++) {
        const Letter& letter = m_letters[i];
        width += letter.width + (i > begin ? letter.kerning : 0);
        // Blanks may hang over the edge. The first letter is taken however wide it is, so that
        // every line moves on and the loop in BreakLines ends.
        if (!letter.isBlank && width > room && i > begin) {
            // A word longer than the whole line is cut where the line ends.
            m_lines.push_back(upToBreak.end > begin ? upToBreak : line);
            return m_lines.back().end;
        }
        line.end = i + 1;
        line.size = std::max(line.size, text.letters[i].size);
        if (!letter.isBlank)
            line.width = width;
        if (letter.endsLine)
            break;
        if (letter.mayBreakAfter)
            upToBreak = line;
    }
    m_lines.push_back(line);
    return line.end;
}

// At scale 0.5 a room 400 wide takes lines that are 800 wide at full size. Without wrapping only
// newlines break, and the width is judged by the measured size.
bool TextLayout::Fits(const StyledText& text, const TextFormat& format, float scale)
{
    const Vec2 room{Bound(format.room.x) / scale, Bound(format.room.y) / scale};
    const bool areWordsWhole = BreakLines(text, format.wrap ? room.x : WITHOUT_BOUNDS);
    const Vec2 size = MeasureLines(format, m_lines.size());
    return areWordsWhole && size.x <= room.x && size.y <= room.y;
}

// Halves the range between the smallest share, not yet tried, and 1, which Arrange has found too
// large. From 0.5 the first try is 0.75, and seven steps narrow the range to 0.004.
bool TextLayout::Shrink(const StyledText& text, const TextFormat& format)
{
    constexpr int STEPS = 7;
    float fitting = format.smallest;
    float tooLarge = 1;
    for (int i = 0; i < STEPS; i++) {
        const float middle = (fitting + tooLarge) / 2;
        (Fits(text, format, middle) ? fitting : tooLarge) = middle;
    }
    m_scale = fitting;
    // The last try may have been another scale, so the lines are broken again. This fails only if
    // even the smallest share is too large.
    return Fits(text, format, m_scale);
}

// Searches by halving for a narrower width, down to half the room, that keeps the number of lines
// and cuts no word. The lines must already fit the given room, as it is the answer if no try
// succeeds.
void TextLayout::Balance(const StyledText& text, float room)
{
    const std::size_t count = m_lines.size();
    if (count < 2)
        return;
    constexpr int STEPS = 6;
    float enough = room;
    float tooNarrow = room / 2;
    for (int i = 0; i < STEPS; i++) {
        const float middle = (enough + tooNarrow) / 2;
        (BreakLines(text, middle) && m_lines.size() == count ? enough : tooNarrow) = middle;
    }
    BreakLines(text, enough);
}

void TextLayout::Shorten(StyledText& text, const TextFormat& format, const ILetterWidths& widths)
{
    const Vec2 room{Bound(format.room.x) / m_scale, Bound(format.room.y) / m_scale};
    const auto tooLong = std::ranges::find_if(m_lines, [&room](const Line& line) { return line.width > room.x; });
    // Keeps the lines up to the first that is too wide. If none is, the sum is one more than there
    // are lines, and min corrects it.
    std::size_t count = std::min(m_lines.size(), static_cast<std::size_t>(tooLong - m_lines.begin()) + 1);
    while (count > 1 && MeasureLines(format, count).y > room.y)
        count--;
    // Every line fits, so only a word was cut, and the text stays as it is.
    if (count == 0 || (count == m_lines.size() && tooLong == m_lines.end()))
        return;

    m_lines.resize(count);
    Line& last = m_lines.back();
    const float ellipsisWidth = widths.GetWidth(ELLIPSIS);
    // At least the last letter goes, and no blank stands before the ellipsis.
    const std::size_t end = std::exchange(last.end, last.begin);
    last.width = 0;
    float width = 0;
    // In a room of 100, with letters 30 wide and an ellipsis of 20, 60 + 20 fits after two letters
    // but 90 + 20 does not after three, so two stay. If none fits, the ellipsis stands alone.
    for (std::size_t i = last.begin; i + 1 < end && width <= room.x; i++) {
        width += m_letters[i].width + (i > last.begin ? m_letters[i].kerning : 0);
        if (!m_letters[i].isBlank && width + ellipsisWidth * text.letters[i + 1].size <= room.x) {
            last.end = i + 1;
            last.width = width;
        }
    }

    // The ellipsis looks like the first letter that it stands for.
    text.letters.resize(last.end + 1);
    m_letters.resize(last.end + 1);
    StyledLetter& ellipsis = text.letters.back();
    ellipsis.letter = ELLIPSIS;
    ellipsis.icon = StyledLetter::NO_ICON;
    m_letters.back() = {.width = ellipsisWidth * ellipsis.size};
    last.width += m_letters.back().width;
    last.end++;
}

Vec2 TextLayout::MeasureLines(const TextFormat& format, std::size_t count) const
{
    if (count == 0)
        return {};
    // Steps run from middle to middle, so half of the first and of the last line are added: two
    // lines of size 50 with a step of 1.2 give 50 + 60 = 110.
    Vec2 size{0, (m_lines.front().size + m_lines[count - 1].size) / 2};
    for (std::size_t i = 0; i < count; i++) {
        size.x = std::max(size.x, m_lines[i].width);
        if (i > 0)
            size.y += format.lineStep * (m_lines[i - 1].size + m_lines[i].size) / 2;
    }
    return size;
}

void TextLayout::PlaceLetters(const StyledText& text, const TextFormat& format)
{
    // From -1, left or below, to 1, right or above.
    const float side = static_cast<float>(format.alignment) - 1;
    // The text's upper edge, with y upwards from the middle of the room: a text 110 high in a room
    // of 200 begins at 100, 55 or 10.
    const float top = format.stand == TextStand::Top ? format.room.y / 2
        : format.stand == TextStand::Middle          ? m_size.y / 2
                                                     : m_size.y - format.room.y / 2;
    m_places.clear();
    float middle = top;
    float above = 0;
    for (const Line& line : m_lines) {
        // Must step just as MeasureLines counts: from 55, two lines of size 50 have their middles
        // at 30 and -30.
        middle -= m_scale * (&line == &m_lines.front() ? line.size : format.lineStep * (above + line.size)) / 2;
        above = line.size;
        const float foot = middle - DIGIT_HEIGHT / 2 * line.size * m_scale;
        // Left gives -room / 2, center -width / 2, and right room / 2 - width.
        float x = side * format.room.x / 2 - (side + 1) * line.width * m_scale / 2;
        // The lines cover the letters without gaps, blanks and newlines included, so places and
        // letters share their indices.
        for (std::size_t i = line.begin; i < line.end; i++) {
            const Letter& letter = m_letters[i];
            x += i > line.begin ? letter.kerning * m_scale : 0;
            m_places.push_back({{x + letter.inset * m_scale, foot}, text.letters[i].size * m_scale, (letter.width - 2 * letter.inset) * m_scale});
            x += letter.width * m_scale;
        }
    }
}

}
