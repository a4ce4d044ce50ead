/*
 * Turns the corners from the object's units into the world's and hands the mesh to the painter. A
 * picture's name may be set early, but drawing needs Inject to have looked it up.
 */
#include "engine/draw/Strip.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void Strip::Inject(Container& container)
{
    container.Get(m_pictures);
    SetPicture(m_picture);
}

void Strip::SetPicture(ImageName picture)
{
    m_picture = picture;
    // Before it has its services it only remembers the name.
    if (m_pictures)
        m_shown = picture.IsEmpty() ? &m_pictures->GetPlain() : &m_pictures->Get(picture);
}

void Strip::OnDraw(Painter& painter)
{
    const Transform& world = GetObject().GetWorld();
    // Copied afresh each time, so that m_corners keeps the object's units; the member's memory is
    // used again.
    m_inWorld = m_corners;
    for (MeshPoint& corner : m_inWorld)
        corner.position = world * corner.position;
    const Stacking stacking{.layer = m_layer, .order = m_order, .depth = GetObject().GetWorldDepth()};
    painter.DrawMesh(*m_shown, m_inWorld, m_indices, {.stacking = stacking, .color = m_color, .blending = m_blending}, MeshEnds::Seamless);
}

}
