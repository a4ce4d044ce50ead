/*
 * Starts the component's music event with the scene and, when disabled, stops it only if it is
 * still the current music and the game is not quitting.
 */
#include "audio/sources/WrappedMusicSource.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<WrappedMusicSource> TYPE;

void WrappedMusicSource::Inject(Container& container) { container.Get(m_audio); }

void WrappedMusicSource::OnStarted() { m_audio->PlayMiddlewareMusic(m_audioEvent); }

void WrappedMusicSource::OnDisabled()
{
    // The next scene may have brought its own already.
    if (!m_isQuitting && m_audio->GetMiddlewareMusic() == m_audioEvent)
        m_audio->StopMiddlewareMusic();
}

}
