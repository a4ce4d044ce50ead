#pragma once
#include "engine/draw/View.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace zarn {

// Puts an element of the interface over something in the world, each time it appears.
class UIFollowObject : public engine::Component {
public:
    void SetTarget(engine::SceneObject& target) { m_target = &target; }

    // In canvas units from the window's lower left corner.
    engine::Vec2 WorldToCanvasPosition(engine::Vec2 worldPosition) const;
    // The place in the interface's own plane.
    engine::Vec2 CanvasToWorldPosition(engine::Vec2 position) const;

private:
    void Inject(engine::Container& container) override;
    void OnEnabled() override;

    engine::OptionalRef<engine::SceneObject> m_target;
    engine::CameraKind m_targetCamera = engine::CameraKind::Level;
    BOOST_DESCRIBE_CLASS(UIFollowObject, (Component), (), (), (m_target, m_targetCamera))

    const engine::View* m_view = nullptr;
};

}
