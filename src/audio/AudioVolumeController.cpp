#include "audio/AudioVolumeController.h"
#include "audio/AudioSettings.h"
#include "audio/AudioSignals.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<AudioVolumeController> TYPE;

void AudioVolumeController::Inject(Container& container) { container.Get(m_settings); }

void AudioVolumeController::OnStarted()
{
    m_settings->RestoreGameAudio();
    Dispatch<GameSignals::AudioSettingsChanged>();
}

}
