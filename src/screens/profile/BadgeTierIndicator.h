#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace zarn {

// One tier in the row of all tiers of a badge. A tap asks about it.
class BadgeTierIndicator : public engine::Component {
public:
    enum class BadgeTierState { Completed = 0, Current = 1, Upcoming = 2 };

    void Initialize(BadgeTierState state, engine::Callback<> onTappedAction);
    BadgeTierState GetState() const { return m_state; }
    void OnTapped() { m_onTappedAction(); }

private:
    engine::Ref<engine::SceneObject> m_currentTierHighlight;
    engine::Ref<engine::SceneObject> m_lockedOverlay;
    BOOST_DESCRIBE_CLASS(BadgeTierIndicator, (Component), (), (), (m_currentTierHighlight, m_lockedOverlay, OnTapped))

    BadgeTierState m_state = BadgeTierState::Completed;
    engine::Callback<> m_onTappedAction;
};

}
