/*
 * Measures and draws the letters of one font with SDL_ttf. The font is open twice: one handle
 * stays at a large size and yields widths and kerning as shares of that size, the other changes
 * its size for drawing, under a mutex. The measuring side fills a cache without a lock, so it
 * belongs to one thread.
 */
#include "engine/draw/FontFile.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

constexpr int MEASURING_SIZE = 1000;

// The library lets only one thread at a time open or close fonts.
std::mutex openingMutex;

// Must be called with openingMutex held.
TTF_Font* Open(const FontFile::Source& source, int size)
{
    TTF_Font* font = TTF_OpenFontIndex(source.file.c_str(), size, source.index);
    if (!font)
        throw std::runtime_error(source.file.string() + ": the font cannot be read: " + TTF_GetError());
    // Hinting would fit the letters to the pixel grid, and their shares would differ from size to
    // size.
    TTF_SetFontHinting(font, TTF_HINTING_NONE);
    return font;
}

// The letter 0xE9 takes two bytes: 0xE9 >> 6 is 3, which gives 0xC3, and the lower six bits, 0x29,
// give 0xA9.
void AppendUtf8(std::string& text, char32_t letter)
{
    const auto add = [&](char32_t bits) { text.push_back(static_cast<char>(bits)); };
    const auto addRest = [&](int shift) { add(0x80 | (letter >> shift & 0x3F)); };
    if (letter < 0x80)
        return add(letter);
    if (letter < 0x800)
        return add(0xC0 | letter >> 6), addRest(0);
    if (letter < 0x10000)
        return add(0xE0 | letter >> 12), addRest(6), addRest(0);
    add(0xF0 | letter >> 18), addRest(12), addRest(6), addRest(0);
}

}

FontFile::FontFile(const Source& source)
    : m_source(source)
{
    const std::lock_guard lock(openingMutex);
    if (TTF_Init() != 0)
        throw std::runtime_error(std::string("the font library does not start: ") + TTF_GetError());
    m_measuring = Open(source, MEASURING_SIZE);
    m_drawing = Open(source, MEASURING_SIZE);
}

FontFile::~FontFile()
{
    const std::lock_guard lock(openingMutex);
    // Fonts have to be closed before TTF_Quit, which answers the TTF_Init of the constructor.
    TTF_CloseFont(m_drawing);
    TTF_CloseFont(m_measuring);
    TTF_Quit();
}

bool FontFile::Has(char32_t letter) const { return TTF_GlyphIsProvided32(m_measuring, letter) != 0; }

float FontFile::GetWidth(char32_t letter) const
{
    int width = 0;
    TTF_GlyphMetrics32(m_measuring, letter, nullptr, nullptr, nullptr, nullptr, &width);
    // A measured 560 with 0.018 grown on either side gives 0.56 + 0.036 = 0.596.
    return static_cast<float>(width) / MEASURING_SIZE + 2 * m_source.grown;
}

// The library tells no distances between letters, but it measures words. Only with blanks around them does it count the
// room that letters take, rather than what is drawn of them.
float FontFile::GetKerning(char32_t left, char32_t right) const
{
    if (!m_source.hasKerning)
        return 0;
    const char32_t pair[]{left, right};
    // Both sums hold four blanks, which cancel out. With 500 for two blanks, letters of 600 and
    // 700 and a kerning of -40, it is 1760 + 500 against 1100 + 1200, so -0.04.
    const int together = MeasureBetweenBlanks({pair, 2}) + MeasureAlone(0);
    const int apart = MeasureAlone(left) + MeasureAlone(right);
    return static_cast<float>(together - apart) / MEASURING_SIZE;
}

int FontFile::MeasureAlone(char32_t letter) const
{
    const auto [known, isNew] = m_alone.try_emplace(letter, 0);
    if (isNew)
        known->second = MeasureBetweenBlanks({&letter, letter ? 1U : 0U});
    return known->second;
}

int FontFile::MeasureBetweenBlanks(std::u32string_view letters) const
{
    std::string text = " ";
    for (const char32_t letter : letters)
        AppendUtf8(text, letter);
    text += ' ';
    int width = 0;
    TTF_SizeUTF8(m_measuring, text.c_str(), &width, nullptr);
    return width;
}

LetterMask FontFile::Draw(char32_t letter, int pixels) const
{
    LetterMask mask{.size = static_cast<float>(pixels)};
    // The size belongs to the handle, so nobody else may change it until the picture and the
    // metrics are taken.
    const std::lock_guard lock(m_drawingMutex);
    TTF_SetFontSize(m_drawing, pixels);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(m_drawing, letter, {255, 255, 255, 255});
    // A letter without any ink, such as a blank.
    if (!surface)
        return {.size = mask.size, .width = 1, .height = 1, .coverage = {0}};
    int left = 0;
    int top = 0;
    TTF_GlyphMetrics32(m_drawing, letter, &left, nullptr, nullptr, &top, nullptr);
    mask.width = surface->w;
    mask.height = surface->h;
    // The picture begins with the letter's place, unless the letter reaches out to the left or above the font's height.
    const int ascent = TTF_FontAscent(m_drawing);
    // A left of -3 and a top of 70 with an ascent of 60 put the foot at (3, 70).
    mask.foot = {static_cast<float>(std::max(-left, 0)), static_cast<float>(std::max(top, ascent))};
    mask.coverage.reserve(static_cast<std::size_t>(mask.width) * mask.height);
    for (int y = 0; y < surface->h; y++) {
        // Rows are pitch bytes apart, which may be more than their pixels take.
        const auto* row
            = reinterpret_cast<const Uint32*>(static_cast<const std::uint8_t*>(surface->pixels) + static_cast<std::size_t>(y) * surface->pitch);
        // The letter is drawn in plain white, so the alpha in the top byte tells how much of a
        // pixel it covers.
        for (int x = 0; x < surface->w; x++)
            mask.coverage.push_back(static_cast<std::uint8_t>(row[x] >> 24));
    }
    SDL_FreeSurface(surface);
    return mask;
}

}
