/*
 * Checks the mixer by measuring the samples it puts out. Most tests use a Recorder, for which
 * sound passes only when Record asks for it, while Step moves the runtime on separately; tests
 * that need both call both. The two loudspeaker tests run a real DeviceMixer in real time on SDL's
 * disk driver, which writes to a file instead of a device. Clicks are found as jumps between
 * neighboring samples, compared with those of undisturbed music.
 */
#include "engine/audio/DeviceMixer.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/engine/audio/Recorder.h"
#include <SDL.h>
#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

struct MixerTest : testing::Test {
    static constexpr const char* MUSIC = "tavrel/runtime/tirlovillage_day/tlv_day_layer_slow_pt1";

    void Step(double seconds) { runtime.Step(seconds); }

    Runtime runtime;
    Recorder mixer{runtime};
    Object source;
};

TEST_F(MixerTest, PlaysMusicToTheSampleWhereverAndWheneverItBegins)
{
    mixer.Play(MUSIC, &source);
    mixer.Record(4);
    const std::vector<float> whole = mixer.Get(2, 3);
    // Without this, comparing silence with silence would pass.
    ASSERT_GT(mixer.GetLoudest(2, 3), 0.01F);

    struct Case {
        const char* what;
        double offset;
        double moment;
        // Where the second from 2 to 3 of the music is then heard.
        double heardAt;
    };
    // Heard at 2 - offset + moment after the start: 2 - 1.5 = 0.5, 2 + 0.25 = 2.25 and 2 - 0.5 =
    // 1.5. A negative offset thus means waiting.
    for (const Case& c : {Case{"in its middle", 1.5, 0, 0.5}, {"after a wait", -0.25, 0, 2.25}, {"too late by half a second", 0, -0.5, 1.5}}) {
        SCOPED_TRACE(c.what);
        Recorder again(runtime);
        // One second passes first, so that a beginning half a second ago lies at 0.5 and not
        // before time zero.
        again.Record(1);
        again.Play(MUSIC, &source, {.offset = c.offset, .moment = 1 + c.moment});
        again.Record(4);
        const std::vector<float> part = again.Get(1 + c.heardAt, 2 + c.heardAt);
        for (std::size_t i = 0; i < whole.size(); i++)
            ASSERT_NEAR(part[i], whole[i], 1e-4f) << "at sample " << i;
    }
}

TEST_F(MixerTest, NeverClicks)
{
    mixer.Play(MUSIC, &source);
    mixer.Record(3);
    // The music's own steepest jump is the measure for all the changes that follow.
    const float steepest = mixer.GetSteepest(0, 3);
    mixer.Pause(MUSIC, &source);
    mixer.Record(0.5);
    // The pause came at 3, but silence is demanded only from 3.1, because going quiet without a
    // click takes a short fade.
    EXPECT_EQ(mixer.GetLoudest(3.1, 3.5), 0);
    mixer.Resume(MUSIC, &source);
    mixer.Record(0.5);
    EXPECT_GT(mixer.GetLoudest(3.5, 4), 0.01F);
    // At pitch 0 the sound stands still. It has to fade out as well, since stopping on a sample
    // that is not zero would click.
    mixer.SetPitch(MUSIC, &source, 0);
    mixer.Record(0.5);
    EXPECT_EQ(mixer.GetLoudest(4.1, 4.5), 0);
    mixer.SetPitch(MUSIC, &source, 1);
    mixer.SetVolume(MUSIC, &source, 0.5F);
    mixer.Record(0.5);
    mixer.Stop(MUSIC, &source);
    mixer.Record(0.5);
    EXPECT_EQ(mixer.GetLoudest(5.1, 5.5), 0);
    // Covers each change at once: pause at 3, resume at 3.5, pitch 0 at 4, pitch 1 with half the
    // volume at 4.5, and stop at 5.
    EXPECT_LT(mixer.GetSteepest(3, 5.5), steepest + 0.02F);
}

TEST_F(MixerTest, TheLoudspeakerNeverClicksWhenTheGamePausesOrEnds)
{
    // A file takes its place.
    const TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/loudspeaker";
    // SDL reads both variables when it opens the audio device, so they must be set before the
    // mixer is made.
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    {
        // The block destroys the mixer before the file is read, so the way it falls silent at its
        // end is part of the recording.
        DeviceMixer device(runtime, CONTENT_FOLDER + "/sound");
        device.Play(MUSIC, nullptr, {.offset = 2});
        for (int i = 0; i < 10; i++) {
            SDL_Delay(50);
            runtime.Pause();
            SDL_Delay(50);
            runtime.Resume();
        }
        SDL_Delay(50);
    }
    const std::string played = ReadFile(file).value();
    // The bytes are taken as the same interleaved floats that a Recorder keeps, which lets its
    // measuring methods judge them.
    mixer.heard.resize(played.size() / sizeof(float));
    std::memcpy(mixer.heard.data(), played.data(), played.size());
    EXPECT_GT(mixer.GetLoudest(0, mixer.GetTime()), 0.1F);
    EXPECT_LT(mixer.GetSteepest(0, mixer.GetTime()), 0.04F);
    // Ending on any other value would itself be a click.
    EXPECT_EQ(mixer.heard.back(), 0) << "at its end";
}

TEST_F(MixerTest, TheGameEndsThoughTheLoudspeakerStandsStill)
{
    const auto play = [this] {
        // A pipe takes its place, which is full, and nobody empties it.
        const TemporaryFolder folder;
        const std::string pipe = folder.GetPath() + "/loudspeaker";
        mkfifo(pipe.c_str(), S_IRUSR | S_IWUSR);
        // Open for both directions, so that open does not wait for a reader, and non-blocking, so
        // that the filling below ends with a failed write instead of hanging.
        const int end = open(pipe.c_str(), O_RDWR | O_NONBLOCK);
        while (write(end, pipe.data(), pipe.size()) > 0) { }
        SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
        SDL_setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
        // If the mixer's destructor hangs, the alarm kills the process, which then does not exit
        // with code 0, and the test fails instead of standing still.
        alarm(30);
        const DeviceMixer device(runtime, CONTENT_FOLDER + "/sound");
        SDL_Delay(500);
    };
    // This style starts the test program anew for the child instead of continuing from a bare
    // fork, which goes badly with running threads. The alarm and the blocked device stay in that
    // child.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT((play(), std::exit(0)), testing::ExitedWithCode(0), "");
}

TEST_F(MixerTest, LoopsWithoutASeam)
{
    constexpr const char* AIR = "ambience/grobcity_day";
    mixer.Play(AIR);
    mixer.Record(60);
    // The call does not ask for repetition, so the mixer must know from the name that this sound
    // loops.
    EXPECT_TRUE(mixer.IsPlaying(AIR));
    EXPECT_GT(mixer.GetLoudest(59, 60), 0.001F);
    // A seam that clicks in the last 40 seconds would stand out against the first 20.
    EXPECT_LT(mixer.GetSteepest(20, 60), mixer.GetSteepest(0, 20) * 1.5F);
}

TEST_F(MixerTest, TellsWhenASoundHasFinishedAndKeepsToItsVoices)
{
    int finished = 0;
    for (int i = 0; i < 3; i++)
        mixer.Play("sfx/ui/ui_select", &source, {.onFinished = [&] { finished++; }});
    EXPECT_TRUE(mixer.IsPlaying("sfx/ui/ui_select", &source));
    // Asked without its source, the same name counts as another sound.
    EXPECT_FALSE(mixer.IsPlaying("sfx/ui/ui_select"));
    mixer.Record(0.02);
    Step(0.1);
    // The sound has two voices, so the third play ends the first early, and being displaced counts
    // as finished. The other two run out within the next three seconds, which makes 1 + 2 = 3.
    EXPECT_EQ(finished, 1) << "the third took the place of the first";
    mixer.Record(3);
    Step(0.1);
    EXPECT_EQ(finished, 3);
    EXPECT_FALSE(mixer.IsPlaying("sfx/ui/ui_select", &source));
}

TEST_F(MixerTest, ManyAtOnceAreOneSoundALittleLouder)
{
    constexpr const char* POP = "sfx/gameplay/bubble_pop";
    // Three groups burst one after the other, each of so many bubbles.
    const auto burst = [&](int bubbles) {
        // Each burst gets a recorder of its own, so both results begin at time zero with no other
        // sound in them.
        Recorder recorder(runtime);
        for (int group = 0; group < 3; group++) {
            for (int i = 0; i < bubbles; i++)
                recorder.Play(POP);
            recorder.Record(0.1);
            Step(0.1);
        }
        return recorder.Get(0, 0.3);
    };
    const std::vector<float> few = burst(1);
    const std::vector<float> many = burst(30);
    const float louder = std::ranges::max(many) / std::ranges::max(few);
    EXPECT_GT(louder, 1);
    // Two decibels are a factor of 10^(2/20), about 1.259.
    EXPECT_LT(louder, 1.26F) << "two decibels";
    // One factor must fit all samples: thirty pops may differ from one in loudness but not in
    // shape.
    for (std::size_t i = 0; i < few.size(); i++)
        ASSERT_NEAR(many[i], few[i] * louder, 1e-4F) << "the ladder has climbed as far, at sample " << i;
}

TEST_F(MixerTest, TheNextPartTakesOverWithoutAGap)
{
    // It has one voice, and is handed over a little before its beginning.
    constexpr const char* RACE = "music/metagame/mus_metagame_spacerace";
    Recorder alone(runtime);
    // Both play the same first second. Then alone goes on undisturbed and shows how the old part
    // would have sounded.
    for (Recorder* each : {&mixer, &alone}) {
        each->Play(RACE, &source, {.offset = 5});
        each->Record(1);
    }
    // Due at 1.05. The recordings must agree up to 1.04 and differ from 1.06, which leaves a
    // hundredth of a second on either side for the change.
    mixer.Play(RACE, &source, {.moment = mixer.GetTime() + 0.05});
    mixer.Record(1);
    alone.Record(1);
    EXPECT_EQ(mixer.Get(1, 1.04), alone.Get(1, 1.04)) << "the old part is heard to its end";
    EXPECT_GT(mixer.GetLoudest(1.06, 1.1), 0.01F);
    EXPECT_NE(mixer.Get(1.06, 1.1), alone.Get(1.06, 1.1)) << "and no longer";
}

TEST_F(MixerTest, TurnsWholeKindsOfSoundDown)
{
    struct Case {
        const char* what;
        std::function<void()> silence;
    };
    // The second case first puts the player's volume back to 1, so that its silence can come from
    // the desk alone.
    for (const Case& c : {Case{"the player's volume", [&] { mixer.SetVolumeOfAll("MUSIC", 0); }},
             {"the desk", [&] { mixer.SetVolumeOfAll("MUSIC", 1), mixer.GetDesk().Set("MUSIC", 0); }}}) {
        SCOPED_TRACE(c.what);
        mixer.Play(MUSIC, &source);
        c.silence();
        Step(0.1);
        mixer.Record(1);
        const double now = mixer.GetTime();
        // Only the last half of the recorded second is checked, since the music was already begun
        // and may fade.
        EXPECT_EQ(mixer.GetLoudest(now - 0.5, now), 0);
        mixer.Play("sfx/ui/ui_select");
        mixer.Record(0.5);
        // Other kinds stay audible.
        EXPECT_GT(mixer.GetLoudest(now, now + 0.5), 0.01F);
    }
    // An unknown kind is refused by the return value.
    EXPECT_FALSE(mixer.SetVolumeOfAll("WIND", 1));

    Recorder begun(runtime);
    begun.Record(0.1);
    begun.SetVolumeOfAll("MUSIC", 0);
    Step(0.02);
    begun.Play(MUSIC, &source, {.offset = 2});
    begun.Record(0.5);
    // Here the volume was set before the music began, so there is no time allowed for a fade:
    // silence is demanded from its first sample.
    EXPECT_EQ(begun.GetLoudest(0.1, 0.6), 0) << "it was off before there was any";
}

}
