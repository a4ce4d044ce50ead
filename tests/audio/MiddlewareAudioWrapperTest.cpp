/*
 * Drives the audio wrapper together with the script handler and the mixer desk, all three on one
 * object, over a silent mixer. What was played is counted in the captured log, while the mixer
 * itself is asked what is still playing and how loud a group is. Time passes only in Step, and the
 * clock's scale is set to 0 where a test has to tell real time from game time.
 */
#include "audio/MiddlewareAudioWrapper.h"
#include "audio/AudioEventArgs.h"
#include "audio/AudioMixerWrapper.h"
#include "audio/AudioScriptHandler.h"
#include "audio/AudioWrapper.h"
#include "engine/audio/SilentMixer.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "tests/Folders.h"
#include <algorithm>
#include <gmock/gmock.h>

using namespace engine;

namespace zarn {

struct MiddlewareAudioWrapperTest : testing::Test {
    static constexpr const char* SELECT = "sfx/ui/ui_select";
    static constexpr const char* MUSIC = "music/metagame/mus_metagame_spacerace";

    MiddlewareAudioWrapperTest()
    {
        // The components are added while their object is still outside the tree. The root gets its
        // container first and adopts the object last, so the services are in place when the
        // components arrive.
        services.Offer<Mixer>(mixer);
        std::unique_ptr<SceneObject> object = tree.Make("AudioManager");
        scripts = &object->Add<AudioScriptHandler>();
        desk = &object->Add<AudioMixerWrapper>();
        audio = &object->Add<MiddlewareAudioWrapper>();
        tree.GetRoot().SetContainer(services);
        tree.GetRoot().Adopt(std::move(object));
    }

    int CountHeard(std::string_view event) const
    {
        // Compares the whole text of a line, so a longer name with the same beginning does not
        // count.
        return static_cast<int>(std::ranges::count(log.GetLines(), "sound: " + std::string(event), &LogLine::text));
    }
    void Step(double seconds)
    {
        // Stops a thousandth early, so that rounding adds no step: 0.4 seconds are four steps.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.1)
            runtime.Step(0.1);
    }

    // Declared first and therefore destroyed last, so that it captures whatever the other members
    // log.
    const LogCapture log;
    Runtime runtime;
    SilentMixer mixer{runtime, CONTENT_FOLDER + "/sound"};
    Container services;
    SceneTree tree{runtime};
    AudioScriptHandler* scripts = nullptr;
    AudioMixerWrapper* desk = nullptr;
    MiddlewareAudioWrapper* audio = nullptr;
};

TEST_F(MiddlewareAudioWrapperTest, PostsAtOnceOrAfterRealTime)
{
    SceneObject& bubble = tree.GetRoot().AddChild("Bubble");
    AudioWrapper::GetInstance().PostEvent(SELECT);
    EXPECT_EQ(CountHeard(SELECT), 1);
    runtime.GetClock().SetScale(0);
    // The delay of 0.5 is five steps long: after four nothing more is heard, and the fifth brings
    // the second sound.
    audio->PostEvent(SELECT, &bubble, 0.5F);
    bubble.Destroy();
    Step(0.4);
    EXPECT_EQ(CountHeard(SELECT), 1);
    Step(0.1);
    EXPECT_EQ(CountHeard(SELECT), 2) << "though the game stands still, and the bubble is gone";

    audio->GetObject().SetActive(false);
    audio->PostEvent(SELECT);
    audio->GetObject().SetActive(true);
    Step(0.1);
    EXPECT_EQ(CountHeard(SELECT), 2) << "what is posted to a sleeping object is lost";
}

TEST_F(MiddlewareAudioWrapperTest, LetsAScriptTakeAnEvent)
{
    std::string taken;
    // The action takes the event's place, hence no line in the log. A cast to a reference throws
    // if the arguments are of another type, and that would fail the test.
    scripts->GetMappedActions()[SELECT] = [&](EventArgs& arguments) { taken = dynamic_cast<AudioEventArgs&>(arguments).mappedEventName; };
    audio->PostEvent(SELECT);
    EXPECT_EQ(taken, SELECT);
    EXPECT_EQ(CountHeard(SELECT), 0);
}

TEST_F(MiddlewareAudioWrapperTest, PlaysOnePieceOfMusicAndOneAmbienceAtATime)
{
    const SceneObject* owner = &audio->GetObject();
    // Nothing plays yet, and stopping has to cope with that.
    audio->StopMiddlewareMusic();
    audio->PlayMiddlewareMusic(MUSIC);
    audio->PauseMiddlewareMusic();
    audio->PlayMiddlewareMusic(MUSIC);
    EXPECT_EQ(CountHeard(MUSIC), 1) << "the same again goes on";
    // This sound is short enough to have ended after the 3 seconds below, so asking for it again
    // must post it again.
    audio->PlayMiddlewareMusic(SELECT);
    EXPECT_FALSE(mixer.IsPlaying(MUSIC, owner));
    EXPECT_EQ(audio->GetMiddlewareMusic(), SELECT);
    Step(3);
    audio->PlayMiddlewareMusic(SELECT);
    EXPECT_EQ(CountHeard(SELECT), 2) << "what has ended is played again";

    audio->PlayMiddlewareAmbience("ambience/grobcity_day");
    audio->PlayMiddlewareAmbience("ambience/grobcity_day");
    EXPECT_EQ(CountHeard("ambience/grobcity_day"), 1);
    audio->PlayMiddlewareAmbience("ambience/grobcity_night");
    EXPECT_FALSE(mixer.IsPlaying("ambience/grobcity_day", owner));
}

TEST_F(MiddlewareAudioWrapperTest, PresetsComeAndGo)
{
    audio->AddMiddlewarePreset("QuietMusic", 0.5F);
    EXPECT_FLOAT_EQ(mixer.GetDesk().GetMixed("MUSIC"), 0.35F);
    Step(0.5);
    EXPECT_EQ(mixer.GetDesk().GetMixed("MUSIC"), 1);
    // The preset has run out by itself after its 0.5 seconds, so this removes one that is already
    // gone.
    audio->RemoveMiddlewarePreset("QuietMusic");
}

TEST_F(MiddlewareAudioWrapperTest, TheDeskMovesInGameTime)
{
    Step(0.1);
    // From 1 to 0 in 2 seconds, which makes 0.5 after one.
    desk->SetParameter("MUSIC", 0, 2);
    Step(1);
    EXPECT_NEAR(desk->GetParameter("MUSIC"), 0.5F, 1e-5f);
    runtime.GetClock().SetScale(0);
    Step(1);
    EXPECT_NEAR(desk->GetParameter("MUSIC"), 0.5F, 1e-5f);
    runtime.GetClock().SetScale(1);
    // From 0.5 to 1 in one second, which makes 0.75 half way; a start from 0 would give 0.5.
    desk->SetParameter("MUSIC", 1, 1);
    Step(0.5);
    EXPECT_NEAR(desk->GetParameter("MUSIC"), 0.75F, 1e-5f) << "from the value that it had reached";
    desk->ClearParameter("MUSIC");
    Step(1);
    EXPECT_EQ(desk->GetParameter("MUSIC"), 1);

    desk->TransitionToSnapshots({"MusicOnly", "Nowhere"}, {1, 1}, 0);
    Step(0.1);
    EXPECT_EQ(desk->GetParameter("SFX"), 1) << "one that is missing keeps all from moving";
    // The weights are relative: Default has 3 of 4 parts, hence 0.75.
    desk->TransitionToSnapshots({"MusicOnly", "Default"}, {1, 3}, 0);
    Step(0.1);
    EXPECT_EQ(desk->GetParameter("SFX"), 0.75F);
}

}
