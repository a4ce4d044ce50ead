#pragma once
#include "engine/audio/Mixer.h"
#include <stdexcept>

namespace engine {

struct SoundDeviceError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Plays on the device's loudspeaker, which asks for the next few milliseconds on a thread of its own.
class DeviceMixer : public Mixer {
public:
    // Throws a SoundDeviceError when there is nothing to play on.
    DeviceMixer(Runtime& runtime, const std::string& folder);
    ~DeviceMixer() override;

    double GetTime() const override;

private:
    void OnPlay(std::string_view event, Voice& voice) override;
    // What the device asks for: silence while the game pauses. The first and the last of what is heard fade.
    void Fill(float* stereo, int frames);

    unsigned m_device = 0;
    std::atomic<std::int64_t> m_frames = 0;
    std::atomic<bool> m_isRunning = true;
    std::atomic<bool> m_isHeard = false;
    // How often the device has asked for more.
    std::atomic<unsigned> m_asked = 0;
    Connection m_pausing;
    Connection m_resuming;
};

}
