/*
 * Demonstrates aiming by swinging both the grid's aim and a hand until a bubble is launched. Open
 * keeps the grid input, and the sweep starts when the opening is over. The launch signal merely
 * changes m_state: the sweep then stops, OnUpdate fades the group out, and the waiting routine
 * closes the popup.
 */
#include "level/lessons/PopupAimingTutorial.h"
#include "engine/draw/View.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Input.h"
#include "level/GridInput.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/grid/GameMath.h"
#include "services/analytics/AnalyticsEvents.h"
#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<PopupAimingTutorial> TYPE;

namespace {

// How far above the catapult the hand points, in world units.
constexpr float REACH = 2;
constexpr float FADE_PER_SECOND = 3;
// What stays visible while the player aims.
constexpr float FADED = 0.1F;

}

void PopupAimingTutorial::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_touches, m_view);
}

void PopupAimingTutorial::OnCreated()
{
    Listen<GameSignals::LaunchingBubble>([this] { m_state = IndicatorShowingState::ShowingEnded; });
}

// The grid input is stored before opening because OnExitOpening starts no sweep without it.
void PopupAimingTutorial::Open(GridInput& gridInput)
{
    m_gridInput = &gridInput;
    Open();
    m_analytics->TutorialStepStart(7, "shoot_tutorial_pop_up");
}

void PopupAimingTutorial::OnExitOpening()
{
    m_state = IndicatorShowingState::ShowingStarted;
    if (m_gridInput)
        BeginRoutine(CoSweep());
}

Routine PopupAimingTutorial::CoSweep()
{
    for (float phase = 0; m_gridInput && m_state == IndicatorShowingState::ShowingStarted;) {
        m_touchIndicator->SetActive(!IsPlayerAiming());
        if (!IsPlayerAiming()) {
            // The sine turns the phase into a swing: at phase pi/2 it is 1, so the hand stands at
            // the full 40 degrees. At 2 radians per second a full swing takes about 3.1 seconds.
            PointAt(m_gridInput->GetObject().GetWorldPosition() + GameMath::Rotate({0, REACH}, std::sin(phase) * m_sweepAngle));
            // The phase stands still while the player aims, so the hand resumes where it left off.
            phase = std::fmod(phase + GetClock().GetDelta() * m_sweepSpeed, 2 * std::numbers::pi_v<float>);
        }
        co_await NextFrame();
    }
    m_touchIndicator->SetActive(false);
    m_state = IndicatorShowingState::ShowingEnded;
    co_await Until([this] { return m_canvasGroup->GetAlpha() <= 0; });
    Close();
}

void PopupAimingTutorial::PointAt(Vec2 place)
{
    m_gridInput->GetInputState().SetOverrideInput(place);
    // The level's camera looks elsewhere than that of the interface.
    m_touchIndicator->SetWorldPosition(m_view->ScreenToWorld(m_view->WorldToScreen(place, CameraKind::Level)));
}

// The frame of the release still counts as aiming, so the sweep does not override the aim in it.
bool PopupAimingTutorial::IsPlayerAiming() const { return m_touches->GetPrimaryTouch().isDown || m_touches->GetPrimaryTouch().wentUp; }

void PopupAimingTutorial::OnUpdate()
{
    const float step = FADE_PER_SECOND * GetClock().GetDelta();
    const float alpha = m_canvasGroup->GetAlpha();
    // Only here may alpha fall below FADED to zero, which CoSweep waits for before it closes.
    if (m_state == IndicatorShowingState::ShowingEnded)
        m_canvasGroup->SetAlpha(std::max(alpha - step, 0.0F));
    else
        m_canvasGroup->SetAlpha(std::clamp(alpha + (IsPlayerAiming() ? -step : step), FADED, 1.0F));
}

}
