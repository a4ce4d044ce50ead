#include "engine/Preparation.h"
#include "engine/core/Log.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/PictureSet.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Templates.h"

namespace engine {

namespace {

constexpr char32_t FIRST_LETTER = '!';
constexpr int LETTERS = '~' - '!' + 1;
// Fonts keep one shape for small letters and one for large ones.
constexpr float SIZES[]{1, 100};
constexpr int PICTURES_PER_FRAME = 8;

}

Preparation::Preparation(const Fonts& fonts, Templates& templates, Pictures& pictures)
    : m_fonts(fonts)
    , m_templates(templates)
    , m_pictures(pictures)
    , m_templateNames(templates.List())
    , m_pictureNames(pictures.List("ui"))
{
    std::erase_if(m_templateNames, [](const TemplateName& name) { return name.GetText().starts_with("scenes/"); });
}

void Preparation::Next()
{
    // These are only asked for here, and drawn on threads meanwhile. Nothing holds them, should others need the room.
    for (int i = 0; i < PICTURES_PER_FRAME && !m_pictureNames.empty(); i++) {
        PictureSet(m_pictures, {m_pictureNames.back()});
        m_pictureNames.pop_back();
    }
    if (m_letterCount < LETTERS * static_cast<int>(std::size(SIZES)))
        return PrepareLetter(m_letterCount++);
    if (!m_templateNames.empty()) {
        PrepareTemplate(m_templateNames.back());
        m_templateNames.pop_back();
    }
}

void Preparation::PrepareTemplate(const TemplateName& name) const
{
    try {
        m_templates.GetImages(name);
    } catch (...) {
        LogException("preparing " + name.GetText());
    }
}

void Preparation::PrepareLetter(int number) const
{
    m_fonts.DrawLetter(m_fonts.GetGlyph(FIRST_LETTER + static_cast<char32_t>(number % LETTERS)), SIZES[number / LETTERS]);
}

}
