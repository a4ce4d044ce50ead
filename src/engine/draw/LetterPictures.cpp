#include "engine/draw/LetterPictures.h"
#include "engine/core/Log.h"
#include "engine/draw/Pictures.h"
#include <cmath>

namespace engine {

namespace {

// Reaches are kept in steps this fine.
constexpr float REACH_STEPS = 200;

// More than the fullest screen of Chinese texts needs.
constexpr std::size_t MANY_LETTERS = 1500;
constexpr std::uint64_t FRAMES_UNTIL_OLD = 600;

}

LetterPictures::LetterPictures(Pictures& pictures, const Fonts& fonts)
    : m_pictures(pictures)
    , m_fonts(fonts)
    , m_losses(pictures.Lost.Listen([this] { DropAll(); }))
{
}

LetterPictures::~LetterPictures() = default;

LetterPictures::Key LetterPictures::MakeKey(Fonts::Glyph glyph, int pixels, int reach)
{
    return static_cast<Key>(glyph) << 32 | static_cast<Key>(pixels) << 8 | static_cast<Key>(reach);
}

const LetterPicture& LetterPictures::GetLetter(char32_t letter, int pixels)
{
    const Fonts::Glyph glyph = m_fonts.GetGlyph(letter);
    LetterPicture& picture = m_letters[MakeKey(glyph, pixels, 0)];
    if (!picture.picture)
        picture = Make(m_fonts.DrawLetter(glyph, static_cast<float>(pixels)), pixels);
    return picture;
}

const LetterPicture& LetterPictures::GetEdge(char32_t letter, int pixels, float reach)
{
    const Fonts::Glyph glyph = m_fonts.GetGlyph(letter);
    const int steps = std::max(static_cast<int>(std::lround(reach * REACH_STEPS)), 1);
    LetterPicture& picture = m_letters[MakeKey(glyph, pixels, steps)];
    if (!picture.picture)
        picture = Make(m_fonts.DrawEdge(glyph, static_cast<float>(pixels), static_cast<float>(steps) / REACH_STEPS), pixels);
    return picture;
}

LetterPicture LetterPictures::Make(const LetterMask& mask, int pixels)
{
    Pixels white{.width = mask.width, .height = mask.height, .rgba = {}};
    white.rgba.resize(mask.coverage.size() * 4, 255);
    for (std::size_t i = 0; i < mask.coverage.size(); i++)
        white.rgba[4 * i + 3] = mask.coverage[i];
    const auto size = static_cast<float>(pixels);
    const Vec2 extent{static_cast<float>(mask.width), static_cast<float>(mask.height)};
    const Vec2 corner{-mask.foot.x, mask.foot.y - extent.y};
    return {m_pictures.Make(white, extent), {corner / size, (corner + extent) / size}};
}

const Picture* LetterPictures::GetIcon(const std::string& name)
{
    const Picture* icon = m_pictures.Find(ImageName("ui/icon-" + name));
    if (!icon)
        LogWarning("a text shows the icon '" + name + "', which does not exist");
    return icon;
}

void LetterPictures::DropAll()
{
    m_letters.clear();
    m_dropCount++;
}

void LetterPictures::Tick()
{
    if (m_letters.size() < MANY_LETTERS)
        return;
    const std::uint64_t frame = m_pictures.GetFrame();
    const auto isOld = [&](const auto& entry) { return entry.second.picture->GetLastPainted() + FRAMES_UNTIL_OLD < frame; };
    if (std::erase_if(m_letters, isOld) > 0)
        m_dropCount++;
}

}
