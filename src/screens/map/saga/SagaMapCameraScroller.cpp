/*
 * Moves the level camera up and down. UpdateScroll follows a sweep from press to release, and a
 * short enough one leaves a speed that OnFixedUpdate carries on and wears down. Requested moves
 * take control from the player and run as a routine. All of them write the camera's position
 * without looking at the limits, and the next UpdateScroll brings it back between them.
 */
#include "screens/map/saga/SagaMapCameraScroller.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Input.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<SagaMapCameraScroller> TYPE;

namespace {

// How far the camera goes while the finger crosses the whole screen, in a window of these proportions.
constexpr float DRAG_LENGTH = 4.5F;
constexpr float DRAG_ASPECT = 0.6666667F;

}

void SagaMapCameraScroller::Inject(Container& container) { container.Get(m_input, m_view); }

Vec2 SagaMapCameraScroller::GetPosition() const { return m_view->GetCamera(CameraKind::Level).position; }
void SagaMapCameraScroller::SetPosition(Vec2 position) { m_view->GetCamera(CameraKind::Level).position = position; }

void SagaMapCameraScroller::Init(float maxYPosition)
{
    SetCameraBordersY(0, maxYPosition);
    m_isUserControllable = true;
}

void SagaMapCameraScroller::SetCameraBordersY(float min, float max)
{
    m_yAxisLimitMin = min;
    m_yAxisLimitMax = max;
}

void SagaMapCameraScroller::SetInitialPosition(Vec2 position)
{
    m_initialPosition = position;
    SetPosition(position);
}

void SagaMapCameraScroller::UpdateScroll()
{
    const PrimaryTouch& touch = m_input->GetPrimaryTouch();
    if (m_isUserControllable) {
        if (touch.wentDown)
            BeginSweep();
        if (m_isSweeping)
            Drag();
        if (touch.wentUp)
            EndSweep();
    }
    // This runs even when the player has no control. An upper limit below the lower one counts as
    // equal to it, since std::clamp needs ordered bounds: limits of 0 and -3 hold the camera at 0.
    const Vec2 position = GetPosition();
    SetPosition({position.x, std::clamp(position.y, m_yAxisLimitMin, std::max(m_yAxisLimitMin, m_yAxisLimitMax))});
}

void SagaMapCameraScroller::BeginSweep()
{
    m_isSweeping = true;
    // A new press stops the flick that is still running.
    m_speed = 0;
    m_sweepStartTime = GetClock().GetTime();
    m_sweepStart = m_input->GetPrimaryTouch().screen;
    m_cameraAtSweepStart = GetPosition();
}

void SagaMapCameraScroller::Drag()
{
    const float way = m_view->ScreenToView(m_sweepStart).y - m_view->ScreenToView(m_input->GetPrimaryTouch().screen).y;
    const Vec2 window = m_view->GetPixelSize();
    // Measured from the start of the sweep and not from the last frame, so no error adds up. A
    // window of 1000 by 2000 gives a factor of 4.5 * 0.5 / 0.667, about 3.4.
    SetPosition(m_cameraAtSweepStart + Vec2{0, way * DRAG_LENGTH * (window.x / window.y / DRAG_ASPECT)});
}

void SagaMapCameraScroller::EndSweep()
{
    // A release whose press was not followed here, because the player had no control then, makes
    // no flick.
    if (!std::exchange(m_isSweeping, false))
        return;
    const auto seconds = static_cast<float>(GetClock().GetTime() - m_sweepStartTime);
    // Zero seconds would divide by zero, and after a slow drag the speed stays at the 0 from
    // BeginSweep. With the default coefficient, 300 on the screen in 0.1 seconds gives a speed of
    // 0.01 * 300 / 0.1 = 30.
    if (seconds > 0 && seconds < m_sweepMaxTime)
        m_speed = m_sweepForceCoefficient * (m_sweepStart.y - m_input->GetPrimaryTouch().screen.y) / seconds;
}

void SagaMapCameraScroller::OnFixedUpdate()
{
    if (m_speed == 0 || m_isSweeping)
        return;
    const auto step = static_cast<float>(Runtime::FIXED_STEP);
    // Held at zero or above, so that a large drag cannot turn the movement round.
    m_speed *= std::max(1 - m_drag * step, 0.0F);
    SetPosition(GetPosition() + Vec2{0, m_speed * step});
}

void SagaMapCameraScroller::JumpToTarget(Vec2 position) { SetPosition(position); }

void SagaMapCameraScroller::MoveToPosition(Vec2 position, float seconds, bool unlockWhenDone)
{
    m_isUserControllable = false;
    BeginRoutine(CoMove(position, seconds, unlockWhenDone));
}

void SagaMapCameraScroller::MoveToPositionXY(float startX, float startY, float targetX, float targetY, float seconds)
{
    SetPosition({startX, startY});
    MoveToPosition({targetX, targetY}, seconds, true);
}

Routine SagaMapCameraScroller::CoMove(Vec2 position, float seconds, bool unlockWhenDone)
{
    m_isMoving = true;
    ChangeTo(
        *this, &SagaMapCameraScroller::GetPosition, &SagaMapCameraScroller::SetPosition, position, {.seconds = seconds, .easing = Easing::InOutSine});
    // The wait is as long as the change started above, so control comes back when the camera has
    // arrived.
    co_await Seconds(seconds);
    if (unlockWhenDone)
        m_isUserControllable = true;
    m_isMoving = false;
}

}
