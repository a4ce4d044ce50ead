#pragma once
#include "foundation/IGameRandom.h"

namespace zarn {

// Everything random in a level comes from here, so that the same seed and the same shots replay the same level.
class GameRandom : public IGameRandom {
public:
    // The largest value that Next returns.
    static constexpr int RandomMax = 32767;

    explicit GameRandom(int seed)
        : m_state(seed)
    {
    }

    void SetSeed(int seed) { m_state = seed; }
    // The state reached so far: SetSeed(GetSeed()) resumes the sequence where it was.
    int GetSeed() const { return m_state; }

    int Next();
    // Always takes one number from the sequence, also from an empty span. Throws when the span is negative or
    // larger than RandomMax.
    int Range(int min, int max) override;

private:
    int m_state;
};

}
