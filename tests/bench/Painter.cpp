#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "tests/Folders.h"
#include "tests/bench/Allocations.h"
#include "tests/engine/draw/LevelPicture.h"
#include <SDL_render.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// All that the game itself does to paint a level. What the graphics card and its driver do with it is not counted.
void LevelOnScreen(benchmark::State& state)
{
    Screen screen({.width = 1080, .height = 1920, .headless = true, .artFolder = CONTENT_FOLDER + "/art"});
    const LevelPicture level(screen.GetPictures(), CONTENT_FOLDER + "/art");
    Painter& painter = screen.GetPainter();
    const auto paint = [&] {
        level.Draw(painter);
        painter.Finish();
        painter.Submit();
    };
    // Until every picture has its final size.
    for (int i = 0; i < 30; i++)
        paint();
    const long before = s_allocations;
    for (auto _ : state) {
        paint();
        state.PauseTiming();
        SDL_RenderPresent(&screen.GetRenderer());
        state.ResumeTiming();
    }
    state.counters["allocations"] = benchmark::Counter(static_cast<double>(s_allocations - before), benchmark::Counter::kAvgIterations);
    state.counters["things"] = static_cast<double>(level.GetCount());
    state.counters["draw calls"] = painter.GetDrawCalls();
    state.counters["texture MB"] = static_cast<double>(screen.GetPictures().GetTextureBytes()) / (1 << 20);
}
BENCHMARK(LevelOnScreen)->Unit(benchmark::kMillisecond);

}
