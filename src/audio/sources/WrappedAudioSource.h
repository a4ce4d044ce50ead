#pragma once
#include "engine/scene/Component.h"
#include <string>

namespace engine {
class Mixer;
}

namespace zarn {

class IAudioWrapper;

// Plays a sound on its object: once, or again and again after pauses of chance. It may come from anywhere between left, -1, and right, 1,
// and move on the way. All this goes by the audio clock, at any speed of the game.
class WrappedAudioSource : public engine::Component {
protected:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnUpdate() override;
    void OnQuitting() override { m_isQuitting = true; }
    void OnDisabled() override;

private:
    void Play();
    void BeginPan();
    void MovePan(double seconds);
    void OnFinished();

    std::string m_audioEvent;
    bool m_loopWithRandomVolume = false;
    float m_randomDelayMin = 0;
    float m_randomDelayMax = 0;
    float m_panSource = 0;
    float m_panSourceRandom = 0;
    bool m_movingPan = false;
    double m_panMovementSeconds = 2;
    float m_panTarget = 0;
    float m_panTargetRandom = 0;
    BOOST_DESCRIBE_CLASS(WrappedAudioSource, (engine::Component), (), (),
        (m_audioEvent, m_loopWithRandomVolume, m_randomDelayMin, m_randomDelayMax, m_panSource, m_panSourceRandom, m_movingPan, m_panMovementSeconds,
            m_panTarget, m_panTargetRandom))

    engine::Mixer* m_mixer = nullptr;
    IAudioWrapper* m_audio = nullptr;
    float m_currentPan = 0;
    float m_startPan = 0;
    float m_endPan = 0;
    double m_panTime = 0;
    double m_lastTime = 0;
    double m_secondsUntilPlay = 0;
    bool m_isQuitting = false;
};

}
