/*
 * Times how long the grid view needs to set itself up and create all lines of a 200-row level,
 * after the views of the pass before have been disposed of with the clock paused.
 */
#include "tests/gridview/ShownLevel.h"
#include <benchmark/benchmark.h>

using namespace zarn;

namespace {

std::string DrawTallLevel(int rows)
{
    constexpr std::string_view TILES = "rygbporrrygbpawst";
    std::string picture;
    for (int y = 0; y < rows; y++) {
        std::string row(21, ' ');
        // Even rows have 11 cells, odd rows 10, set one character to the right. Cell x = 0 of row
        // 1 lands in column 1 and takes TILES[3], a 'b'.
        for (int x = 0; x < 11 - (y & 1); x++)
            row[static_cast<std::size_t>(2 * x + (y & 1))] = TILES[static_cast<std::size_t>(x * 7 + y * 3) % TILES.size()];
        picture += row + '\n';
    }
    return picture;
}

// All rows of the tallest level at once, as when it is won.
void CreateAllViews(benchmark::State& state)
{
    ShownLevel shown(DrawTallLevel(200));
    for (auto _ : state) {
        state.PauseTiming();
        // Goes over a copy, so that the view's own list may change meanwhile.
        for (const engine::Ref<TileObjectView>& view : std::vector(shown.gridView->GetTileObjectViews()))
            view->HandleDisposed();
        shown.Step(engine::Stage::FRAME);
        state.ResumeTiming();
        shown.gridView->SetupVisualization({.playfield = shown.level.playfield, .level = {}});
        shown.gridView->CreateAllLines();
    }
    state.counters["views"] = static_cast<double>(shown.gridView->GetTileObjectViews().size());
}
BENCHMARK(CreateAllViews)->Unit(benchmark::kMillisecond);

}
