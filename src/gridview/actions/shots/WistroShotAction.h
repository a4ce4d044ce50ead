#pragma once
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"

namespace zarn {

// Wistro's boomerangs swing round to their cells. With the first that arrives, all of them burst.
class WistroShotAction : public FlyingGridObjectGroupAction {
public:
    explicit WistroShotAction(const Items& items);

private:
    void OnStart() override;
    void OnThrown() override;
    bool Fly(float secondsSinceThrow) override;
    // One step of the flight. True when one has reached its cell.
    bool Steer();
    void Burst();

    struct Body {
        engine::Vec2 position;
        engine::Vec2 velocity;
    };
    std::vector<Body> m_bodies;
    // The flight goes on in equal steps, so that it is the same at every frame rate.
    int m_steps = 0;
    // Since the throw; none has arrived below 0.
    float m_burstAt = -1;
};

}
