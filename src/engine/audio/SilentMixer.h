#pragma once
#include "engine/audio/Mixer.h"

namespace engine {

// For tests, and for devices without sound. Everything lasts as long as if it were heard, by the clock of the frames. What begins stands
// in the log, where a LogCapture finds it: "sound: sfx/ui/ui_select".
class SilentMixer : public Mixer {
public:
    SilentMixer(Runtime& runtime, const std::string& folder);

    double GetTime() const override { return m_time; }

private:
    void OnPlay(std::string_view event, Voice& voice) override;

    double m_time = 0;
    Connection m_stepping;
};

}
