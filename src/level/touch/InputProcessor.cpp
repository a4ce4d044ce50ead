/*
 * Copies the inputs of a time window into a buffer of its own, from the newest back to the first
 * that is too old.
 */
#include "level/touch/InputProcessor.h"

namespace zarn {

std::span<const InputProcessor::Input> InputProcessor::GetUsedInputs(float timeWindow, float discarded)
{
    // At time 10, with a window of 0.25 and 0.05 discarded, inputs from 9.70 to 9.95 count.
    const double end = GetCurrentTime() - discarded;
    std::size_t count = 0;
    for (int i = 0; i < m_inputBuffer.GetCount() && m_inputBuffer[i].timeStamp >= end - timeWindow; i++)
        if (m_inputBuffer[i].timeStamp <= end)
            m_usedBuffer[count++] = m_inputBuffer[i];
    return {m_usedBuffer.data(), count};
}

}
