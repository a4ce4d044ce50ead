/*
 * Reads marked-up and plain texts into styled letters and compares them with what a player should
 * see. Show flattens the letters to a short string for tests that care about the text alone, while
 * the others look at size, colour and icon of single letters. ReadMarkup interprets tags, and
 * ReadPlainText keeps them as they were typed.
 */
#include "engine/draw/Markup.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr float SIZE = 40;

// The letters as they are shown, with icons as *.
std::string Show(const StyledText& text)
{
    std::string shown;
    for (const StyledLetter& letter : text.letters)
        shown += letter.IsIcon() ? '*' : letter.letter < 0x80 ? static_cast<char>(letter.letter) : '?';
    return shown;
}

StyledText Read(std::string_view text)
{
    StyledText result;
    ReadMarkup(text, SIZE, result);
    return result;
}

TEST(MarkupTest, ShowsWhatIsNoTag)
{
    // Well-formed tags vanish, and so do closing tags that close nothing. What is unknown,
    // malformed or cut off stays in the text as typed.
    const std::pair<const char*, const char*> cases[]{
        {"plain", "plain"},
        {"<b>bold</b> <i>i</i>", "bold i"},
        {"a<br>b", "a\nb"},
        {"I <3 bubbles", "I <3 bubbles"},
        {"<3 > 2", "<3 > 2"},
        {"<shiny>x", "<shiny>x"},
        {"<color=#12>x", "<color=#12>x"},
        {"<color=#GGHHII>x", "<color=#GGHHII>x"},
        {"<size=big>x", "<size=big>x"},
        {"<sprite name=>x", "<sprite name=>x"},
        {"</color></size>x", "x"},
        {"open <color=red", "open <color=red"},
        {"", ""},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(Show(Read(text)), shown) << text;
}

TEST(MarkupTest, GivesEveryLetterTheLookThatTheTagsBeforeItSet)
{
    // Tags stack up, and a closing one returns to the look before the last opening. The first
    // </color> ends only the alpha, so d is opaque red again, and the second ends the red. Sizes
    // with a sign or percentage start from the base of 40 and not from the size in force: g is 45
    // rather than 65, and h is 20. After </size> the letter i is back at 45. An alpha of 33 in hex
    // is 51 / 255 = 0.2.
    const StyledText text = Read("a<color=#FF0000>b<alpha=#33>c</color>d</color>e<size=60>f<size=+5>g<size=50%>h</size>i");
    const auto& letters = text.letters;
    ASSERT_EQ(letters.size(), 9u);
    EXPECT_FALSE(letters[0].colored);
    EXPECT_EQ(letters[1].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(letters[2].color, (Color{1, 0, 0, 0.2F}));
    EXPECT_EQ(letters[3], (StyledLetter{.letter = 'd', .size = SIZE, .color = {1, 0, 0, 1}, .colored = true}));
    EXPECT_FALSE(letters[4].colored);
    EXPECT_EQ(letters[5].size, 60);
    EXPECT_EQ(letters[6].size, SIZE + 5);
    EXPECT_EQ(letters[7].size, SIZE / 2);
    EXPECT_EQ(letters[8].size, SIZE + 5);
}

TEST(MarkupTest, PutsIconsAmongTheLetters)
{
    const StyledText text = Read("<sprite name=trophy> 5 <sprite name=\"gem\"><sprite name=trophy>");
    EXPECT_EQ(Show(text), "* 5 **");
    // A repeated icon is listed once, and its letters share the index. Quotes around a name make
    // no difference.
    EXPECT_EQ(text.icons, (std::vector<std::string>{"trophy", "gem"}));
    EXPECT_EQ(text.letters.front().icon, text.letters.back().icon);
}

TEST(MarkupTest, ReadsNamesOfPlayersAsTheyAre)
{
    StyledText text;
    // The control character and the invisible left-to-right mark are dropped, while the tags stay
    // visible.
    ReadPlainText("<b>Bo</b>\x01\xE2\x80\x8E!", SIZE, text);
    EXPECT_EQ(Show(text), "<b>Bo</b>!");

    // Broken bytes: a lone follower, a cut letter, an overlong slash, half of a pair.
    for (const char* broken : {"\x80", "\xE6\x97", "\xC0\xAF", "\xED\xA0\x80"}) {
        ReadPlainText(broken, SIZE, text);
        ASSERT_FALSE(text.letters.empty());
        EXPECT_EQ(text.letters.front().letter, U'\uFFFD');
    }
    // The same text is used again and holds three letters afterwards, so reading replaces what was
    // there. The balloon lies beyond 16 bits and still has to be one letter.
    ReadPlainText("é日🎈", SIZE, text);
    ASSERT_EQ(text.letters.size(), 3u);
    EXPECT_EQ(text.letters[0].letter, U'é');
    EXPECT_EQ(text.letters[1].letter, U'日');
    EXPECT_EQ(text.letters[2].letter, U'🎈');
}

}
