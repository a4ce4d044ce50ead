/*
 * Declares a component that ties one music event to its own life, from its start until it is
 * disabled.
 */
#pragma once
#include "engine/scene/Component.h"
#include <string>

namespace zarn {

class IAudioWrapper;

// The music of a scene that has its own.
class WrappedMusicSource : public engine::Component {
protected:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnQuitting() override { m_isQuitting = true; }
    void OnDisabled() override;

private:
    std::string m_audioEvent;
    BOOST_DESCRIBE_CLASS(WrappedMusicSource, (engine::Component), (), (), (m_audioEvent))

    IAudioWrapper* m_audio = nullptr;
    // Set by OnQuitting, after which OnDisabled no longer touches m_audio.
    bool m_isQuitting = false;
};

}
