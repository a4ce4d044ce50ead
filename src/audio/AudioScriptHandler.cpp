#include "audio/AudioScriptHandler.h"
#include "audio/AudioMixerWrapper.h"
#include "audio/AudioScript.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<AudioScriptHandler> TYPE;

void AudioScriptHandler::Init()
{
    AudioMixerWrapper& mixer = GetObject().Get<AudioMixerWrapper>("");
    mixer.Init();
    for (const auto& component : GetObject().GetComponents())
        if (auto* script = dynamic_cast<AudioScript*>(component.get()))
            script->Init(*this, mixer);
}

}
