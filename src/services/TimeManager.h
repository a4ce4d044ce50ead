#pragma once

namespace engine {
class Clock;
}

namespace zarn {

// Lets the game's time stand still. Real time goes on: whoever waits for it says RealSeconds.
class TimeManager {
public:
    explicit TimeManager(engine::Clock& clock)
        : m_clock(clock)
    {
    }

    // Pauses do not nest: the second one remembers that time stood still.
    void Pause();
    void UnPause();

private:
    engine::Clock& m_clock;
    float m_timeScaleBeforePausing = 1;
};

}
