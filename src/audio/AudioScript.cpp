#include "audio/AudioScript.h"

namespace zarn {

void AudioScript::Init(AudioScriptHandler& handler, AudioMixerWrapper& mixer)
{
    m_handler = &handler;
    m_mixer = &mixer;
    MapActions();
}

}
