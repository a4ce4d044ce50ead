#include "engine/ui/Backdrop.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"

namespace engine {

static const ComponentType<Backdrop> TYPE;

void Backdrop::Inject(Container& container)
{
    m_pictures = &container.Get<Pictures>();
    SetPicture(m_picture);
}

void Backdrop::SetPicture(ImageName picture)
{
    m_picture = picture;
    // Before it has its services it only remembers the name.
    if (m_pictures)
        m_shown = &m_pictures->Get(picture);
}

Vec2 Backdrop::Measure(Vec2) const { return m_shown ? m_shown->GetSize() : Vec2(); }

void Backdrop::OnDraw(Painter& painter)
{
    const Transform& world = GetObject().GetWorld();
    const Vec2 size = m_shown->GetSize();
    // Without their soft rims, neighbours meet without a line between them.
    const float left = 1 / size.x;
    const float right = 1 - left;
    const int copies = static_cast<int>(std::ceil((m_room.GetSize().x / size.x - 1) / 2));
    for (int i = -copies; i <= copies; ++i) {
        const Vec2 corner{m_room.GetCentre().x + (static_cast<float>(i) - .5f) * size.x, m_room.min.y};
        const Paint paint{.colour = m_colour, .flipX = i % 2 != 0};
        painter.DrawPicture(*m_shown, world, {corner, corner + size}, paint, {{left, 0}, {right, 1}});
        const float top = corner.y + size.y;
        if (m_fillsAbove && top < m_room.max.y)
            painter.DrawPicture(
                *m_shown, world, {{corner.x, top - 2}, {corner.x + size.x, m_room.max.y}}, paint, {{left, 1 - 2 / size.y}, {right, 1 - 1 / size.y}});
    }
}

}
