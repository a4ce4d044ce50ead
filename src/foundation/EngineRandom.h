#pragma once
#include "engine/core/Random.h"
#include "foundation/IGameRandom.h"

namespace zarn {

// The engine's own source of chance, for picks that need not repeat: gifts, quests, looks.
class EngineRandom : public IGameRandom {
public:
    explicit EngineRandom(engine::Random& random)
        : m_random(random)
    {
    }

    int Range(int min, int max) override { return m_random.Range(min, max); }

private:
    engine::Random& m_random;
};

}
