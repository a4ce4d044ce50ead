#pragma once
#include "gridview/actions/gains/AnimatedGainingAction.h"

namespace zarn {

// A goal of the level flies to its counter itself, and grows on its way.
class GoalCollectedAction : public AnimatedGainingAction {
public:
    static constexpr float DURATION = 1.8F;

    using AnimatedGainingAction::AnimatedGainingAction;

protected:
    void OnStart() override;
    void OnComplete() override;
    void ShowAt(engine::Vec2 place) override;
};

}
