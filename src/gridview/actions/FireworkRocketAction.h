#pragma once
#include "engine/core/Geometry.h"
#include "foundation/IntVec2.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

class FireworkRocketView;

// A rocket flies in an arc to its target, and bursts there. Without a target it bursts where it is.
class FireworkRocketAction : public GridObjectAction {
public:
    explicit FireworkRocketAction(TileObjectView& view);

    void Update(float seconds) override;

private:
    void OnStart() override;
    void OnComplete() override;
    void Launch(FireworkRocketView& rocket, IntVec2 target);
    void Fly(FireworkRocketView& rocket, float time);

    float m_elapsed = 0;
    bool m_isFlying = false;
    // The points of the curve, from the rocket to its target.
    engine::Vec2 m_points[4];
};

}
