/*
 * Steps a linear congruential sequence and folds its numbers into the span asked for.
 */
#include "foundation/GameRandom.h"
#include <cstdint>
#include <stdexcept>
#include <string>

namespace zarn {

int GameRandom::Next()
{
    constexpr std::uint32_t A = 214013;
    constexpr std::uint32_t C = 2531011;
    constexpr std::uint32_t M = 0x7FFFFFFF;
    // Unsigned arithmetic wraps without undefined behaviour, and the mask keeps the state
    // non-negative.
    m_state = static_cast<int>((static_cast<std::uint32_t>(m_state) * A + C) & M);
    return m_state >> 16;
}

int GameRandom::Range(int min, int max)
{
    const std::int64_t span = std::int64_t{max} - min;
    if (span < 0 || span > RandomMax)
        throw std::invalid_argument("Random min max error: " + std::to_string(min) + "," + std::to_string(max));
    const int drawn = Next();
    // Range(3, 7) with 10 drawn gives 3 + 10 % 4 = 5.
    return span == 0 ? max : min + drawn % static_cast<int>(span);
}

}
