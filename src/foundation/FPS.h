#pragma once
#include <vector>

namespace engine {
class Clock;
}

namespace zarn {

// Measures how smoothly the game runs: once per second of real time it takes a reading, in frames per second. The
// statistics start anew with each level, and say at its end how the device coped with it.
class FPS {
public:
    explicit FPS(const engine::Clock& clock)
        : m_clock(clock)
    {
    }

    // Once per frame.
    void Tick();
    // The next reading becomes the start of new statistics.
    void Reset();

    int GetCurrentFps() const { return m_currentFps; }
    int GetMin() const { return m_min; }
    int GetMax() const { return m_max; }
    int GetAverage() const { return m_average; }
    int GetMedian() const { return m_median; }

    // Of an even number of values, the middle between the two in the middle, halves to the even side.
    static int CalcMedian(std::vector<int> values);

private:
    void Take(int reading);

    const engine::Clock& m_clock;
    int m_frames = 0;
    float m_elapsedTime = 0;
    int m_currentFps = 0;
    int m_min = 0;
    int m_max = 0;
    int m_average = 0;
    int m_median = 0;
    // Readings that the average and the median do not know yet.
    std::vector<int> m_pastValues;
    bool m_invalid = true;
};

}
