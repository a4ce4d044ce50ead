#pragma once
#include "engine/core/Name.h"
#include "engine/draw/ILayered.h"
#include "engine/draw/Painter.h"
#include "engine/scene/ITinted.h"
#include "engine/ui/Element.h"
#include <optional>
#include <vector>

namespace engine {

class Pictures;

// Shows a picture in its element's rectangle, or one plain color if it has no picture. Pictures that know their margins, like panels
// and buttons, keep their corners when they are stretched. In the world, without an element, it lies around its object.
class Image : public Component, public IElementContent, public ITinted, public ILayered {
public:
    ImageName GetPicture() const { return m_picture; }
    void SetPicture(ImageName picture);

    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) override { m_color = color; }
    float GetAlpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { m_color.a = alpha; }
    int GetLayer() const override { return m_layer; }
    void SetLayer(int layer) override { m_layer = layer; }
    void SetOrder(int order) override { m_order = order; }

    // From 0, nothing, to 1, all.
    float GetFill() const { return m_fill; }
    void SetFill(float fill) { m_fill = fill; }

    // Which part of the picture is shown, in shares of it from its lower left corner.
    const Rect& GetPart() const { return m_part; }
    void SetPart(const Rect& part) { m_part = part; }

    bool IsFlipped() const { return m_flipX; }
    void SetFlipped(bool flipped) { m_flipX = flipped; }

    Vec2 Measure(Vec2 bounds) const override;
    void SetRoom(const Rect& room) override { m_room = room; }

private:
    void Inject(Container& container) override;
    void OnDraw(Painter& painter) override;
    Rect GetArea() const;
    Rect GetGrown(const Rect& whole) const;
    void DrawCut(Painter& painter, const Rect& area, const Paint& paint) const;

    ImageName m_picture;
    // Without an element, instead of the picture's own size; a width alone keeps the proportions.
    Vec2 m_size;
    int m_layer = 0;
    int m_order = 0;
    Color m_color;
    Blending m_blending = Blending::Normal;
    bool m_flipX = false;
    bool m_flipY = false;
    // Leaves room free rather than change the picture's proportions.
    bool m_keepAspect = false;
    float m_fill = 1;
    FillKind m_fillKind = FillKind::Horizontal;
    bool m_fillReverse = false;
    float m_fillStart = 0;
    Rect m_part = Painter::WHOLE;
    // Cuts the picture to a convex shape, whose corners are shares of the room from its lower left corner.
    std::vector<Vec2> m_shape;
    BOOST_DESCRIBE_CLASS(Image, (Component), (), (),
        (m_picture, m_size, m_layer, m_order, m_color, m_blending, m_flipX, m_flipY, m_keepAspect, m_fill, m_fillKind, m_fillReverse, m_fillStart,
            m_part, m_shape))

    Pictures* m_pictures = nullptr;
    const Picture* m_shown = nullptr;
    // As far as an element has given it one.
    std::optional<Rect> m_room;
};

}
