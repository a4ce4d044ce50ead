/*
 * Mixes 64 looping voices of one shared sound into one buffer, block after block, and reports the
 * time as a share of the time that the blocks would play.
 */
#include "engine/audio/Voice.h"
#include "tests/Folders.h"
#include <benchmark/benchmark.h>

using namespace engine;

// How much of one core 64 effects take at once, each at a pitch of its own.
static void SixtyFourSounds(benchmark::State& state)
{
    SoundLibrary library(CONTENT_FOLDER + "/sound");
    library.BeginUnpacking();
    std::shared_ptr<const Sound> sound;
    // Asks again until the samples are there, so that no unpacking falls into the measured loop.
    while (!sound || sound->samples.empty())
        sound = library.Find("sfx/ui/ui_pointcount_loop.ogg");
    std::vector<std::unique_ptr<Voice>> voices;
    for (int i = 0; i < 64; i++) {
        voices.push_back(std::make_unique<Voice>(sound, true, 0));
        // Pitches run from 1 to 1.063, so that no two voices step through the samples alike.
        voices.back()->pitch = 1 + 0.001F * static_cast<float>(i);
    }
    std::vector<float> heard(2 * Voice::BLOCK);
    for (auto _ : state)
        for (const std::unique_ptr<Voice>& voice : voices)
            voice->Mix(heard.data(), Voice::BLOCK, 0.01F);
    // Iterations times BLOCK / RATE are the seconds of sound made. The rate divides them by the
    // time used, and kInvert turns that round: 10 s of sound in 0.5 s gives 0.05 cores.
    state.counters["cores"] = benchmark::Counter(
        static_cast<double>(state.iterations()) * Voice::BLOCK / Voice::RATE, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(SixtyFourSounds);
