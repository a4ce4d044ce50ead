#pragma once
#include <string>

namespace zarn {

// How the game was heard for a while. Volumes are averages in percent, times whole seconds.
struct AudioSession {
    int avgSfxVolume = 0;
    int avgMusicVolume = 0;
    int avgDeviceMediaVolume = 0;
    int sessionTime = 0;
    int audioMeasuredTime = 0;
    int audioActiveTime = 0;
    int mutedHardwareTime = 0;
    int mutedSfxTime = 0;
    int mutedMusicTime = 0;
    int headphonesTime = 0;
    std::string gameContext;
};

// Hears of each such session; the game's analytics are behind it.
class IAudioSessionReport {
public:
    virtual ~IAudioSessionReport() = default;
    virtual void AudioSession(const zarn::AudioSession& session) = 0;
};

}
