#include "engine/core/Object.h"
#include <vector>

namespace engine {

namespace {

// Kept until the process ends, because objects with static storage may outlive any other keeper.
struct Lives {
    std::vector<std::uint32_t> generations;
    std::vector<std::uint32_t> free;
};

Lives& GetLives()
{
    static Lives& lives = *new Lives;
    return lives;
}

}

std::uint32_t* Life::s_generations = nullptr;

Life Life::Begin()
{
    Lives& lives = GetLives();
    if (lives.free.empty()) {
        lives.free.push_back(static_cast<std::uint32_t>(lives.generations.size()));
        lives.generations.push_back(1);
        s_generations = lives.generations.data();
    }
    Life life;
    life.m_slot = lives.free.back();
    life.m_generation = s_generations[life.m_slot];
    lives.free.pop_back();
    return life;
}

void Life::End()
{
    if (IsOver())
        return;
    // Generation 0 means none, so a slot that has used up all others rests for good.
    if (++s_generations[m_slot] != 0)
        GetLives().free.push_back(m_slot);
}

}
