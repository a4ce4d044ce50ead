/*
 * Measures what a shot's path costs on two drawn boards, one nearly full and one full of
 * obstacles, with a plain bubble and with two booster shots. FlyOnePath sweeps the angle and
 * leaves the timing to the benchmark library. UpdateAim takes its own times, because it wants the
 * spread over single aim positions and not one average: it repeats the same walk of the finger and
 * keeps the fastest time of each position.
 */
#include "tests/puzzle/shot/ShotPicture.h"
#include <benchmark/benchmark.h>
#include <ctime>

using namespace zarn;

namespace {

// All of the board that one sees, but for the rows through which the bubble flies.
constexpr const char* FULL_BOARD = "r g b r u g b r g b r\n"
                                   " g b r g b r g b r g \n"
                                   "b r ( b r g b r ( r g\n"
                                   " r g b r g b r g b r \n"
                                   "g b r g b r g b r g b\n"
                                   " b r g u r g b r g b \n"
                                   "r g b r g b r g b r g\n"
                                   " g | r g b r g b | g \n"
                                   "b r g b r g b r g b r\n"
                                   " r g b r g b r g b r \n"
                                   ". . . . . . . . . . .\n"
                                   " . . . . . . . . . . \n"
                                   ". . . . . ^ . . . . .\n";

// Caves behind gates, blocks and portals: much of it is hard to reach, some of it not at all.
constexpr const char* CAVES = "r g . r u . b r . b r\n"
                              " . . r . . . . . r . \n"
                              "b . ( . . g . r . . g\n"
                              " r . . . g b . . . r \n"
                              "g b . u . . . . r g b\n"
                              " . . . g r . b . . . \n"
                              "r . b r . . . r . . g\n"
                              " % . . . . . . . % . \n"
                              "b . . . . ( . . . . r\n"
                              " r . g . U U . b . r \n"
                              ". . . . . . . . . . .\n"
                              " . . . . . . . . . . \n"
                              ". . . . . ^ . . . . .\n";

void FlyOnePath(benchmark::State& state, const char* board, TileObjectType bubble)
{
    ShotPicture level(board);
    float angle = 0;
    for (auto _ : state) {
        // Sweeps from -70 to just past 70 degrees in steps of 0.37, about 380 angles a sweep, so
        // that the result does not hang on one lucky path. The limit is tested before the step is
        // added, so 69.9 still becomes 70.27, and the next angle is -70.
        angle = angle > 70 ? -70 : angle + 0.37F;
        level.Shoot(bubble, angle);
    }
}
BENCHMARK_CAPTURE(FlyOnePath, full_board, FULL_BOARD, TileObjectType::BubbleColor1);
BENCHMARK_CAPTURE(FlyOnePath, caves, CAVES, TileObjectType::BubbleColor1);
BENCHMARK_CAPTURE(FlyOnePath, piercing_full_board, FULL_BOARD, TileObjectType::BoosterShot2);
BENCHMARK_CAPTURE(FlyOnePath, wide_full_board, FULL_BOARD, TileObjectType::BoosterShot7);

// CPU time of this thread, so the time in which other threads or processes have the core does not
// count. 2 s and 500,000 ns give 2,000,500. Only differences between two calls mean anything here.
double GetMicroseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) / 1e3;
}

// A finger wanders over the whole board, again and again on the same way, and the aim follows it with assistance. Of each of its steps
// the fastest time counts, so that a busy machine does not spoil the worst case.
void UpdateAim(benchmark::State& state, const char* board, TileObjectType bubble)
{
    ShotPicture level(board);
    level.calculator.SetAssistanceEnabled(true);
    std::vector<double> microseconds;
    // Index of the finger's position within the present walk, and so of its entry in microseconds.
    // It has to go back to 0 together with the finger, or times of different positions would be
    // mixed.
    std::size_t step = 0;
    const engine::Rect& area = level.playfield.GetCollision().GetClipRect();
    const engine::Vec2 start{area.min.x, level.source.y + 1};
    engine::Vec2 finger = start;
    for (auto _ : state) {
        const double begin = GetMicroseconds();
        level.calculator.CalculateShot(bubble, finger);
        const double duration = GetMicroseconds() - begin;
        // The first walk appends an entry for each position; later walks find it there and only
        // lower it. If the benchmark ends during the first walk, the counters cover just the
        // positions reached so far.
        if (step == microseconds.size())
            microseconds.push_back(duration);
        microseconds[step] = std::min(microseconds[step], duration);
        step++;

        // Mostly sideways: each step also rises by 0.0071, so when x jumps back to the left edge
        // the next sweep runs a little higher than the last.
        finger += {0.13F, 0.0071F};
        if (finger.x > area.max.x)
            finger.x = area.min.x;
        if (finger.y > area.max.y) {
            // Starting from exactly the same point makes the sums of floats repeat, so step k is
            // the same position in every walk.
            finger = start;
            step = 0;
            level.calculator.OnShotFired();
        }
    }
    // Sorting gives up the order of positions, which is no longer needed. With 1000 entries the
    // median is entry 500, the 99th percentile entry 990 and the worst entry 999. The loop has run
    // at least once, so there is an entry to read.
    std::ranges::sort(microseconds);
    state.counters["median_us"] = microseconds[microseconds.size() / 2];
    state.counters["p99_us"] = microseconds[microseconds.size() * 99 / 100];
    state.counters["worst_us"] = microseconds.back();
}
BENCHMARK_CAPTURE(UpdateAim, full_board, FULL_BOARD, TileObjectType::BubbleColor1)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(UpdateAim, caves, CAVES, TileObjectType::BubbleColor1)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(UpdateAim, piercing_caves, CAVES, TileObjectType::BoosterShot2)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(UpdateAim, wide_caves, CAVES, TileObjectType::BoosterShot7)->Unit(benchmark::kMicrosecond);

}
