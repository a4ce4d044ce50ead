/*
 * Converts places between the world and the canvas, and uses both ways in turn to lay its object
 * over a target.
 */
#include "ui/widgets/UIFollowObject.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<UIFollowObject> TYPE;

void UIFollowObject::Inject(Container& container) { container.Get(m_view); }

Vec2 UIFollowObject::WorldToCanvasPosition(Vec2 worldPosition) const
{
    // The view gives a share of its size: 0.5 on a canvas 1000 wide becomes 500.
    const Vec2 share = m_view->WorldToView(worldPosition, m_targetCamera);
    const Vec2 size = m_view->GetCanvasSize();
    return {share.x * size.x, share.y * size.y};
}

Vec2 UIFollowObject::CanvasToWorldPosition(Vec2 position) const
{
    const Vec2 size = m_view->GetCanvasSize();
    return m_view->ViewToWorld({position.x / size.x, position.y / size.y});
}

void UIFollowObject::OnEnabled()
{
    // The target is read once, on enabling, so it must be set before that; later movement is not
    // followed.
    if (m_target)
        GetObject().SetWorldPosition(CanvasToWorldPosition(WorldToCanvasPosition(m_target->GetWorldPosition())));
}

}
