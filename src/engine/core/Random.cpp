/*
 * Draws repeatable numbers from four words of state: SetSeed fills them, each Next moves them on
 * one step, and Range and Fraction scale its 32 bits.
 */
#include "engine/core/Random.h"
#include <bit>

namespace engine {

void Random::SetSeed(std::uint64_t seed)
{
    // Neighboring seeds shall not begin alike, and the state must never be all zeros: splitmix64 sees to both.
    for (std::size_t i = 0; i < m_state.size(); i += 2) {
        std::uint64_t mixed = seed += 0x9E3779B97F4A7C15u;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
        mixed ^= mixed >> 31;
        m_state[i] = static_cast<std::uint32_t>(mixed);
        m_state[i + 1] = static_cast<std::uint32_t>(mixed >> 32);
    }
}

// xoshiro128**
std::uint32_t Random::Next()
{
    const std::uint32_t result = std::rotl(m_state[1] * 5, 7) * 9;
    const std::uint32_t shifted = m_state[1] << 9;
    m_state[2] ^= m_state[0];
    m_state[3] ^= m_state[1];
    m_state[1] ^= m_state[2];
    m_state[0] ^= m_state[3];
    m_state[2] ^= shifted;
    m_state[3] = std::rotl(m_state[3], 11);
    return result;
}

int Random::Range(int min, int max)
{
    if (max <= min)
        return min;
    // Taken in 64 bits, because the distance from INT_MIN to INT_MAX does not fit an int.
    const std::uint64_t span = static_cast<std::uint64_t>(std::int64_t{max} - min);
    // With a span of 6, a draw of 0x80000000 gives min + 3; the result stays below max.
    return static_cast<int>(min + static_cast<std::int64_t>(Next() * span >> 32));
}

// Only 24 bits are kept, which a float holds exactly, so nothing rounds up to 1.
float Random::Fraction() { return static_cast<float>(Next() >> 8) * 0x1p-24f; }

}
