#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Shows where things lie that have no picture of their own: a box around the object or around each of its children, or the way from child
// to child. For scenes of development.
class MultiPurposeOutline : public engine::Component {
    void OnDraw(engine::Painter& painter) override;

    void DrawBox(engine::Painter& painter, engine::Vec2 center) const;
    void DrawWay(engine::Painter& painter) const;

    engine::Color m_color;
    engine::Vec2 m_size{10, 10};
    bool m_drawLinesBetweenChildren = false;
    bool m_drawBoxesOnChildren = false;
    BOOST_DESCRIBE_CLASS(MultiPurposeOutline, (Component), (), (), (m_color, m_size, m_drawLinesBetweenChildren, m_drawBoxesOnChildren))
};

}
