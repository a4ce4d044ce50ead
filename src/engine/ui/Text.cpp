/*
 * Turns a string into pictures of letters in three stages, each kept until it no longer fits.
 * Setters only mark the arrangement as outdated; GetLayout renews the styled letters and their
 * places when somebody asks. Prepare makes stamps from these, in a pixel size that suits the
 * screen, and DrawStamps paints them. Color, alpha and the looks of single letters are applied
 * only while painting, so animating them needs neither a new arrangement nor new stamps.
 */
#include "engine/ui/Text.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/LetterPictures.h"
#include "engine/draw/Picture.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>
#include <cmath>

namespace engine {

static const ComponentType<Text> TYPE;

namespace {

// What grows or shrinks on the screen gets new letters only in steps, each a little larger than needed, and its exact ones when it
// rests. Letters can be shown down to this share of their size without harm.
constexpr float SMALLEST_SHARE = 0.65F;

// Rounds up to the next half power of two: 40 becomes 2^5.5, about 45.3, while 64 stays 64. The
// size must be above 0 for the logarithm.
float GetStep(float size)
{
    constexpr float STEPS_PER_DOUBLING = 2;
    return std::exp2(std::ceil(std::log2(size) * STEPS_PER_DOUBLING) / STEPS_PER_DOUBLING);
}

bool IsAboutEqual(float a, float b) { return std::abs(a - b) <= 0.002F * b; }

// Larger letters are stretched.
constexpr int MOST_PIXELS = 300;

}

void Text::Inject(Container& container)
{
    m_fonts = container.Find<Fonts>();
    m_pictures = container.Find<LetterPictures>();
    // Comes after the fonts are found, because Change tells the element nothing without them.
    Change();
}

void Text::SetText(std::string_view text)
{
    if (text == m_text)
        return;
    m_text = text;
    // Looks belong to letters by number, and those numbers mean other letters in the new text.
    m_looks.clear();
    Change();
}

void Text::Change()
{
    m_isArranged = false;
    if (m_fonts)
        Element::MarkContentChanged(GetObject());
}

void Text::SetMarkup(bool markup)
{
    m_markup = markup;
    Change();
}

void Text::SetEdge(const TextEdge& edge)
{
    m_edge = edge;
    Change();
}

void Text::SetSize(float size)
{
    m_size = size;
    Change();
}

void Text::SetRoom(const Rect& room)
{
    if (room == m_room)
        return;
    m_room = room;
    // Unlike Change, this does not mark the element: a new room alters how the text is arranged,
    // not what the text asks for.
    m_isArranged = false;
}

void Text::SetAlignment(TextAlignment alignment, TextStand stand)
{
    m_alignment = alignment;
    m_stand = stand;
    Change();
}

void Text::Arrange(StyledText& text, TextLayout& layout, Vec2 bounds) const
{
    (m_markup ? ReadMarkup : ReadPlainText)(m_text, m_size, text);
    // The smallest size is passed as a share: 30 for a text of 60 gives 0.5. It is capped at 1,
    // and 1 also stands for no shrinking.
    const TextFormat format{.room = bounds,
        .alignment = m_alignment,
        .stand = m_stand,
        .wrap = m_wrap,
        .smallest = m_smallestSize > 0 && m_size > 0 ? std::min(m_smallestSize / m_size, 1.0F) : 1,
        .shorten = m_shorten,
        .lineStep = m_lineStep,
        .evenDigits = m_evenDigits};
    // Without fonts no places are made, so the letters go as well; MakeStamps looks up a place for
    // each letter.
    if (m_fonts)
        layout.Arrange(text, format, *m_fonts);
    else
        text.letters.clear();
}

const TextLayout& Text::GetLayout() const
{
    if (!m_isArranged) {
        Arrange(m_styled, m_layout, m_room.GetSize());
        m_isArranged = true;
        // Stamps hold places and letter numbers of the former arrangement.
        m_hasStamps = false;
    }
    return m_layout;
}

Vec2 Text::GetMeasuredSize() const { return GetLayout().GetSize(); }

Vec2 Text::Measure(Vec2 bounds) const
{
    // Works on its own copies, so that asking about other bounds leaves the kept arrangement and
    // its stamps alone. Each call arranges the whole text.
    StyledText text;
    TextLayout layout;
    Arrange(text, layout, bounds);
    return layout.GetSize();
}

int Text::GetLetterCount() const
{
    // Fills m_styled if the text has changed since it was last arranged.
    GetLayout();
    return static_cast<int>(m_styled.letters.size());
}

void Text::SetLetterLook(int letter, const LetterLook& look)
{
    // The list only grows here; letters skipped on the way get a plain look.
    m_looks.resize(std::max(m_looks.size(), static_cast<std::size_t>(letter) + 1));
    m_looks[letter] = look;
}

void Text::OnDraw(Painter& painter)
{
    if (!m_pictures || m_color.a <= 0)
        return;
    const Transform& world = GetObject().GetWorld();
    // The longer axis decides, so that text stretched one way has enough pixels in that direction.
    const float scale = std::max(world.right.GetLength(), world.up.GetLength());
    // A scale of 0 would reach the logarithm in GetStep.
    if (scale <= 0)
        return;
    Prepare(scale * painter.GetView().GetPixelsPerUnit());
    DrawStamps(painter, m_stamps.edges);
    DrawStamps(painter, m_stamps.letters);
}

void Text::Prepare(float pixelsPerUnit)
{
    GetLayout();
    // Resting means the same size as at the last drawing. The very first drawing counts as resting
    // too and gets exact letters at once.
    const bool isResting = m_shownPixelsPerUnit == 0 || IsAboutEqual(m_shownPixelsPerUnit, pixelsPerUnit);
    m_shownPixelsPerUnit = pixelsPerUnit;
    const float zoom = pixelsPerUnit / m_stampPixelsPerUnit;
    // While the size changes, stamps made for 2 pixels per unit serve from above 1.3 to below 2.2;
    // at rest they must match within 0.2 percent.
    const bool isSharp = isResting ? IsAboutEqual(zoom, 1) : zoom > SMALLEST_SHARE && zoom < 1.1F;
    // Stamps hold bare pointers to pictures, so they are made anew whenever the drop count has
    // changed.
    if (m_hasStamps && isSharp && m_stampDropCount == m_pictures->GetDropCount())
        return;
    m_stampPixelsPerUnit = isResting ? pixelsPerUnit : GetStep(pixelsPerUnit);
    Stamps stamps = MakeStamps();
    // Until all letters are drawn the text stays as it was, rather than show half of its words.
    m_hasStamps = stamps.areComplete;
    // Incomplete stamps replace the old ones only after a drop, when the old pointers can no
    // longer be relied on. As m_hasStamps stays false, the next drawing tries again.
    if (m_hasStamps || m_stampDropCount != m_pictures->GetDropCount())
        m_stamps = std::move(stamps);
    m_stampDropCount = m_pictures->GetDropCount();
}

Text::Stamps Text::MakeStamps() const
{
    Stamps stamps;
    stamps.letters.reserve(m_styled.letters.size());
    for (std::size_t i = 0; i < m_styled.letters.size(); i++) {
        const StyledLetter& letter = m_styled.letters[i];
        const TextLayout::Place& place = m_layout.GetPlaces()[i];
        // Places are relative to the middle of the room.
        const Vec2 foot = m_room.GetCenter() + place.position;
        const Vec2 middle = foot + Vec2{place.width, TextLayout::DIGIT_HEIGHT * place.size} / 2;
        // The number is the letter's index in the styled text, not among the stamps: blanks and
        // line breaks get no stamp but still count.
        const Stamp stamp{.color = letter.color, .isTinted = !letter.colored, .letter = i, .middle = middle};
        if (letter.IsIcon())
            AddIcon(stamps, stamp, place.size);
        else if (letter.letter != ' ' && letter.letter != '\n' && place.size > 0)
            AddLetter(stamps, stamp, foot, place.size);
    }
    return stamps;
}

void Text::AddIcon(Stamps& stamps, Stamp stamp, float size) const
{
    stamp.picture = m_pictures->GetIcon(m_styled.icons[m_styled.letters[stamp.letter].icon]);
    stamp.area = Rect::Around(stamp.middle, Vec2{1, 1} * TextLayout::ICON_SIZE * size);
    // An icon takes only the alpha of its letter's color. One without a picture is left out and,
    // unlike a letter, does not hold up the rest.
    stamp.color = Color().WithAlpha(stamp.color.a);
    stamp.isTinted = false;
    if (stamp.picture)
        stamps.letters.push_back(stamp);
}

void Text::AddLetter(Stamps& stamps, Stamp stamp, Vec2 foot, float size) const
{
    const StyledLetter& letter = m_styled.letters[stamp.letter];
    // Letters with a size of their own may be growing.
    const float wanted = size * m_stampPixelsPerUnit;
    // Letters of the text's own size get exact pixels, others a step: a wanted 40 becomes 45. The
    // area below depends on size alone, so the picture's pixels change sharpness, not extent.
    const int pixels = std::clamp(static_cast<int>(std::lround(letter.size == m_size ? wanted : GetStep(wanted))), 1, MOST_PIXELS);
    const auto add = [&](std::vector<Stamp>& to, const LetterPicture* picture) {
        if (!picture) {
            stamps.areComplete = false;
            return;
        }
        stamp.picture = picture->picture.get();
        stamp.area = {foot + picture->area.min * size, foot + picture->area.max * size};
        to.push_back(stamp);
    };
    add(stamps.letters, m_pictures->GetLetter(letter.letter, pixels));
    if (m_edge.reach <= 0)
        return;
    // The same stamp now serves for the edge: add sees the lowered foot and the new color, but the
    // middle stays the letter's, so a look moves both together.
    foot.y -= m_edge.drop * size;
    stamp.color = m_edge.color.WithAlpha(m_edge.color.a * letter.color.a);
    stamp.isTinted = false;
    add(stamps.edges, m_pictures->GetEdge(letter.letter, pixels, m_edge.reach));
}

void Text::DrawStamps(Painter& painter, std::span<const Stamp> stamps) const
{
    const Transform& world = GetObject().GetWorld();
    Paint paint{.stacking = {.layer = m_layer, .order = m_order, .depth = GetObject().GetWorldDepth()}};
    for (const Stamp& stamp : stamps) {
        Rect area = stamp.area;
        // A tinted stamp takes the text's color and gives only its alpha; others keep their own
        // color. Both alphas multiply, so 0.5 and 0.5 give 0.25.
        paint.color = stamp.isTinted ? m_color.WithAlpha(m_color.a * stamp.color.a) : stamp.color.WithAlpha(stamp.color.a * m_color.a);
        if (stamp.letter < m_looks.size()) {
            const LetterLook& look = m_looks[stamp.letter];
            const Vec2 middle = stamp.middle + look.offset;
            // Scales around the middle, then shifts: an area from 8 to 12 with its middle at 10,
            // scale 2 and offset 5 becomes 11 to 19.
            area = {middle + (area.min - stamp.middle) * look.scale, middle + (area.max - stamp.middle) * look.scale};
            paint.color.a *= look.alpha;
        }
        if (paint.color.a > 0)
            painter.DrawPicture(*stamp.picture, world, area, paint);
    }
}

}
