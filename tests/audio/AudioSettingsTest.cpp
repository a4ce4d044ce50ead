/*
 * Runs AudioSettings over a silent mixer, with small recorders in place of the audio service and
 * the session report. Tests change settings or announce contexts, step the runtime, and then read
 * what the recorders have collected. Muting and switching off are told apart by looking at the
 * volumes, the settings and the stored preferences.
 */
#include "audio/AudioSettings.h"
#include "audio/AudioAnalytics.h"
#include "audio/AudioSignals.h"
#include "audio/SilentAudio.h"
#include "engine/audio/SilentMixer.h"
#include "engine/core/Preferences.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "services/IAudioSessionReport.h"
#include "tests/Folders.h"
#include <gmock/gmock.h>

using namespace engine;

namespace zarn {

struct AudioSettingsTest : testing::Test {
    // Remembers the volumes too.
    struct Volumes : SilentAudio {
        // Keeps the last value for each event. Reading an event that was never set yields 0.
        void SetMiddlewareParameter(std::string_view event, std::string_view, float value) override { of[std::string(event)] = value; }
        std::map<std::string, float> of;
    };
    struct Report : IAudioSessionReport {
        void AudioSession(const zarn::AudioSession& session) override { sessions.push_back(session); }
        std::vector<zarn::AudioSession> sessions;
    };

    // Members come before this body, in the order of their declaration: the folder needs the
    // device's path, the preferences need the folder, and the settings are already in the
    // container when Connect is called.
    AudioSettingsTest()
    {
        services.Offer(runtime);
        services.Offer(preferences);
        services.Offer<Mixer>(mixer);
        services.Offer<IAudioWrapper>(volumes);
        services.Offer<IAudioSessionReport>(report);
        services.Connect();
        tree.GetRoot().SetContainer(services);
    }

    void Step(double seconds)
    {
        // The tolerance keeps rounding from adding a step: 5 seconds are 100 steps, whether the
        // sum ends just below 5 or just above.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            runtime.Step(0.05);
    }

    const TemporaryFolder device;
    Runtime runtime;
    UserFolder folder{device.GetPath()};
    Preferences preferences{runtime, folder};
    SilentMixer mixer{runtime, CONTENT_FOLDER + "/sound"};
    Volumes volumes;
    Report report;
    Container services;
    AudioSettings& settings{services.Add<AudioSettings>(runtime)};
    SceneTree tree{runtime};
};

TEST_F(AudioSettingsTest, RemembersWhatIsSwitchedOffButNotWhatIsMuted)
{
    int changes = 0;
    const Connection listening = runtime.GetSignals().Get<GameSignals::AudioSettingsChanged>().Listen([&] { changes++; });
    EXPECT_TRUE(settings.IsMusicEnabled() && settings.IsSoundsEnabled()) << "on a fresh device";
    settings.MuteGameAudio();
    EXPECT_EQ(volumes.of["MUSIC"] + volumes.of["SFX"], 0);
    EXPECT_TRUE(settings.IsMusicEnabled());
    EXPECT_EQ(changes, 0);
    // Toggled while muted, so that restoring has to bring back the music alone.
    settings.ToggleSounds();
    EXPECT_EQ(changes, 1);
    settings.RestoreGameAudio();
    EXPECT_EQ(volumes.of["MUSIC"], 1);
    EXPECT_EQ(volumes.of["SFX"], 0);
    EXPECT_EQ(preferences.GetFloat("SFX_VOLUME", 1), 0);
}

TEST_F(AudioSettingsTest, IsReportedForEachPartOfTheGame)
{
    AudioAnalytics::AnnounceGameContextChange("map");
    settings.SetMusic(false);
    tree.GetRoot().Add<AudioAnalytics>();
    Step(5);
    AudioAnalytics::AnnounceGameContextChange("startscreen");
    Step(6);
    EXPECT_TRUE(report.sessions.empty()) << "nothing was counted before the change";
    // 6 + 30 = 36 seconds are stepped in this context, of which about 31 are expected as measured.
    Step(30);
    AudioAnalytics::AnnounceGameContextChange("ingame");
    Step(1);
    ASSERT_EQ(report.sessions.size(), 1u);
    const zarn::AudioSession& session = report.sessions.front();
    EXPECT_EQ(session.gameContext, "startscreen");
    EXPECT_EQ(session.avgMusicVolume, 0);
    EXPECT_EQ(session.avgSfxVolume, 100);
    EXPECT_NEAR(session.audioMeasuredTime, 31, 1);
    EXPECT_EQ(session.mutedMusicTime, session.audioMeasuredTime);
    EXPECT_EQ(session.audioActiveTime, session.audioMeasuredTime);
    // The context is announced through the class and not through this fixture's objects, so the
    // one from the beginning is put back.
    AudioAnalytics::AnnounceGameContextChange("map");
}

}
