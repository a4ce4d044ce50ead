/*
 * Turns frames into one reading whenever more than a second has gathered, and hands it to Take,
 * which folds it into the statistics until Reset makes the next one the baseline.
 */
#include "foundation/FPS.h"
#include "engine/core/Clock.h"
#include <algorithm>
#include <cmath>
#include <numeric>

namespace zarn {

void FPS::Tick()
{
    constexpr float MEASURE_PERIOD = 1;
    m_frames++;
    m_elapsedTime += m_clock.GetFrameSeconds();
    if (m_elapsedTime <= MEASURE_PERIOD)
        return;
    // 61 frames in 1.02 seconds give 59.8, read as 60.
    Take(static_cast<int>(std::lrint(static_cast<float>(m_frames) / m_elapsedTime)));
    m_frames = 0;
    m_elapsedTime = 0;
}

void FPS::Reset()
{
    m_pastValues.clear();
    m_invalid = true;
}

int FPS::CalcMedian(std::vector<int> values)
{
    std::ranges::sort(values);
    // With an odd count both indices meet, so the middle value counts twice before the halving;
    // the list must not be empty.
    const int middle = values[values.size() / 2] + values[(values.size() - 1) / 2];
    return static_cast<int>(std::lrint(static_cast<float>(middle) * 0.5F));
}

void FPS::Take(int reading)
{
    constexpr std::size_t MAX_PAST_VALUES = 10;
    m_currentFps = reading;
    if (m_invalid) {
        m_min = m_max = m_average = m_median = reading;
        m_invalid = false;
        return;
    }
    m_min = std::min(m_min, reading);
    m_max = std::max(m_max, reading);
    m_pastValues.push_back(reading);
    if (m_pastValues.size() <= MAX_PAST_VALUES)
        return;
    const int mean = std::accumulate(m_pastValues.begin(), m_pastValues.end(), 0) / static_cast<int>(m_pastValues.size());
    // The older average weighs as much as the whole new batch: 60 and a mean of 50 give 55.
    m_average = (m_average + mean) / 2;
    m_median = (m_median + CalcMedian(m_pastValues)) / 2;
    m_pastValues.clear();
}

}
