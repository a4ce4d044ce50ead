// What the rules cost. A turn with fifty explosives on a board of 200 rows has one millisecond. What a plain shot pops, drops and shows
// beforehand has 20 microseconds on 30 rows and 200 on 200, and the preview, made anew while the player aims, allocates nothing.
#include "tests/bench/Allocations.h"
#include "tests/puzzle/PlayedLevel.h"
#include <benchmark/benchmark.h>
#include <chrono>

namespace zarn {
namespace {

// Full of bubbles of five colors, above an empty row for the shot. The explosives lie side by side at the bottom.
std::string DrawLevel(int rows, int explosives = 0)
{
    GameRandom random(3);
    std::string picture;
    for (int y = 0; y < rows; y++) {
        std::string row(21, ' ');
        for (int x = 0; x < 11 - (y & 1); x++) {
            const bool isExplosive = x < 10 && (rows - 2 - y) * 10 + x < explosives;
            row[static_cast<std::size_t>(2 * x + (y & 1))] = y == rows - 1 ? '.' : isExplosive ? 't' : "rygbp"[random.Range(0, 5)];
        }
        picture += row + '\n';
    }
    return picture;
}

void TurnWithExplosives(benchmark::State& state)
{
    constexpr int ROWS = 200;
    const std::string picture = DrawLevel(ROWS, static_cast<int>(state.range(0)));
    for (auto _ : state) {
        PlayedLevel level(picture, {.turns = 9});
        level.logic->UseHandMadeShots().Aim(TileObjectType::BubbleColor6, {5, ROWS - 1}, &level.At(5, ROWS - 2));
        level.logic->LaunchCurrentBubble(TileObjectType::BubbleColor6, Modifiers::None);
        level.logic->StartTurn();
        const auto start = std::chrono::steady_clock::now();
        level.FinishTurn();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        if (level.logic->GetGrid().GetExplodingObjects().size() > 0)
            state.SkipWithError("some explosives are left");
    }
}
BENCHMARK(TurnWithExplosives)->ArgName("explosives")->Arg(50)->Unit(benchmark::kMicrosecond)->UseManualTime();

struct PlainShot {
    explicit PlainShot(int rows, int explosives = 0)
        : level(DrawLevel(rows, explosives))
        , cell{5, rows - 1}
    {
    }
    void Preview() { benchmark::DoNotOptimize(rules.PreviewObjectsToRemove(cell, TileObjectType::BubbleColor1, 1).size()); }

    PlayedLevel level;
    IMatchLogic& rules = level.logic->GetMatchLogic();
    IntVec2 cell;
};

void MatchFallAndPreview(benchmark::State& state)
{
    PlainShot shot(static_cast<int>(state.range(0)));
    TileObjectSet match;
    std::vector<TileObject*> falling;
    for (auto _ : state) {
        match.Clear();
        falling.clear();
        shot.rules.FindMatchingBubbles(shot.cell, TileObjectType::BubbleColor1, match);
        shot.rules.FindDisconnectedObjects(falling, 0);
        shot.Preview();
    }
}
BENCHMARK(MatchFallAndPreview)->ArgName("rows")->Arg(30)->Arg(200)->Unit(benchmark::kMicrosecond);

void Preview(benchmark::State& state)
{
    PlainShot shot(30, static_cast<int>(state.range(0)));
    shot.Preview();
    const long before = s_allocations;
    for (auto _ : state)
        shot.Preview();
    if (s_allocations != before)
        state.SkipWithError("the preview allocates");
}
BENCHMARK(Preview)->ArgName("explosives")->Arg(0)->Arg(50)->Unit(benchmark::kMicrosecond);

}
}
