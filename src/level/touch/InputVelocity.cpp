/*
 * Adds up the steps between a window's positions, so a finger that moves to and fro counts as
 * fast.
 */
#include "level/touch/InputVelocity.h"

namespace zarn {

float InputVelocity::GetVelocity(float timeWindow)
{
    const std::span<const Input> used = GetUsedInputs(timeWindow, 0);
    if (used.size() < 2)
        return 0;
    float way = 0;
    for (std::size_t i = 1; i < used.size(); i++)
        way += Distance(used[i - 1].position, used[i].position);
    const double seconds = used.front().timeStamp - used.back().timeStamp;
    // Positions of one moment leave no time to divide by.
    return seconds > 0 ? way / static_cast<float>(seconds) : 0;
}

}
