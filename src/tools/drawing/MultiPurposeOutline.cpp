/*
 * Outlines an object's place in every drawing pass, choosing by two independent flags. The first
 * decides between a line through the children and a box around the object itself, and the second
 * adds a box at each child.
 */
#include "tools/drawing/MultiPurposeOutline.h"
#include "engine/scene/ComponentType.h"
#include "tools/drawing/DebugRendering.h"
#include <array>

using namespace engine;

namespace zarn {

static const ComponentType<MultiPurposeOutline> TYPE;

void MultiPurposeOutline::OnDraw(Painter& painter)
{
    if (m_drawLinesBetweenChildren)
        DrawWay(painter);
    else
        DrawBox(painter, {});
    if (m_drawBoxesOnChildren)
        for (const std::unique_ptr<SceneObject>& child : GetObject().GetChildren())
            DrawBox(painter, child->GetPosition());
}

// In the object's own units, turned and stretched with it.
void MultiPurposeOutline::DrawBox(Painter& painter, Vec2 center) const
{
    const Vec2 half = m_size * 0.5F;
    // The first corner is repeated to close the strip: size (10, 10) around (0, 0) runs from (-5,
    // -5) past the other three and back.
    std::array<Vec2, 5> corners{center - half, center + Vec2{half.x, -half.y}, center + half, center + Vec2{-half.x, half.y}, center - half};
    for (Vec2& corner : corners)
        corner = GetObject().GetWorld() * corner;
    DebugRendering::DrawLineStrip(painter, corners, m_color);
}

void MultiPurposeOutline::DrawWay(Painter& painter) const
{
    std::vector<Vec2> points;
    for (const std::unique_ptr<SceneObject>& child : GetObject().GetChildren())
        points.push_back(child->GetWorldPosition());
    DebugRendering::DrawLineStrip(painter, points, m_color);
}

}
