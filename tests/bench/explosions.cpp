/*
 * Times one blow that starts a chain of explosions in a level of 200 rows. The chain uses up its
 * level, so each iteration builds a new one and drops it again while the clock is paused.
 */
#include "tests/puzzle/GridPicture.h"
#include <benchmark/benchmark.h>

using namespace zarn;

namespace {

// Fifty explosives set each other off in a long level full of bubbles.
void ExplodeAChain(benchmark::State& state)
{
    constexpr int CHAIN = 50;
    std::string picture;
    for (int y = 0; y < 200; y++) {
        picture += y % 2 == 0 ? "r r r r r r r r r r r\n" : " r r r r r r r r r r \n";
        // Both kinds of line have 22 characters. 22 - 12 = 10 in even rows and 22 - 11 = 11 in odd
        // ones are both column 5, so the last 50 rows have their explosives one below the other.
        if (y >= 200 - CHAIN)
            picture[picture.size() - (y % 2 == 0 ? 12 : 11)] = 't';
    }
    for (auto _ : state) {
        state.PauseTiming();
        auto level = std::make_unique<GridPicture>(picture);
        level->playfield.GetCollision().SetupColliders(level->grid);
        state.ResumeTiming();
        // The explosive in the lowest row, from which the chain has to climb row by row.
        level->At(5, 199).ApplyDamage(nullptr, level->playfield, 1);
        state.PauseTiming();
        level.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(ExplodeAChain)->Unit(benchmark::kMicrosecond);

}
