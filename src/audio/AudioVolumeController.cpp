#include "audio/AudioVolumeController.h"
#include "audio/AudioSettings.h"
#include "audio/AudioSignals.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<AudioVolumeController> TYPE;

void AudioVolumeController::Inject(Container& container) { m_settings = &container.Get<AudioSettings>(); }

void AudioVolumeController::OnStarted()
{
    m_settings->RestoreGameAudio();
    Dispatch<GameSignals::AudioSettingsChanged>();
}

}
