/*
 * Works out on late update where the object has to stand to follow one part of a figure, starting
 * anew from the placement it had when created, so that nothing adds up over time.
 */
#include "engine/draw/FigureAttachment.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ComponentType.h"
#include <cmath>
#include <numbers>

namespace engine {

static const ComponentType<FigureAttachment> TYPE;

void FigureAttachment::OnLateUpdate()
{
    const SceneObject& parent = *GetObject().GetParent();
    const Figure* figure = m_figure ? m_figure.Get() : parent.Get<Figure>();
    if (!figure)
        return;
    Transform part = figure->GetPart(m_part).place;
    if (&figure->GetObject() != &parent) {
        // Wrapped like this, the part's transform applies to points of the parent instead of
        // points of the figure.
        const Transform toFigure = figure->GetObject().GetWorld().GetInverse() * parent.GetWorld();
        part = toFigure.GetInverse() * part * toFigure;
    }
    // A figure that looks to the left mirrors what it carries.
    const bool isMirrored = part.right.x * part.up.y < part.right.y * part.up.x;
    // In a flipped figure at rest, right is (-1, 0); turned round to (1, 0) it gives an angle of
    // 0, and the negative scale does the mirroring.
    const Vec2 right = isMirrored ? -part.right : part.right;
    Placement placement = m_resting;
    placement.position = part * m_resting.position;
    placement.rotation = std::atan2(right.y, right.x) * 180 / std::numbers::pi_v<float> + (isMirrored ? -m_resting.rotation : m_resting.rotation);
    placement.scale = {m_resting.scale.x * right.GetLength() * (isMirrored ? -1 : 1), m_resting.scale.y * part.up.GetLength()};
    GetObject().SetPlacement(placement);
}

}
