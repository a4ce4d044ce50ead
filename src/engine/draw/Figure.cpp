/*
 * Draws a figure as separate pictures, one for each part that the player places. SetSkin looks up
 * the rig and a picture with its resting area for each image; OnAnimate moves the clip on, and
 * OnDraw joins the parts to those pictures by image name.
 */
#include "engine/draw/Figure.h"
#include "engine/draw/Figures.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"

namespace engine {

static const ComponentType<Figure> TYPE;

void Figure::Inject(Container& container)
{
    container.Get(m_figures, m_pictures);
    // Applies a skin that was set before the services were there.
    SetSkin(m_skin);
}

void Figure::SetSkin(std::shared_ptr<const FigureSkin> skin)
{
    m_skin = std::move(skin);
    // Before it has its services it only remembers the skin.
    if (!m_figures || !m_skin)
        return;
    SetRig(m_figures->GetRig(m_skin->rig));
    // Images of the former skin must not stay on the new one.
    m_wears.clear();
    for (const auto& [name, image] : m_skin->images) {
        const Picture& picture = m_pictures->Get(image.picture);
        m_wears[name] = {.picture = &picture, .area = Rect::Around(image.at, picture.GetSize())};
    }
}

void Figure::OnEnabled()
{
    if (!m_starts.IsEmpty())
        Loop(m_starts);
}

void Figure::OnAnimate()
{
    if (m_automatic)
        Advance(m_realTime ? GetClock().GetRealDelta() : GetClock().GetDelta());
}

void Figure::OnDraw(Painter& painter)
{
    const Transform& world = GetObject().GetWorld();
    // Alpha is left to the fade around the whole figure. Applied in both places, 0.5 would show as
    // 0.25.
    const Paint paint{.stacking = {.layer = m_layer, .order = m_order, .depth = GetObject().GetWorldDepth()}, .color = m_color.WithAlpha(1)};
    // Otherwise its joints would show.
    painter.PushFade(m_color.a);
    if (!m_shadow.IsEmpty()) {
        const Picture& shadow = m_pictures->Get(m_shadow);
        painter.DrawPicture(shadow, world, Rect::Around({}, shadow.GetSize()), paint);
    }
    // A part whose image the skin lacks is left out. The others are moved by their place within
    // the figure first, then by the object's.
    for (const Part& part : GetParts())
        if (const auto worn = m_wears.find(part.image); worn != m_wears.end())
            painter.DrawPicture(*worn->second.picture, world * part.place, worn->second.area, paint);
    painter.PopFade();
}

}
