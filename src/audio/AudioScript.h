#pragma once
#include "audio/AudioScriptHandler.h"

namespace zarn {

class AudioMixerWrapper;

// Takes events into its own hands before they are played. It stands beside the AudioScriptHandler in the template of the audio object.
class AudioScript : public engine::Component {
public:
    void Init(AudioScriptHandler& handler, AudioMixerWrapper& mixer);

protected:
    // Adds its actions to GetMappedActions().
    virtual void MapActions() = 0;

    AudioScriptHandler::Actions& GetMappedActions() const { return m_handler->GetMappedActions(); }
    AudioMixerWrapper& GetMixer() const { return *m_mixer; }

private:
    AudioScriptHandler* m_handler = nullptr;
    AudioMixerWrapper* m_mixer = nullptr;
    BOOST_DESCRIBE_CLASS(AudioScript, (engine::Component), (), (), ())
};

}
