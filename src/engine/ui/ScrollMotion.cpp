#include "engine/ui/ScrollMotion.h"
#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Share of the speed that is left after one second of gliding.
constexpr float GLIDE = 0.135F;
constexpr float SLOWEST = 12;
// How hard the ends pull back, in 1/s.
constexpr float SPRING = 14;
constexpr float SPRING_REST = 0.4F;
// The finger's speed is an average over about this time, so that one uneven frame does not spoil a flick.
constexpr float SPEED_MEMORY = 0.035F;
// How much of the finger's way content beyond its end begins to follow.
constexpr float PULL = 0.55F;
constexpr float ROLL_TIME = 0.06F;
constexpr float ROLL_REST = 0.25F;

}

float ScrollMotion::Resist(float position, float range, float viewSize)
{
    const float end = std::clamp(position, 0.0F, range);
    const float beyond = position - end;
    if (beyond == 0 || viewSize <= 0)
        return end;
    const float shown = (1 - 1 / (std::abs(beyond) * PULL / viewSize + 1)) * viewSize;
    return end + std::copysign(shown, beyond);
}

float ScrollMotion::GetPulled(float shown, float range, float viewSize)
{
    const float end = std::clamp(shown, 0.0F, range);
    const float beyond = shown - end;
    if (beyond == 0 || viewSize <= 0)
        return end;
    // Content can be set farther out than any finger could pull it.
    const float share = std::min(std::abs(beyond) / viewSize, 0.98F);
    return end + std::copysign((1 / (1 - share) - 1) * viewSize / PULL, beyond);
}

void ScrollMotion::Hold()
{
    Stop();
    m_held = true;
}

void ScrollMotion::Stop() { *this = {}; }

void ScrollMotion::Roll(float position, float distance, float range)
{
    if (m_held)
        return;
    const float from = m_rolling ? m_rollTo : position;
    m_speed = 0;
    m_rolling = true;
    m_rollTo = std::clamp(from + distance, 0.0F, range);
}

float ScrollMotion::Step(float position, float range, float seconds)
{
    if (seconds <= 0)
        return position;
    if (m_held) {
        const float speed = m_followed / seconds;
        m_speed += (speed - m_speed) * (1 - std::exp(-seconds / SPEED_MEMORY));
        m_followed = 0;
        return position;
    }
    if (m_rolling) {
        m_rollTo = std::clamp(m_rollTo, 0.0F, range);
        position += (m_rollTo - position) * (1 - std::exp(-seconds / ROLL_TIME));
        m_rolling = std::abs(m_rollTo - position) > ROLL_REST;
        return m_rolling ? position : m_rollTo;
    }
    const float end = std::clamp(position, 0.0F, range);
    return position == end ? Glide(position, seconds) : Spring(position, end, seconds);
}

float ScrollMotion::Spring(float position, float end, float seconds)
{
    // A critically damped spring, solved exactly: the same path at every frame rate, and never a second swing.
    const float beyond = position - end;
    const float push = m_speed + SPRING * beyond;
    const float fade = std::exp(-SPRING * seconds);
    const float left = (beyond + push * seconds) * fade;
    m_speed = (m_speed - SPRING * push * seconds) * fade;
    if (std::abs(left) < SPRING_REST || left * beyond < 0) {
        m_speed = 0;
        return end;
    }
    return end + left;
}

float ScrollMotion::Glide(float position, float seconds)
{
    if (std::abs(m_speed) < SLOWEST) {
        m_speed = 0;
        return position;
    }
    const float before = m_speed;
    m_speed *= std::pow(GLIDE, seconds);
    return position + (before - m_speed) / -std::log(GLIDE);
}

}
