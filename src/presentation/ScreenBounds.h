#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// The part of the screen in which a level is played, measured once when the level's scene begins. On tall screens some room above it is
// left to the scenery.
class ScreenBounds : public engine::Component {
public:
    // In the world.
    const engine::Rect& GetClipRect() const { return m_clipRect; }
    float GetTopY() const { return m_clipRect.max.y; }
    float GetBottomY() const { return m_clipRect.min.y; }

private:
    void Inject(engine::Container& container) override;

    engine::Rect m_clipRect;
    BOOST_DESCRIBE_CLASS(ScreenBounds, (Component), (), (), ())
};

}
