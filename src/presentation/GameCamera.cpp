#include "presentation/GameCamera.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Backdrop.h"
#include "puzzle/LevelSignals.h"
#include <algorithm>
#include <cstdint>

using namespace engine;

namespace zarn {

static const ComponentType<GameCamera> TYPE;

namespace {

// Further out there is no scenery.
constexpr float WIDEST_SWING = Backdrop::MARGIN * View::CANVAS_UNIT;

// From -0.5 to 0.5, and always the same for the same number.
float Scatter(std::int32_t number)
{
    std::uint32_t bits = static_cast<std::uint32_t>(number) * 2654435769U;
    bits = (bits ^ (bits >> 15)) * 2246822519U;
    return static_cast<float>((bits ^ (bits >> 13)) & 0xFFFF) / 0xFFFF - 0.5F;
}

// Wanders between such values without a jump.
float Wander(double time)
{
    const double from = std::floor(time);
    const auto number = static_cast<std::int32_t>(from);
    return Lerp(Scatter(number), Scatter(number + 1), Ease(Easing::InOutSine, static_cast<float>(time - from)));
}

}

void GameCamera::Inject(Container& container) { m_camera = &container.Get<View>().GetCamera(CameraKind::Level); }

void GameCamera::OnCreated()
{
    Listen<GameSignals::CameraShake>([this](float magnitude) { ShakeIt(magnitude); });
}

void GameCamera::ShakeIt(float magnitudeAdded)
{
    if (m_shake.IsRunning()) {
        m_magnitude += magnitudeAdded;
        return;
    }
    m_magnitude = magnitudeAdded;
    m_shake = Change(1.0F, 0.0F, {.seconds = m_shakeDuration}, [this](float left) {
        // Far from each other on the same way, so that the two directions have nothing in common.
        const double time = GetClock().GetTime() * m_shakeFrequency;
        m_camera->shake = Vec2{Wander(time), Wander(time + 5000)} * (std::min(m_magnitude, 2 * WIDEST_SWING) * left);
    });
}

void GameCamera::EnableBlur() { m_camera->blur = m_pauseBlur; }

void GameCamera::DisableBlur() { m_camera->blur = 0; }

void GameCamera::OnDisabled()
{
    m_shake.Cancel();
    m_camera->shake = {};
    DisableBlur();
}

}
