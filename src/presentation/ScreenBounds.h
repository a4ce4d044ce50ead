#pragma once
#include "engine/scene/Component.h"

namespace engine {
class View;
}

namespace zarn {

// The part of the screen in which a level is played. On tall screens some room above it is left to the scenery.
class ScreenBounds : public engine::Component {
public:
    // In the world.
    engine::Rect GetClipRect() const;
    float GetTopY() const { return GetClipRect().max.y; }
    float GetBottomY() const { return GetClipRect().min.y; }

private:
    void Inject(engine::Container& container) override;
    // In pixels.
    float GetPlayedHeight() const;

    BOOST_DESCRIBE_CLASS(ScreenBounds, (Component), (), (), ())

    const engine::View* m_view = nullptr;
};

}
