/*
 * Measures a whole headless stage with the sample scene, once as a running frame and once as a
 * start from nothing. Frame builds the stage ahead of the loop and times stepping and submitting;
 * Opening builds and destroys one in each iteration. Both use the same cache folder, so pictures
 * that one leaves there can serve the other.
 */
#include "engine/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "tests/Folders.h"
#include "tests/bench/Allocations.h"
#include <SDL_render.h>
#include <benchmark/benchmark.h>
#include <filesystem>

using namespace engine;

namespace {

const std::string CACHE = std::filesystem::temp_directory_path() / "zarn-bench-pictures";

// A whole frame of a lively screen: twenty figures, a list, a belt and some sixty texts.
void Frame(benchmark::State& state)
{
    Stage stage({.width = 1080, .height = 1920, .headless = true, .cacheFolder = CACHE}, CONTENT_FOLDER);
    stage.GetTemplates().Create(TemplateName("scenes/sample"), stage.GetTree().GetRoot());
    // Lets the scene run for 120 steps first, so that work done just after its creation is kept
    // out of the time and of the allocation count.
    for (int i = 0; i < 120; i++)
        stage.Step(Stage::FRAME);
    // The counter runs on from earlier work, so only the difference counts; kAvgIterations then
    // divides it by the number of frames.
    const long before = s_allocations;
    for (auto _ : state) {
        stage.Step(Stage::FRAME);
        stage.GetScreen().GetPainter().Submit();
    }
    state.counters["allocations"] = benchmark::Counter(static_cast<double>(s_allocations - before), benchmark::Counter::kAvgIterations);
    state.counters["draw calls"] = stage.GetScreen().GetPainter().GetDrawCalls();
    state.counters["texture MB"] = static_cast<double>(stage.GetScreen().GetPictures().GetTextureBytes()) / (1 << 20);
}
BENCHMARK(Frame)->Unit(benchmark::kMillisecond);

// From nothing to the first picture, when all drawings are in the cache.
void Opening(benchmark::State& state)
{
    // The stage goes out of scope at the end of each iteration, so taking it down is part of the
    // measured time.
    for (auto _ : state) {
        Stage stage({.width = 1080, .height = 1920, .headless = true, .cacheFolder = CACHE}, CONTENT_FOLDER);
        stage.GetTemplates().Create(TemplateName("scenes/sample"), stage.GetTree().GetRoot());
        stage.Step(Stage::FRAME);
    }
}
BENCHMARK(Opening)->Unit(benchmark::kMillisecond);

}
