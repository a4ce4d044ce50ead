#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/ITinted.h"

namespace engine {

enum class GroupTouches {
    Normal,
    // Are caught here, without effect.
    Caught,
    // Reach what lies behind.
    Ignored,
};
BOOST_DESCRIBE_ENUM(GroupTouches, Normal, Caught, Ignored)

// Lets an object and all below it fade, or stop reacting to touches, as one.
class ElementGroup : public Component, public ITinted {
public:
    float GetAlpha() const override { return m_alpha; }
    void SetAlpha(float alpha) override { m_alpha = alpha; }
    GroupTouches GetTouches() const { return m_touches; }
    void SetTouches(GroupTouches touches) { m_touches = touches; }

private:
    void OnBeginDraw(Painter& painter) override;
    void OnDrawnChildren(Painter& painter) override;

    float m_alpha = 1;
    GroupTouches m_touches = GroupTouches::Normal;
    BOOST_DESCRIBE_CLASS(ElementGroup, (Component), (), (), (m_alpha, m_touches))
};

}
