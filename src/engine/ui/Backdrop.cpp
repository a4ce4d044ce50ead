/*
 * Fills the width of its room with a picture in the middle and further pieces to both sides.
 * SetPicture looks up the picture and the one for the sides, OnDraw goes outwards from the middle
 * in pairs, and DrawPiece works out the area of one piece.
 */
#include "engine/ui/Backdrop.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

namespace engine {

static const ComponentType<Backdrop> TYPE;

void Backdrop::Inject(Container& container)
{
    container.Get(m_pictures);
    // Looks up the name that was set while there were no services yet.
    SetPicture(m_picture);
}

void Backdrop::SetPicture(ImageName picture)
{
    m_picture = picture;
    // Before it has its services it only remembers the name.
    if (!m_pictures)
        return;
    m_shown = &m_pictures->Get(picture);
    m_sides = m_pictures->Find(ImageName(picture.GetText() + "-sides"));
}

Vec2 Backdrop::Measure(Vec2) const { return m_shown ? m_shown->GetSize() : Vec2(); }

void Backdrop::OnDraw(Painter& painter)
{
    const float half = m_shown->GetSize().x / 2;
    const float center = m_room.GetCenter().x;
    DrawPiece(painter, *m_shown, center - half, false);
    // Every other piece is the one that continues the picture, or its mirror image.
    float edge = half;
    // Measured from the middle. In a room of 1080 that is not steady this is 540 + 60 = 600;
    // pieces of 400 begin at 200, so one pair reaches it exactly.
    const float end = m_room.GetSize().x / 2 + (m_isSteady ? 0 : MARGIN);
    for (int i = 1; edge < end; i++) {
        const bool isBetween = i % 2 != 0;
        const Picture& piece = isBetween && m_sides ? *m_sides : *m_shown;
        const float width = piece.GetSize().x;
        DrawPiece(painter, piece, center + edge, isBetween && !m_sides);
        DrawPiece(painter, piece, center - edge - width, isBetween && !m_sides);
        edge += width;
    }
}

void Backdrop::DrawPiece(Painter& painter, const Picture& picture, float x, bool isMirrored) const
{
    const Vec2 size = picture.GetSize();
    const float bottom = m_room.min.y;
    const float top = bottom + size.y;
    // The larger of both tops keeps a picture that is higher than the room from being cut off.
    const Rect area{{x, m_fillsBelow ? bottom - m_room.GetSize().y : bottom}, {x + size.x, m_fillsAbove ? std::max(top, m_room.max.y) : top}};
    painter.DrawExtended(picture, GetObject().GetWorld(), area, bottom, {.color = m_color, .flipX = isMirrored, .isBackground = m_hidesOthers});
}

}
