/*
 * Loads the fonts of the content folder and compares what they report and draw: which letters
 * exist, which glyph a language gets, how large a mask is, how pairs are spaced and what stands in
 * for a missing file or letter. Drawing takes two steps, from letter to glyph and from glyph to
 * mask. The fixture makes new fonts for each test, so a language set in one does not reach the
 * next.
 */
#include "engine/draw/Fonts.h"
#include "engine/core/Log.h"
#include "tests/Folders.h"
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <numeric>
#include <set>

using namespace engine;

namespace {

// Gives the inked area in whole pixels, with edge pixels counted by their share: two of 128 and
// 127 make one. The start value is a long because its type is the type of the sum.
long CountCovered(const LetterMask& mask) { return std::accumulate(mask.coverage.begin(), mask.coverage.end(), 0l) / 255; }

class FontsTest : public testing::Test {
protected:
    Fonts fonts{CONTENT_FOLDER + "/fonts"};
};

TEST_F(FontsTest, HasEveryLetterOfTheGamesTexts)
{
    std::ifstream file(CONTENT_FOLDER + "/strings/strings.csv");
    ASSERT_TRUE(file);
    StyledText all;
    // The table is read as one text, so its keys and separators have to be in the fonts as well.
    ReadPlainText(std::string(std::istreambuf_iterator<char>(file), {}), 1, all);
    std::set<char32_t> letters{U'★', U'☆', U'×', U'∞', U'…'};
    for (const StyledLetter& letter : all.letters)
        letters.insert(letter.letter);
    letters.erase('\n');
    for (const char32_t letter : letters)
        EXPECT_TRUE(fonts.Has(letter)) << "U+" << std::hex << static_cast<unsigned>(letter);
}

TEST_F(FontsTest, WritesSharedLettersInTheHandOfTheLanguage)
{
    constexpr char32_t BONE = U'骨';
    const LetterMask japanese = fonts.DrawLetter(fonts.GetGlyph(BONE), 40);
    // The glyph has to be fetched again after this, as the language takes part in choosing it for
    // the same code point.
    fonts.SetLanguage("zh-S");
    EXPECT_NE(fonts.DrawLetter(fonts.GetGlyph(BONE), 40).coverage, japanese.coverage);
}

TEST_F(FontsTest, DrawsTheSameLetterInEverySize)
{
    const Fonts::Glyph glyph = fonts.GetGlyph('L');
    const auto small = static_cast<double>(CountCovered(fonts.DrawLetter(glyph, 24)));
    const auto large = static_cast<double>(CountCovered(fonts.DrawLetter(glyph, 96)));
    // Four times the size gives 4 * 4 = 16 times the area. The tolerance leaves room for rounding
    // at the edges.
    EXPECT_NEAR(large / small, 16, 1);
    // The letter stands on its foot: nothing of it lies more than its weight below.
    const LetterMask mask = fonts.DrawLetter(glyph, 96);
    for (int y = static_cast<int>(mask.foot.y) + 3; y < mask.height; y++)
        for (int x = 0; x < mask.width; x++)
            EXPECT_EQ(mask.coverage[static_cast<std::size_t>(y) * mask.width + x], 0);
    EXPECT_GT(CountCovered(fonts.DrawEdge(glyph, 96, 0.1F)), CountCovered(mask));
}

TEST_F(FontsTest, SetsPairsOfLettersCloser)
{
    EXPECT_LT(fonts.GetKerning('A', 'V'), -0.03F);
    EXPECT_EQ(fonts.GetKerning('H', 'H'), 0);
    EXPECT_EQ(fonts.GetKerning('A', U'日'), 0);
}

TEST_F(FontsTest, GoesOnWithoutItsFiles)
{
    // Declared before the fonts, so that it also catches what they log while they are being made.
    const LogCapture log;
    const Fonts none{"nowhere"};
    EXPECT_NO_THROW(none.DrawLetter(none.GetGlyph('A'), 40));
    EXPECT_TRUE(log.Has(LogLevel::Error, "nowhere/Quicksand-Bold.ttf"));
}

TEST_F(FontsTest, ShowsAQuestionMarkForLettersThatNoFontHas)
{
    EXPECT_FALSE(fonts.Has(U'\U0001F388'));
    EXPECT_EQ(fonts.GetGlyph(U'\U0001F388'), fonts.GetGlyph('?'));
}

}
