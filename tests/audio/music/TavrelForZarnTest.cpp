/*
 * Checks the adaptive music by its sound: contexts and game events are announced, and the recorded
 * output is compared with the layers that should be heard. A song's activation tells how far its
 * part has got, from which a test works out the moment when the part began. The same layers are
 * then rendered by a second recorder from the same offset, and the two are compared by distance or
 * by delay. Simulated frames drive both the recorder and the runtime, so no real time is waited
 * for.
 */
#include "audio/music/TavrelForZarn.h"
#include "audio/AudioMixerWrapper.h"
#include "audio/AudioScriptHandler.h"
#include "audio/music/TavrelOverlay.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "tests/engine/audio/Recorder.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <numeric>

using namespace engine;

namespace zarn {

using Event = TavrelForZarn::GameEventType;

// Plays the game's music to a recorder, and knows what should be heard.
struct TavrelForZarnTest : testing::Test {
    TavrelForZarnTest()
    {
        services.Offer<Mixer>(mixer);
        tree.GetRoot().SetContainer(services);
        tree.GetRoot().Add<AudioScriptHandler>();
        music = &tree.GetRoot().Add<TavrelForZarn>();
    }

    // Frames of uneven length, as on a busy device.
    void Play(double until)
    {
        // The four add up to exactly 0.1 seconds. The argument is a moment on the mixer's clock
        // and not a length: Play(10) after Play(1) adds about 9 seconds, and a moment that has
        // passed adds nothing.
        constexpr double FRAMES[] = {1.0 / 60, 1.0 / 45, 1.0 / 90, 1.0 / 20};
        for (std::size_t i = 0; mixer.GetTime() < until; i++) {
            // Recording and stepping by the same length keeps sound and game together. A frame's
            // sound is recorded before its step, so a change made in the step is heard from the
            // next frame on.
            mixer.Record(FRAMES[i % 4]);
            runtime.Step(FRAMES[i % 4]);
        }
    }

    // These layers of a part, as they should sound so many seconds into it; the first tenth, in which they fade in, is left out.
    static std::vector<float> Render(const char* stems, const std::vector<const char*>& layers, int part, double offset, double seconds)
    {
        // With a runtime and a recorder of its own, nothing that the test is playing gets into the
        // expected sound.
        Runtime quiet;
        Recorder expected(quiet);
        // The base layer of DAY in part 0 gives
        // "tavrel/runtime/tirlovillage_day/tlv_day_layer_base_pt0".
        for (const char* layer : layers)
            expected.Play("tavrel/runtime/" + std::string(stems) + layer + "_pt" + std::to_string(part), nullptr, {.offset = offset});
        expected.Record(seconds);
        return expected.Get(0.1, seconds);
    }

    // How far what was heard from a moment on is from these layers of a part, so many seconds into it; 1 is as far as silence.
    double GetDifference(double moment, const char* stems, std::vector<const char*> layers, int part, double offset)
    {
        // The same stretch as Render returns, from 0.1 to 0.9, so that the samples pair up by
        // index. The test must have played at least up to moment + 0.9.
        const std::vector<float> heard = mixer.Get(moment + 0.1, moment + 0.9);
        const std::vector<float> wanted = Render(stems, layers, part, offset, 0.9);
        double difference = 0;
        double loudness = 0;
        for (std::size_t i = 0; i < wanted.size(); i++) {
            difference += std::pow(heard[i] - wanted[i], 2);
            loudness += std::pow(wanted[i], 2);
        }
        // The error is relative to the loudness of the wanted sound: equal samples give 0, silence
        // gives 1, and so does the right sound at twice its loudness. The wanted layers must not
        // be silent, as their loudness is the divisor.
        return std::sqrt(difference / loudness);
    }

    // By how many seconds these layers of a part are heard later than from the moment on.
    double FindDelay(double moment, const char* stems, std::vector<const char*> layers, int part, double offset)
    {
        constexpr double MOST = 0.05;
        const std::vector<float> wanted = Render(stems, layers, part, offset, 0.2);
        // The wanted piece is a tenth of a second long; this one reaches 0.05 seconds further at
        // both ends, which is the greatest delay or lead that can be found.
        const std::vector<float> heard = mixer.Get(moment + 0.1 - MOST, moment + 0.2 + MOST);
        std::size_t best = 0;
        double closest = 0;
        // Slides the wanted piece along the recording and keeps the shift with the largest inner
        // product, where the two waves match best.
        for (std::size_t shift = 0; shift + wanted.size() <= heard.size(); shift++)
            if (const double likeness = std::inner_product(wanted.begin(), wanted.end(), heard.begin() + static_cast<std::ptrdiff_t>(shift), 0.0);
                likeness > closest) {
                closest = likeness;
                best = shift;
            }
        // A perfect match reaches the product of the wanted piece with itself. Without this check,
        // the best of several bad matches would pass for a delay.
        EXPECT_GT(closest, 0.8 * std::inner_product(wanted.begin(), wanted.end(), wanted.begin(), 0.0)) << "something else is heard";
        // The recording begins MOST too early, so a best shift of 0.05 seconds means a delay of 0,
        // and a smaller one means that the layers came early.
        return static_cast<double>(best) / Voice::RATE - MOST;
    }

    Runtime runtime;
    Recorder mixer{runtime};
    Container services;
    SceneTree tree{runtime};
    TavrelForZarn* music = nullptr;
};

constexpr const char* DAY = "tirlovillage_day/tlv_day_layer_";
constexpr const char* NIGHT = "tirlovillage_night/tlv_night_layer_";

TEST_F(TavrelForZarnTest, IsHeardAtItsPlaceThroughAWholeSession)
{
    TavrelCore::ContextStart("village");
    Play(1);
    EXPECT_GT(mixer.GetLoudest(0, 1), 0.01F) << "the first theme begins with a stinger";
    Play(10);
    // The theme begins in the frame after the stinger's end.
    const Activation& first = *music->GetActiveSongs().back()->activations.front();
    // Now less the time that the part has been running is the moment at which it began.
    const double start = mixer.GetTime() - first.currentTime;
    EXPECT_NEAR(start, 7.1, 0.07);
    EXPECT_LT(GetDifference(start + 1, DAY, {"base", "slow", "med"}, 0, 1), 0.01);

    // Part 0 is 8 seconds long, so part 1 begins at start + 8. Playing 3 seconds into it covers
    // the stretch compared below.
    Play(start + 8 + 3);
    EXPECT_LT(GetDifference(start + 8 + 1.5, DAY, {"base", "slow", "med"}, 1, 1.5), 0.01) << "the next part follows to the sample";

    TavrelForZarn::AnnounceGameEvent(Event::LevelLoading);
    // A paused level.
    runtime.GetClock().SetScale(0);
    // Part 1 takes 18 seconds, so part 2 begins at start + 26.
    Play(start + 8 + 18 + 3);
    EXPECT_EQ(music->GetLayerAdaptation(), "ingame_plus");
    EXPECT_LT(GetDifference(start + 26 + 1.5, DAY, {"base", "melo", "slow"}, 2, 1.5), 0.01) << "time scale 0 does not concern the music";
    runtime.GetClock().SetScale(1);

    const double won = mixer.GetTime();
    TavrelForZarn::AnnounceGameEvent(Event::LevelCompletedStartWinningSequence);
    Play(won + 3);
    EXPECT_GT(mixer.GetLoudest(won + 1.2, won + 3), 0.01F) << "the winning stinger";
    TavrelForZarn::AnnounceGameEvent(Event::LevelCompleted);
    Play(won + 22);
    EXPECT_EQ(music->GetLayerAdaptation(), "menu");
    const Activation& slowed = *music->GetActiveSongs().front()->activations.front();
    const double moment = mixer.GetTime() - 1.5;
    // The tape has stood still meanwhile, so the place in the part no longer follows from start.
    // It is read from the activation and taken back by the same 1.5 seconds as the moment.
    EXPECT_LT(GetDifference(moment, DAY, {"slow", "med"}, 2, slowed.currentTime - 1.5), 1) << "and on it goes where the tape stopped";

    TavrelCore::ContextStart("tirlovillage_night");
    const double evening = mixer.GetTime();
    Play(evening + 4.5);
    const Activation& night = *music->GetActiveSongs().back()->activations.front();
    EXPECT_NEAR(mixer.GetTime() - night.currentTime, evening + 2, 0.1);
    // The theme begins about 2 seconds after evening, so the moment 3.2 lies about 1.2 seconds
    // into it; the exact start is taken from the activation.
    EXPECT_LT(GetDifference(evening + 3.2, NIGHT, {"slow", "med"}, 0, 3.2 - (mixer.GetTime() - night.currentTime - evening)), 0.01);

    TavrelCore::ContextStart("pinata");
    Play(mixer.GetTime() + 0.2);
    EXPECT_EQ(music->GetLayerAdaptation(), "pinata");
    TavrelCore::ContextEnd("pinata");
    Play(mixer.GetTime() + 0.2);
    EXPECT_EQ(music->GetLayerAdaptation(), "menu");
}

TEST_F(TavrelForZarnTest, TheThemeIsThatOfThePlaceEnteredLast)
{
    TavrelCore::ContextStart("village");
    Play(1);
    TavrelCore::ContextStart("tirlovillage_night");
    Play(4);
    const auto getTheme = [&] { return music->GetActiveSongs().back()->name; };
    EXPECT_EQ(getTheme(), "tirlovillage_night") << "the stinger has given way";
    // The village was never left, so its theme has to return, and the night's song must be gone
    // from the list.
    TavrelCore::ContextEnd("tirlovillage_night");
    Play(8);
    EXPECT_EQ(getTheme(), "village");
    EXPECT_EQ(music->GetActiveSongs().size(), 1u);
}

TEST_F(TavrelForZarnTest, OnlyTheNewestThemeIsHeardThoughALotHappensAtOnce)
{
    TavrelCore::ContextStart("village");
    Play(18);
    TavrelCore::ContextStart("tirlovillage_night");
    Play(18.2);
    TavrelCore::ContextStart("pinata");
    // The player leaves the place just before its theme would begin.
    while (music->GetActiveSongs().back()->activations.front()->GetTimeToHead() > 5.0 / 60)
        Play(mixer.GetTime() + 0.001);
    // At most 5/60 of a second remains before the waiting theme. The village is still open, so the
    // day's theme has to take its place, at about 20, which is 2 seconds after the first change at
    // 18.
    TavrelCore::ContextEnd("tirlovillage_night");
    Play(25);
    const Activation& theme = *music->GetActiveSongs().back()->activations.front();
    const double start = mixer.GetTime() - theme.currentTime;
    EXPECT_NEAR(start, 20, 0.1) << "the place that the player has only passed through costs no time";
    EXPECT_LT(GetDifference(start + 1, DAY, {"base", "melo", "slow", "med"}, 0, 1), 0.01);
}

TEST_F(TavrelForZarnTest, AThemeEndsAlsoWhenItIsLeftWhileItsTapeStartsAgain)
{
    TavrelCore::ContextStart("village");
    Play(12);
    TavrelForZarn::AnnounceGameEvent(Event::LevelCompletedStartLosingSequence);
    // The stinger has just ended.
    Play(20);
    TavrelCore::ContextStart("tirlovillage_night");
    Play(25);
    const Activation& theme = *music->GetActiveSongs().back()->activations.front();
    const double start = mixer.GetTime() - theme.currentTime;
    // Compared with the night's layers alone, so a rest of the day's theme still sounding would
    // push the distance over the limit.
    EXPECT_LT(GetDifference(start + 1, NIGHT, {"base", "slow", "med"}, 0, 1), 0.01);
}

TEST_F(TavrelForZarnTest, ALevelsMusicEndsThoughTheGameBeginsAnewInItsMiddle)
{
    TavrelCore::ContextStart("village");
    for (const auto& [event, adaptation] : {std::pair(Event::StartScreenLoading, "menu_plus"), std::pair(Event::LevelLoading, "ingame_plus"),
             std::pair(Event::StartScreenLoading, "menu"), std::pair(Event::LevelLoading, "ingame"), std::pair(Event::MainHubAccess, "menu")}) {
        // The same event leads to different adaptations: StartScreenLoading gives menu_plus at
        // first but menu after a level, and the second LevelLoading gives ingame instead of
        // ingame_plus.
        TavrelForZarn::AnnounceGameEvent(event);
        Play(mixer.GetTime() + 0.2);
        EXPECT_EQ(music->GetLayerAdaptation(), adaptation);
    }
}

TEST_F(TavrelForZarnTest, ANewGameBeginsWhereItsPlayerIs)
{
    TavrelCore::ContextStart("pinata");
    Play(0.2);
    TavrelForZarn::AnnounceGameEvent(Event::LevelLoading);
    // The old music is switched off and a new one added, which must take over neither the open
    // context nor the level that was loading.
    music->SetEnabled(false);
    music = &tree.GetRoot().Add<TavrelForZarn>();
    TavrelCore::ContextStart("village");
    Play(0.4);
    EXPECT_EQ(music->GetLayerAdaptation(), "menu_plus");
}

TEST_F(TavrelForZarnTest, PartsStillMeetAfterATapeHasStopped)
{
    TavrelCore::ContextStart("village");
    Play(8);
    // The first part is 8 seconds long; the tape stops just before its end, when the second one waits already.
    const Activation& first = *music->GetActiveSongs().back()->activations.front();
    // Now less currentTime is the part's beginning, so this plays until half a second before its
    // end.
    Play(mixer.GetTime() - first.currentTime + 7.5);
    TavrelForZarn::AnnounceGameEvent(Event::LevelCompletedStartLosingSequence);
    Play(mixer.GetTime() + 18);
    const auto& activations = music->GetActiveSongs().front()->activations;
    const auto second = std::ranges::find(activations, 1, [](const auto& activation) { return activation->item.horizontalIndex; });
    ASSERT_NE(second, activations.end());
    // By its own clock, the second part began here. What is heard 8 seconds later must agree with
    // that clock to a hundredth of a second, or the stop has pulled sound and clock apart.
    const double expected = mixer.GetTime() - (*second)->currentTime;
    EXPECT_NEAR(FindDelay(expected + 8, DAY, {"base", "slow", "med"}, 1, 8), 0, 0.01);
}

TEST(TavrelOverlay, FindsTheFrequencyThatIsInTheSamples)
{
    std::vector<float> samples(4000);
    std::vector<float> tones{0, 0, 1, 0};
    // The last argument sets the direction: false fills the samples from the tones, true finds the
    // tones in the samples. The tone put in at index 2 has to come out strongest there.
    TavrelOverlay::GetTemporalTransformation(samples, tones, 8000, 100, 2, false);
    std::vector<float> found(8);
    TavrelOverlay::GetTemporalTransformation(samples, found, 8000, 100, 2, true);
    EXPECT_EQ(std::ranges::max_element(found) - found.begin(), 2);
    EXPECT_EQ(found[5], 0) << "too high for these samples";
}

TEST(ChangingParameter, GoesStraightToItsTargetAndNoFurther)
{
    ChangingParameter volume(1);
    // From 1 to 0 in one second, each update of 0.4 takes off 0.4: 0.6, 0.2, and then 0 instead of
    // -0.2.
    volume.SetTransition(0, 1);
    for (const float expected : {0.6F, 0.2F, 0.0F}) {
        volume.UpdateWithTime(0.4F);
        EXPECT_NEAR(volume.currentValue, expected, 1e-6f);
    }
    EXPECT_EQ(volume.currentValue, 0);
}

}
