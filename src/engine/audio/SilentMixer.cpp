/*
 * Moves its clock and all voices on by the frame's real time, so that sounds end on time without
 * being mixed.
 */
#include "engine/audio/SilentMixer.h"

namespace engine {

SilentMixer::SilentMixer(Runtime& runtime, const std::string& folder)
    : Mixer(runtime, folder)
    , m_stepping(runtime.Listen(Phase::Requests, [this, &clock = runtime.GetClock()] {
        m_time += clock.GetRealDelta();
        Skip(clock.GetRealDelta());
    }))
{
}

void SilentMixer::OnPlay(std::string_view event, Voice&) { LogDebug("sound: " + std::string(event)); }

}
