/*
 * Creates an object from a template, with the shared AudioWrapper as its audio service, and
 * measures in simulated time when its sound begins and ends.
 */
#include "audio/AudioWrapper.h"
#include "engine/audio/SilentMixer.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

// Sounds that scenes attach to their objects.
struct WrappedSourcesTest : testing::Test {
    WrappedSourcesTest()
    {
        services.Offer<Mixer>(mixer);
        services.Offer<IAudioWrapper>(AudioWrapper::GetInstance());
        tree.GetRoot().SetContainer(services);
    }

    SceneObject& Create(const char* name) { return templates.Create(TemplateName(name), tree.GetRoot()); }
    // Seconds until it begins to play, or stops.
    double StepUntil(const char* event, const SceneObject& source, bool isPlaying)
    {
        double passed = 0;
        // The limit of 20 seconds ends the wait for a sound that never comes; the result then
        // breaks the test's bounds instead of hanging it.
        for (; mixer.IsPlaying(event, &source) != isPlaying && passed < 20; passed += 0.05)
            runtime.Step(0.05);
        return passed;
    }

    Runtime runtime;
    SilentMixer mixer{runtime, CONTENT_FOLDER + "/sound"};
    Container services;
    SceneTree tree{runtime};
    Templates templates{tree, TEST_FOLDER + "/audio"};
};

TEST_F(WrappedSourcesTest, ASoundComesAgainAfterPausesOfChanceWhileTheGameStandsStill)
{
    constexpr const char* EVENT = "sfx/ui/ui_select";
    runtime.GetClock().SetScale(0);
    const SceneObject& cricket = Create("cricket");
    for (int i = 0; i < 3; i++) {
        // The first pause is measured from the object's creation, the later ones from the end of
        // the sound before. Steps of 0.05 make the result that coarse.
        const double pause = StepUntil(EVENT, cricket, true);
        EXPECT_GT(pause, 2.9);
        EXPECT_LT(pause, 5.2);
        EXPECT_LT(StepUntil(EVENT, cricket, false), 3);
    }
}

}
