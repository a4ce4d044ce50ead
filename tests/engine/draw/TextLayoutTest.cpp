/*
 * Lays out short texts with made-up letter widths, so that the expected sizes and line breaks can
 * be worked out by hand. The fixture's Arrange reads the markup into the shared text, lets the
 * layout place the letters and turns the result into a plain string with a bar where a new line
 * starts. Tests compare that string or ask the layout for its size, scale and places, which belong
 * to the latest call of Arrange.
 */
#include "engine/draw/TextLayout.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Every letter is half as wide as high, a 1 only a quarter; A and V stand closer.
class TypewriterWidths : public ILetterWidths {
public:
    // In shares of the letter size: at 10, a Latin letter is 5 wide and a Chinese one 10.
    float GetWidth(char32_t letter) const override { return letter == '1' ? 0.25F : letter > 0x2E80 ? 1 : 0.5F; }
    float GetKerning(char32_t left, char32_t right) const override { return left == 'A' && right == 'V' ? -0.1F : 0; }
};

class TextLayoutTest : public testing::Test {
protected:
    static constexpr float SIZE = 10;

    // The lines that come out, divided by bars.
    std::string Arrange(std::string_view markup, const TextFormat& format)
    {
        ReadMarkup(markup, SIZE, text);
        layout.Arrange(text, format, TypewriterWidths());
        std::string lines;
        // The letters are read after the layout ran, since shortening changes them: the ellipsis
        // is found here though no markup holds it.
        for (std::size_t i = 0; i < text.letters.size(); i++) {
            // y grows upwards, so a letter lower than the one before begins a new line.
            if (i > 0 && layout.GetPlaces()[i].position.y < layout.GetPlaces()[i - 1].position.y)
                lines += '|';
            const char32_t letter = text.letters[i].letter;
            if (letter == U'…')
                lines += "...";
            else if (letter >= 0x80)
                lines += letter == U'。' ? "o" : letter == U'「' ? "[" : "#";
            else if (letter != '\n')
                lines += text.letters[i].IsIcon() ? '*' : static_cast<char>(letter);
        }
        return lines;
    }

    // Where the first letter begins and its foot stands.
    Vec2 GetStart() const { return layout.GetPlaces().front().position; }

    StyledText text;
    TextLayout layout;
};

TEST_F(TextLayoutTest, BreaksLinesWhereTheLanguageAllows)
{
    struct Case {
        const char* text;
        float letters;
        const char* lines;
    };
    const Case cases[]{
        {"one two six", 7, "one two |six"},
        {"one two six", 8, "one two |six"},
        {"one\ntwo", 20, "one|two"},
        {"ab cd !", 5, "ab |cd !"},
        {"well-made", 6, "well-|made"},
        {"5-10", 3, "5-1|0"},
        {"<sprite name=gem> 25 now", 6, "* 25 |now"},
        {"unbreakable", 5, "unbre|akabl|e"},
        // Chinese and Japanese break anywhere, but not before a full stop nor after an opening bracket.
        {"冒険冒険冒険", 8, "####|##"},
        {"冒険冒険。", 8, "###|#o"},
        {"冒険冒「険", 8, "###|[#"},
        // A name in katakana stays whole, and っ with the sound that it doubles.
        {"赤いティルロ", 8, "##|####"},
        {"玉をわって", 8, "##|###"},
        // Korean breaks between words.
        {"레벨 레벨", 6, "## |##"},
    };
    for (const Case& each : cases) {
        // Room is counted in half-wide letters: 8 gives a width of 40, enough for eight Latin
        // letters or four Chinese ones. A height of 0 sets no limit.
        const TextFormat format{.room = {each.letters * SIZE / 2, 0}, .alignment = TextAlignment::Left};
        EXPECT_EQ(Arrange(each.text, format), each.lines) << each.text;
    }
}

TEST_F(TextLayoutTest, CenteredLinesAreAboutEquallyLong)
{
    // Aligned left, the first line takes all 19 characters that fit and leaves one letter alone.
    // The second call, centered by default, splits them into 11 and 9.
    EXPECT_EQ(Arrange("aaa bbb ccc ddd eee f", {.room = {19 * SIZE / 2, 0}, .alignment = TextAlignment::Left}), "aaa bbb ccc ddd eee |f");
    EXPECT_EQ(Arrange("aaa bbb ccc ddd eee f", {.room = {19 * SIZE / 2, 0}}), "aaa bbb ccc |ddd eee f");
}

TEST_F(TextLayoutTest, StandsWhereItIsAligned)
{
    // Digits are centered on the middle of the line, so the foot stands half their height below
    // it.
    constexpr float BELOW_MIDDLE = TextLayout::DIGIT_HEIGHT / 2 * SIZE;
    const Vec2 room{100, 60};
    struct Case {
        TextAlignment alignment;
        TextStand stand;
        Vec2 start;
    };
    // The room lies around the origin, from -50 to 50 and from -30 to 30. The text is 20 wide and
    // 10 high, so on the right it starts at 50 - 20 = 30, and at the top its middle is at 30 - 5 =
    // 25.
    const Case cases[]{
        {TextAlignment::Left, TextStand::Top, {-50, 25 - BELOW_MIDDLE}},
        {TextAlignment::Center, TextStand::Middle, {-10, -BELOW_MIDDLE}},
        {TextAlignment::Right, TextStand::Bottom, {30, -25 - BELOW_MIDDLE}},
    };
    for (const Case& each : cases) {
        Arrange("abcd", {.room = room, .alignment = each.alignment, .stand = each.stand});
        EXPECT_NEAR(GetStart().x, each.start.x, 0.001F);
        EXPECT_NEAR(GetStart().y, each.start.y, 0.001F);
        EXPECT_EQ(layout.GetSize(), Vec2(20, 10));
    }
    // Without a room, a text begins, ends or is centered where it stands.
    Arrange("abcd", {.alignment = TextAlignment::Right});
    EXPECT_NEAR(GetStart().x, -20, 0.001F);
}

TEST_F(TextLayoutTest, ShrinksUntilItFits)
{
    Arrange("abcd", {.room = {10, 0}, .wrap = false, .smallest = 0.2F});
    EXPECT_NEAR(layout.GetScale(), 0.5F, 0.01F);
    EXPECT_LE(layout.GetSize().x, 10.001F);

    // Wrapped words become smaller rather than cut, and all lines together keep within the height.
    EXPECT_EQ(Arrange("unbreakable a", {.room = {40, 0}, .smallest = 0.2F}), "unbreakable |a");
    Arrange("aa bb cc dd", {.room = {25, 12}, .smallest = 0.2F});
    EXPECT_LE(layout.GetSize().y, 12.001F);
    // All words on one line would need 25 / 55, about 0.45. Two lines, 20 high together, fit at 12
    // / 20 = 0.6.
    EXPECT_GT(layout.GetScale(), 0.5F);

    // To fit, the text would need 0.5, but it stops at the smallest scale and sticks out.
    Arrange("abcd", {.room = {10, 0}, .wrap = false, .smallest = 0.8F});
    EXPECT_FLOAT_EQ(layout.GetScale(), 0.8F);
}

TEST_F(TextLayoutTest, EndsInAnEllipsisWhenItCannotFit)
{
    EXPECT_EQ(Arrange("Bartholomew", {.room = {30, 0}, .wrap = false, .shorten = true}), "Barth...");
    EXPECT_EQ(Arrange("Bart", {.room = {30, 0}, .wrap = false, .shorten = true}), "Bart");
    // Two lines of 10 fit into 23 and a third does not; bbb and the ellipsis fill the width of 20
    // exactly.
    EXPECT_EQ(Arrange("aaa bbb ccc ddd", {.room = {20, 23}, .alignment = TextAlignment::Left, .shorten = true}), "aaa |bbb...");
    EXPECT_LE(layout.GetSize().x, 20.001F);
    // The ellipsis stays even where there is no room for it.
    EXPECT_EQ(Arrange("W", {.room = {1, 1}, .wrap = false, .shorten = true}), "...");
    EXPECT_EQ(Arrange("Bartholomew\nJunior", {.room = {30, 0}, .wrap = false, .shorten = true}), "Barth...");
}

TEST_F(TextLayoutTest, MindsPairsSizesAndDigits)
{
    Arrange("AV", {});
    // 5 + 5, less a tenth of the size for the pair.
    EXPECT_FLOAT_EQ(layout.GetSize().x, 9);
    Arrange("a<size=20>b", {});
    EXPECT_FLOAT_EQ(layout.GetSize().x, 15);
    EXPECT_FLOAT_EQ(layout.GetSize().y, 20);
    // By GetWidth alone this text would be 15 wide and the next one 25; evenDigits makes them
    // equal.
    Arrange("11:11", {.evenDigits = true});
    const float ones = layout.GetSize().x;
    Arrange("22:22", {.evenDigits = true});
    EXPECT_FLOAT_EQ(layout.GetSize().x, ones);
    Arrange("", {.room = {10, 10}, .shorten = true});
    EXPECT_EQ(layout.GetSize(), Vec2());
}

}
