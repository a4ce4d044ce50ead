#include "audio/AudioWrapper.h"
#include "audio/SilentAudio.h"

namespace zarn {

static SilentAudio s_silence;

IAudioWrapper* AudioWrapper::s_instance = &s_silence;

void AudioWrapper::Forget(const IAudioWrapper& instance)
{
    if (s_instance == &instance)
        s_instance = &s_silence;
}

}
