/*
 * Finds the font for a letter and caches what is known of it: glyph, width, kerning and shapes.
 * Find tries the Latin, the Cyrillic and the present Asian font in turn and packs font and letter
 * into one Glyph, which the drawing methods take apart again. Fonts are opened when first needed,
 * though SetLanguage can start on the Asian one earlier, on another thread. A glyph has to be
 * looked up before its shape is asked for, since GetShape opens no font.
 */
#include "engine/draw/Fonts.h"
#include "engine/core/Log.h"
#include "engine/draw/FontFile.h"

namespace engine {

namespace {

constexpr char32_t UNKNOWN_LETTER = '?';
// Unicode ends at 0x10FFFF, which fits into 21 bits; the font's index stands above them. Letter
// 0x41 in font 2 is 0x400041.
constexpr int LETTER_BITS = 21;
constexpr std::uint32_t LETTER_MASK = (1u << LETTER_BITS) - 1;

// Letters are made from masks of these sizes. The small one does for nearly all texts and is quick to make.
constexpr int SMALL_MASK = 64;
constexpr int LARGE_MASK = 112;
constexpr float LARGE_LETTER = 70;

// All fonts are brought to the weight that reads well on a colorful grid.
const FontFile::Source SOURCES[]{
    {.file = "Quicksand-Bold.ttf", .grown = 0.018F},
    {.file = "NotoSans-Regular.ttf", .grown = 0.029F},
    {.file = Fonts::ASIAN_FONT, .index = 0, .grown = 0.017F, .hasKerning = false},
    {.file = Fonts::ASIAN_FONT, .index = 1, .grown = 0.017F, .hasKerning = false},
    {.file = Fonts::ASIAN_FONT, .index = 2, .grown = 0.017F, .hasKerning = false},
    {.file = Fonts::ASIAN_FONT, .index = 3, .grown = 0.017F, .hasKerning = false},
};

}

Fonts::Fonts(std::filesystem::path fontFolder)
    : m_folder(std::move(fontFolder))
{
}

Fonts::~Fonts() = default;

void Fonts::SetLanguage(std::string_view language)
{
    // The test for zh-T has to come before the prefix zh, which would take it too.
    const FontIndex font = language.starts_with("ko") ? Korean
        : language == "zh-T"                          ? TraditionalChinese
        : language.starts_with("zh")                  ? SimplifiedChinese
                                                      : Japanese;
    if (font != m_asianFont) {
        m_asianFont = font;
        // Letters and kernings may stem from the former Asian font. Shapes can stay, as their
        // glyphs name the font.
        m_letters.clear();
        m_kernings.clear();
    }
    if (!m_fonts[font])
        m_opening = std::async(std::launch::async, [this, font] { return Open(font); });
}

std::unique_ptr<FontFile> Fonts::Open(FontIndex index) const
{
    FontFile::Source source = SOURCES[index];
    source.file = m_folder / source.file;
    return std::make_unique<FontFile>(source);
}

const FontFile* Fonts::GetFont(FontIndex index) const
{
    std::unique_ptr<FontFile>& font = m_fonts[index];
    // A font that has failed is neither tried nor logged again.
    if (font || m_isMissing[index])
        return font.get();
    try {
        // Getting the future's result throws again what the thread threw, so both ways of opening
        // end in the same catch.
        font = index == m_asianFont && m_opening.valid() ? m_opening.get() : Open(index);
    } catch (const std::exception& error) {
        // The game can be played without some of its letters.
        m_isMissing[index] = true;
        LogError(error.what());
    }
    return font.get();
}

const Fonts::Letter& Fonts::Find(char32_t letter) const
{
    if (const auto known = m_letters.find(letter); known != m_letters.end())
        return known->second;
    for (const FontIndex index : {Latin, Cyrillic, m_asianFont})
        if (const FontFile* font = GetFont(index); font && font->Has(letter))
            return m_letters[letter] = {static_cast<Glyph>(index) << LETTER_BITS | letter, font->GetWidth(letter)};
    // The question mark's entry is stored under the missing letter as well. Without the test, a
    // missing question mark would look for itself without end.
    return m_letters[letter] = letter == UNKNOWN_LETTER ? Letter() : Find(UNKNOWN_LETTER);
}

// A replaced letter carries the question mark's 0x3F in the lower bits.
bool Fonts::Has(char32_t letter) const { return (GetGlyph(letter) & LETTER_MASK) == letter; }

float Fonts::GetKerning(char32_t left, char32_t right) const
{
    const auto [known, isNew] = m_kernings.try_emplace(static_cast<std::uint64_t>(left) << 32 | right, 0);
    if (!isNew)
        return known->second;
    // Letters from different fonts keep the 0 put in above.
    const Glyph font = GetGlyph(left) >> LETTER_BITS;
    if (const FontFile* file = GetFont(static_cast<FontIndex>(font)); file && font == GetGlyph(right) >> LETTER_BITS)
        known->second = file->GetKerning(left, right);
    return known->second;
}

const LetterShape& Fonts::GetShape(Glyph glyph, float pixels) const
{
    // Exactly 70 pixels still use the small mask.
    const bool isLarge = pixels > LARGE_LETTER;
    const auto find = [&]() -> Shape& {
        // Held for the lookup alone, so that several letters can be drawn at once. The reference
        // is used afterwards, so the map must keep its entries in place.
        const std::lock_guard lock(m_shapesMutex);
        return (isLarge ? m_largeShapes : m_shapes)[glyph];
    };
    Shape& known = find();
    // Another thread that wants the same shape waits here until it is drawn.
    std::call_once(known.drawn, [&] {
        const int size = isLarge ? LARGE_MASK : SMALL_MASK;
        // Whoever has the glyph has opened its font.
        const FontFile* font = m_fonts[glyph >> LETTER_BITS].get();
        const LetterMask nothing{.size = static_cast<float>(size), .width = 1, .height = 1, .coverage = {0}};
        known.shape.emplace(font ? font->Draw(glyph & LETTER_MASK, size) : nothing);
    });
    return *known.shape;
}

LetterMask Fonts::DrawLetter(Glyph glyph, float pixels) const { return GetShape(glyph, pixels).Draw(pixels, SOURCES[glyph >> LETTER_BITS].grown, 0); }

LetterMask Fonts::DrawEdge(Glyph glyph, float pixels, float reach) const
{
    return GetShape(glyph, pixels).Draw(pixels, SOURCES[glyph >> LETTER_BITS].grown, reach);
}

}
