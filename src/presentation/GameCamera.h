#pragma once
#include "engine/scene/Component.h"

namespace engine {
struct Camera;
}

namespace zarn {

// The camera of a level. Blows shake it, and while the game is paused it sees everything blurred.
class GameCamera : public engine::Component {
public:
    // A blow during a shake makes it stronger, not longer.
    void ShakeIt(float magnitudeAdded);
    void EnableBlur();
    void DisableBlur();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnDisabled() override;

    // In swings a second.
    float m_shakeFrequency = 8;
    float m_shakeDuration = 0.5F;
    // In canvas units.
    float m_pauseBlur = 12;
    BOOST_DESCRIBE_CLASS(GameCamera, (Component), (), (), (m_shakeFrequency, m_shakeDuration, m_pauseBlur))

    engine::Camera* m_camera = nullptr;
    engine::Tween m_shake;
    float m_magnitude = 0;
};

}
