#pragma once
#include <array>
#include <cstdint>
#include <utility>

namespace engine {

// Chance for everything that is not part of a level's rules: looks, effects, gifts. The same seed gives the same numbers in every
// build and on every device.
class Random {
public:
    explicit Random(std::uint64_t seed = 0) { SetSeed(seed); }

    void SetSeed(std::uint64_t seed);

    // From min up to, but without, max; min when there is nothing between them.
    int Range(int min, int max);
    float Range(float min, float max) { return min + (max - min) * Fraction(); }
    // From 0 up to, but without, 1.
    float Fraction();
    bool Chance(float probability) { return Fraction() < probability; }

    template <class List> auto& Pick(List& list) { return list[static_cast<std::size_t>(Range(0, static_cast<int>(list.size())))]; }
    template <class List> void Shuffle(List& list)
    {
        for (int left = static_cast<int>(list.size()); left > 1; left--)
            std::swap(list[static_cast<std::size_t>(left - 1)], list[static_cast<std::size_t>(Range(0, left))]);
    }

private:
    std::uint32_t Next();

    std::array<std::uint32_t, 4> m_state{};
};

}
