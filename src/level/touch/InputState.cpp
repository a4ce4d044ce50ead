/*
 * Turns the primary touch of each frame into an aim point and an action. Update moves the press
 * state on, works out the action from where the finger is relative to the carousel, and feeds
 * points to the position and velocity filters. GetInput then reads the filters and turns the
 * action into a result, which is a shot or a swap only once the press has ended. Aim style, press
 * state and action last for one touch, and Reset clears them together with the filters.
 */
#include "level/touch/InputState.h"
#include "engine/draw/View.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Input.h"

using namespace engine;

namespace zarn {

namespace {

// How far above or below the waiting bubbles a finger shows in which way it aims.
constexpr float PULLBACK_LOCATION_RADIUS = 1;
// A touch this near to them swaps them.
constexpr float SWAP_RADIUS = 1.4F;

}

InputState::InputState(
    const Input& input, const View& view, const Clock& clock, const SceneObject& shotSource, const SceneObject& carousel, Tuning tuning)
    : m_input(input)
    , m_view(view)
    , m_shotSource(&shotSource)
    , m_carousel(&carousel)
    , m_tuning(std::move(tuning))
    , m_inputFilter(clock)
    , m_inputVelocity(clock)
{
}

void InputState::Update()
{
    const PrimaryTouch& touch = m_input.GetPrimaryTouch();
    // A new touch ends the override before the branches below, so this same frame already reads
    // the finger.
    if (touch.wentDown)
        m_overrideInput.reset();
    // While an override lasts, each frame begins a touch anew. The filters then hold just that one
    // point, and the result is the point itself.
    if (touch.wentDown || m_overrideInput)
        OnBeginTouch();
    else if (touch.isDown)
        OnTouch();
    else if (IsHeld() && (!touch.wentUp || touch.isTaken))
        Reset(); // The system or a dialog has taken the touch away.
    // A quick tap comes and goes within one frame.
    if (touch.wentUp && !m_overrideInput)
        m_pressState = PressState::EndPress;
}

void InputState::OnBeginTouch()
{
    Reset();
    // The press state has to be set before the place is asked for, because a touch over the UI has
    // no place. An override ignores whether the touch is taken.
    m_pressState = !m_overrideInput && m_input.GetPrimaryTouch().isTaken ? PressState::OverUI : PressState::BeginPress;
    if (const std::optional<Place> place = GetCurrentInput()) {
        m_action = DetermineAction(place->raw);
        Insert(place->point);
    }
}

void InputState::OnTouch()
{
    // The state may have been reset since it came down.
    m_pressState = m_input.GetPrimaryTouch().isTaken ? PressState::OverUI : PressState::OnPress;
    // Without a place, outside the view or over the UI, the action falls back to none, so a touch
    // that comes back is judged like a fresh one.
    const std::optional<Place> place = GetCurrentInput();
    m_action = place ? DetermineAction(place->raw) : InputAction::None;
    // A cancelled touch adds no points, so the filters keep only where the finger aimed.
    if (m_action == InputAction::Aim)
        Insert(place->point);
}

void InputState::Insert(Vec2 point)
{
    m_inputFilter.InsertInput(point);
    m_inputVelocity.InsertInput(point);
}

std::optional<InputState::Place> InputState::GetCurrentInput()
{
    if (m_overrideInput) {
        DetermineAimStyle(*m_overrideInput);
        return Place{*m_overrideInput, *m_overrideInput};
    }
    const Vec2 screen = m_input.GetPrimaryTouch().screen;
    if (m_pressState == PressState::OverUI || !Rect{{}, m_view.GetPixelSize()}.Contains(screen))
        return {};
    const Vec2 raw = m_view.ScreenToWorld(screen, CameraKind::Level);
    // The finger is mirrored through the shot source: with the source at (0, 2), a finger at (1,
    // -1) aims at (-1, 5).
    DetermineAimStyle(raw);
    // Whoever pulls the catapult back shoots the other way.
    return Place{m_aimStyle == AimStyle::BelowCatapult ? m_shotSource->GetWorldPosition() * 2 - raw : raw, raw};
}

void InputState::DetermineAimStyle(Vec2 point)
{
    // The style is settled once and stays until the reset. With the carousel at height 2, a finger
    // at 2.5 leaves it open and one at 3.5 settles it as above.
    if (m_aimStyle == AimStyle::NotKnown && std::abs(point.y - m_carousel->GetWorldPosition().y) > PULLBACK_LOCATION_RADIUS)
        m_aimStyle = PositionToAimStyle(point);
}

InputState::AimStyle InputState::PositionToAimStyle(Vec2 point) const
{
    const float height = point.y - m_carousel->GetWorldPosition().y;
    if (height == 0)
        return AimStyle::NotKnown;
    return height > 0 ? AimStyle::AboveCatapult : AimStyle::BelowCatapult;
}

InputAction InputState::DetermineAction(Vec2 raw) const
{
    const float distance = Distance(raw, m_carousel->GetWorldPosition());
    // While the style is still open, a finger at any other height than the carousel's is not on
    // its side.
    const bool isOnItsSide = m_aimStyle == PositionToAimStyle(raw);
    // Aiming and cancelling turn into each other as the finger moves, and neither leads back to a
    // swap. The raw place is used here, since the mirrored one would lie on the wrong side.
    if (m_action == InputAction::Cancel)
        return distance > SWAP_RADIUS && isOnItsSide ? InputAction::Aim : InputAction::Cancel;
    if (m_action == InputAction::Aim)
        return distance < SWAP_RADIUS || !isOnItsSide ? InputAction::Cancel : InputAction::Aim;
    // With no action or a swap so far, distance alone decides, so a finger that leaves the bubbles
    // begins to aim.
    return distance < SWAP_RADIUS ? InputAction::SwapBubble : InputAction::Aim;
}

InputState::Result InputState::GetInput(float discardWindow, float averagingWindow, InputAverage method)
{
    const float speed = std::clamp(m_inputVelocity.GetVelocity(m_tuning.velocityTimeWindow) / m_tuning.maxVelocity, 0.0F, 1.0F);
    // At 7.5 units a second with a maximum of 15, the curve is read at 0.5, and its value scales
    // the averaging window.
    const float window = m_tuning.sensitivityCurve.curve.At(speed) * averagingWindow;
    Result result{.point = m_inputFilter.GetAverage(window, discardWindow, method)};
    // Nothing but a reset or a new touch leaves the ended state. A cancelled touch, or one whose
    // style was never settled, keeps the result's default of no action.
    const bool hasEnded = m_pressState == PressState::EndPress;
    if (m_action == InputAction::SwapBubble && hasEnded)
        result.action = InputAction::SwapBubble;
    else if (m_action == InputAction::Aim && m_aimStyle != AimStyle::NotKnown)
        result.action = hasEnded ? InputAction::Shoot : InputAction::Aim;
    return result;
}

void InputState::Reset()
{
    m_inputFilter.Clear();
    m_inputVelocity.Clear();
    m_aimStyle = AimStyle::NotKnown;
    m_pressState = PressState::None;
    m_action = InputAction::None;
}

}
