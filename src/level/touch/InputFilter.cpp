/*
 * Averages the positions of a time window by the method the caller picks, then drops from the
 * shared input buffer what is older than the window's oldest position. With fewer than two
 * positions it returns before that and trims nothing.
 */
#include "level/touch/InputFilter.h"
#include "puzzle/grid/GameMath.h"
#include <stdexcept>

using namespace engine;

namespace zarn {

Vec2 InputFilter::GetAverage(float timeWindow, float discarded, InputAverage method)
{
    const std::span<const Input> used = GetUsedInputs(timeWindow, discarded);
    if (used.size() < 2)
        return m_inputBuffer.GetCount() > 0 ? m_inputBuffer[0].position : Vec2{};
    std::ranges::transform(used, m_buffer.begin(), &Input::position);
    // The count starts at the newest input, so it includes those that were discarded as too new; a
    // later call can still use them.
    int count = 0;
    while (count < m_inputBuffer.GetCount() && m_inputBuffer[count].timeStamp >= used.back().timeStamp)
        count++;
    m_inputBuffer.Trim(count);

    const std::span<const Vec2> positions{m_buffer.data(), used.size()};
    switch (method) {
    case InputAverage::Mean:
        return GameMath::CenterOfGravity(positions);
    case InputAverage::Median:
        return GameMath::GeometricMedian(positions, 0.001F);
    case InputAverage::Mode:
        return GameMath::Mode(positions);
    }
    throw std::invalid_argument("Not a valid InputAverage enum: method");
}

}
