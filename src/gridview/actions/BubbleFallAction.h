#pragma once
#include "engine/core/Geometry.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// A tile that nothing holds any more hops up and falls off the screen.
class BubbleFallAction : public GridObjectAction {
public:
    // To a height in the world.
    BubbleFallAction(TileObjectView& view, float drainY);

    void Update(float seconds) override;

private:
    void OnStart() override;
    void OnComplete() override;
    engine::Vec2 TurnBackAtSides(engine::Vec2 place) const;

    float m_drainY;
    float m_duration = 0;
    float m_elapsed = 0;
    engine::Vec2 m_from;
    // Draws the way towards itself.
    engine::Vec2 m_control;
    engine::Vec2 m_to;
    float m_fromRotation = 0;
    float m_toRotation = 0;
};

}
