#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "tests/engine/draw/LevelPicture.h"
#include <SDL_render.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

ScreenOptions MakeOptions() { return {.width = 1080, .height = 1920, .headless = true, .artFolder = CONTENT_FOLDER "/art"}; }

// All that the game itself does to paint a level; what the graphics card does with it is not counted.
void BM_LevelPicture(benchmark::State& state)
{
    Screen screen(MakeOptions());
    const LevelPicture level(screen.GetPictures(), CONTENT_FOLDER "/art");
    Painter& painter = screen.GetPainter();
    for (auto _ : state) {
        level.Draw(painter);
        painter.Finish();
        state.PauseTiming();
        SDL_RenderPresent(&screen.GetRenderer());
        state.ResumeTiming();
    }
    if (const char* file = std::getenv("PICTURE"))
        painter.SavePng(file);
    state.counters["things"] = static_cast<double>(level.GetCount());
    state.counters["draw calls"] = painter.GetDrawCalls();
    state.counters["texture MB"] = static_cast<double>(screen.GetPictures().GetTextureBytes()) / (1 << 20);
}
BENCHMARK(BM_LevelPicture)->Unit(benchmark::kMillisecond);

}
