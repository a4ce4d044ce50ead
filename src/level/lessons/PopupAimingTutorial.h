#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class ElementGroup;
class View;
}

namespace zarn {

class AnalyticsEvents;
class GridInput;

// Moves a hand to and fro above the catapult, and the aim follows it, until the player shoots. Whoever aims does not see it meanwhile.
class PopupAimingTutorial : public Popup {
public:
    using Popup::Open;
    void Open(GridInput& gridInput);

private:
    enum class IndicatorShowingState { Unitialized, ShowingStarted, ShowingEnded };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;
    void OnExitOpening() override;

    engine::Routine CoSweep();
    void PointAt(engine::Vec2 place);
    bool IsPlayerAiming() const;

    // In degrees, to both sides of straight up.
    float m_sweepAngle = 40;
    // In radians of its phase per second.
    float m_sweepSpeed = 2;
    engine::Ref<engine::SceneObject> m_touchIndicator;
    engine::Ref<engine::ElementGroup> m_canvasGroup;
    BOOST_DESCRIBE_CLASS(PopupAimingTutorial, (Popup), (), (), (m_sweepAngle, m_sweepSpeed, m_touchIndicator, m_canvasGroup))

    AnalyticsEvents* m_analytics = nullptr;
    const engine::Input* m_touches = nullptr;
    const engine::View* m_view = nullptr;
    engine::Ref<GridInput> m_gridInput;
    IndicatorShowingState m_state = IndicatorShowingState::Unitialized;
};

}
