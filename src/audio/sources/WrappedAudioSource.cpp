/*
 * Plays one event on the component's object and, if it loops, waits a random time before each
 * play. The mixer's callback leads to OnFinished, which sets the next pause; OnUpdate counts it
 * down and calls Play again. Each play draws a new start and end for the pan, which OnUpdate then
 * moves between them.
 */
#include "audio/sources/WrappedAudioSource.h"
#include "audio/IAudioWrapper.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<WrappedAudioSource> TYPE;

void WrappedAudioSource::Inject(Container& container) { container.Get(m_mixer, m_audio); }

void WrappedAudioSource::OnStarted()
{
    m_lastTime = m_mixer->GetTime();
    if (m_loopWithRandomVolume)
        m_secondsUntilPlay = GetRuntime().GetRandom().Range(m_randomDelayMin, m_randomDelayMax);
    else
        Play();
}

void WrappedAudioSource::Play()
{
    // The sound may finish when this component is gone, so the callback tests a Ref instead of
    // using this.
    const Ref<WrappedAudioSource> self = this;
    m_mixer->Play(m_audioEvent, &GetObject(), {.onFinished = [self] {
        if (self)
            self->OnFinished();
    }});
    BeginPan();
}

void WrappedAudioSource::BeginPan()
{
    Random& random = GetRuntime().GetRandom();
    m_startPan = random.Range(m_panSource - m_panSourceRandom, m_panSource + m_panSourceRandom);
    m_endPan = random.Range(m_panTarget - m_panTargetRandom, m_panTarget + m_panTargetRandom);
    m_panTime = 0;
    m_currentPan = m_startPan;
    m_mixer->SetPan(m_audioEvent, &GetObject(), m_currentPan);
}

void WrappedAudioSource::OnFinished()
{
    if (m_loopWithRandomVolume && GetObject().IsActive())
        m_secondsUntilPlay = GetRuntime().GetRandom().Range(m_randomDelayMin, m_randomDelayMax);
}

void WrappedAudioSource::OnUpdate()
{
    const double now = m_mixer->GetTime();
    const double step = now - std::exchange(m_lastTime, now);
    // Above 0 only while a pause is running, so a sound that is playing is not started again.
    if (m_secondsUntilPlay > 0) {
        m_secondsUntilPlay -= step;
        if (m_secondsUntilPlay <= 0)
            Play();
    }
    if (m_movingPan)
        MovePan(step);
}

void WrappedAudioSource::MovePan(double seconds)
{
    m_panTime += seconds;
    // A duration of 0 leaves the pan at its start and avoids the division. A quarter of the way
    // from -1 to 1 gives -0.5.
    const double way = m_panMovementSeconds > 0 ? std::min(1.0, m_panTime / m_panMovementSeconds) : 0;
    const auto pan = static_cast<float>((1 - way) * m_startPan + way * m_endPan);
    if (pan == m_currentPan)
        return;
    m_currentPan = pan;
    m_mixer->SetPan(m_audioEvent, &GetObject(), pan);
}

void WrappedAudioSource::OnDisabled()
{
    if (!m_isQuitting)
        m_audio->StopEvent(m_audioEvent, &GetObject());
}

}
