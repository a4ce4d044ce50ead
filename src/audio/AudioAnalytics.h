#pragma once
#include "engine/scene/Component.h"
#include <string>

namespace engine {
class Mixer;
}

namespace zarn {

class AudioSettings;
class IAudioSessionReport;

// Measures on the audio clock how players hear the game, and reports it now and then, and whenever they go to another part of the game.
class AudioAnalytics : public engine::Component {
public:
    // "startscreen", "map" or "ingame".
    static void AnnounceGameContextChange(const std::string& newContext);

protected:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnUpdate() override;

private:
    // Sums since the last report; times in seconds.
    struct Figures {
        int samples = 0;
        double soundVolumes = 0;
        double musicVolumes = 0;
        double mediaVolumes = 0;
        double measured = 0;
        double active = 0;
        double hardwareMuted = 0;
        double soundOff = 0;
        double musicOff = 0;
        double headphones = 0;
    };

    void TakeSample();
    void Count(double seconds);
    void Flush();

    BOOST_DESCRIBE_CLASS(AudioAnalytics, (engine::Component), (), (), ())

    engine::Mixer* m_mixer = nullptr;
    AudioSettings* m_settings = nullptr;
    IAudioSessionReport* m_report = nullptr;
    Figures m_figures;
    double m_sessionTime = 0;
    double m_lastTime = 0;
    double m_warmUp = 0;
    double m_untilFlush = 0;
    double m_untilSample = 0;
    // Of the last sample, in percent.
    int m_musicVolume = 0;
    int m_soundVolume = 0;
};

}
