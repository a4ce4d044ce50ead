#pragma once
#include "engine/core/Name.h"
#include "engine/scene/ITinted.h"
#include "engine/ui/Element.h"

namespace engine {

class Picture;
class Pictures;

// Scenery that has no end. Its picture stands in the middle of the element's lower edge. To both sides it goes on as far as the window
// reaches: with the picture of the same name and the ending "-sides", or else as its own mirror image. Its uppermost line can go on to
// the top, and its lowest one below the element.
class Backdrop : public Component, public IElementContent, public ITinted {
public:
    // So far beyond the window it always goes on, for a camera that shakes. In canvas units.
    static constexpr float MARGIN = 60;

    void SetPicture(ImageName picture);
    float GetAlpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { m_color.a = alpha; }
    void SetColor(const Color& color) override { m_color = color; }

    Vec2 Measure(Vec2 bounds) const override;
    void SetRoom(const Rect& room) override { m_room = room; }

private:
    void Inject(Container& container) override;
    void OnDraw(Painter& painter) override;
    void DrawPiece(Painter& painter, const Picture& picture, float x, bool isMirrored) const;

    ImageName m_picture;
    Color m_color;
    // Whether the uppermost line fills what is above it; hills have nothing but sky there.
    bool m_fillsAbove = false;
    // Whether the lowest line fills as much below the element as that is high.
    bool m_fillsBelow = false;
    // Nothing that it covers is painted, so that the pictures of this screen have all the room. They come back while the backdrop fades.
    bool m_hidesOthers = false;
    // No camera shakes before it, so it ends with the window, and narrow ones need no picture for the sides.
    bool m_isSteady = false;
    BOOST_DESCRIBE_CLASS(Backdrop, (Component), (), (), (m_picture, m_color, m_fillsAbove, m_fillsBelow, m_hidesOthers, m_isSteady))

    Pictures* m_pictures = nullptr;
    const Picture* m_shown = nullptr;
    const Picture* m_sides = nullptr;
    Rect m_room;
};

}
