#include "engine/ui/Image.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

namespace engine {

static const ComponentType<Image> TYPE;

void Image::Inject(Container& container)
{
    container.Get(m_pictures);
    SetPicture(m_picture);
}

void Image::SetPicture(ImageName picture)
{
    m_picture = picture;
    // Before it has its services it only remembers the name.
    if (!m_pictures)
        return;
    m_shown = picture.IsEmpty() ? nullptr : &m_pictures->Get(picture);
    Element::MarkContentChanged(GetObject());
}

Vec2 Image::Measure(Vec2 bounds) const
{
    if (!m_shown)
        return {};
    const Vec2 size = m_shown->GetSize();
    return m_keepAspect && bounds.x > 0 ? size * (bounds.x / size.x) : size;
}

Rect Image::GetArea() const
{
    const Vec2 size = m_shown ? m_shown->GetSize() : m_size;
    if (!m_room)
        return Rect::Around({}, m_size.x <= 0 ? size : m_size.y > 0 ? m_size : size * (m_size.x / size.x));
    if (!m_keepAspect || !m_shown)
        return *m_room;
    const Vec2 room = m_room->GetSize();
    return Rect::Around(m_room->GetCenter(), size * std::min(room.x / size.x, room.y / size.y));
}

void Image::OnDraw(Painter& painter)
{
    if (m_color.a <= 0 || m_fill <= 0)
        return;
    const Transform& world = GetObject().GetWorld();
    const Rect area = GetArea();
    const Paint paint{.stacking = {.layer = m_layer, .order = m_order, .depth = GetObject().GetWorldDepth()},
        .color = m_color,
        .blending = m_blending,
        .flipX = m_flipX,
        .flipY = m_flipY};
    if (!m_shape.empty())
        return DrawCut(painter, area, paint);
    if (!m_shown)
        return painter.DrawPlain(world, area, paint);
    if (m_shown->GetMargins() != Margins() && (m_fill >= 1 || m_fillKind != FillKind::Radial))
        return painter.DrawSliced(*m_shown, world, GetGrown(area), paint);
    if (m_fill < 1)
        return painter.DrawFilled(
            *m_shown, world, area, paint, {.kind = m_fillKind, .amount = m_fill, .reverse = m_fillReverse, .start = m_fillStart});
    painter.DrawPicture(*m_shown, world, area, paint, m_part);
}

// The fill of a bar keeps its round ends: it grows instead of being cut.
Rect Image::GetGrown(const Rect& whole) const
{
    float Vec2::*axis = m_fillKind == FillKind::Vertical ? &Vec2::y : &Vec2::x;
    const float missing = (1 - std::min(m_fill, 1.0F)) * (whole.GetSize().*axis);
    Rect grown = whole;
    if (m_fillReverse)
        grown.min.*axis += missing;
    else
        grown.max.*axis -= missing;
    return grown;
}

void Image::DrawCut(Painter& painter, const Rect& area, const Paint& paint) const
{
    // Few corners, and none at all in most pictures: these keep their memory from frame to frame.
    static thread_local std::vector<MeshPoint> points;
    static thread_local std::vector<int> indices;
    points.clear();
    indices.clear();
    const Vec2 size = area.GetSize();
    for (const Vec2 corner : m_shape) {
        const Vec2 texture{m_flipX ? 1 - corner.x : corner.x, m_flipY ? 1 - corner.y : corner.y};
        points.push_back({.position = GetObject().GetWorld() * (area.min + Vec2{corner.x * size.x, corner.y * size.y}),
            // One color has no edge of its own that could be stretched.
            .texture = m_shown ? texture : Vec2{0.5F, 0.5F}});
    }
    for (int i = 2; i < static_cast<int>(points.size()); i++)
        indices.insert(indices.end(), {0, i - 1, i});
    painter.DrawMesh(m_shown ? *m_shown : m_pictures->GetPlain(), points, indices, paint);
}

}
