/*
 * Plays bursts and streams of particles in a scene tree whose time the tests move by hand, and
 * checks how many are alive, when Finished is heard and how they look as they age. The fixture
 * fills a component from JSON, listens to it and hands its object to the tree; tests then step the
 * runtime and read the count.
 */
#include "engine/draw/Particles.h"
#include "engine/core/Json.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "tests/engine/draw/TestScreen.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class ParticlesTest : public testing::Test {
protected:
    Particles& Make(const char* fields)
    {
        auto object = tree.Make("Sparks");
        auto& particles = object->Add<Particles>();
        const json::value data = json::parse(fields);
        AnyComponentType::Find("Particles")->Read(data, particles, JsonPlace("test"));
        connection = particles.Finished.Listen([this] { finished++; });
        // The component is filled in and listened to before its object joins the tree: a burst is
        // already counted right after this, without any step of time.
        tree.GetRoot().Adopt(std::move(object));
        return particles;
    }

    void Step(double seconds)
    {
        // The tolerance is there because 0.05 has no exact binary form: 0.4 gives 8 steps, and no
        // ninth for a leftover of rounding.
        for (double left = seconds; left > 0.001; left -= 0.05)
            runtime.Step(0.05);
    }

    Runtime runtime;
    SceneTree tree{runtime};
    Connection connection;
    int finished = 0;
};

TEST_F(ParticlesTest, ABurstLivesAndEnds)
{
    const Particles& burst = Make(R"({"burst": 12, "lifetime": {"min": 0.5, "max": 1}})");
    EXPECT_EQ(burst.GetCount(), 12);
    Step(0.4);
    EXPECT_EQ(burst.GetCount(), 12);
    // 0.75 seconds have now passed, between the shortest life and the longest, so only some are
    // gone.
    Step(0.35);
    EXPECT_GT(burst.GetCount(), 0);
    EXPECT_LT(burst.GetCount(), 12);
    EXPECT_EQ(finished, 0);
    Step(0.4);
    EXPECT_FALSE(burst.IsPlaying());
    Step(1);
    EXPECT_EQ(finished, 1);
}

TEST_F(ParticlesTest, AStreamFlowsUntilItsTimeIsOverOrItIsStopped)
{
    Particles& stream = Make(R"({"rate": 30, "streamTime": 2, "lifetime": {"min": 0.5, "max": 0.5}})");
    Step(1);
    // 30 a second that live half a second each make 15 at a time.
    EXPECT_NEAR(stream.GetCount(), 15, 2);
    Step(1.7);
    EXPECT_EQ(stream.GetCount(), 0);
    EXPECT_EQ(finished, 1);

    stream.Play();
    Step(1);
    stream.Stop();
    EXPECT_GT(stream.GetCount(), 0);
    EXPECT_EQ(finished, 1);
    Step(0.6);
    EXPECT_EQ(finished, 2);

    // Nothing has come out yet, and nothing will: a pool must hear of that too.
    stream.Play();
    stream.Stop();
    Step(0.1);
    EXPECT_EQ(finished, 3);
}

TEST_F(ParticlesTest, PlaysAgainWheneverItsObjectComesBack)
{
    Particles& burst = Make(R"({"burst": 3})");
    burst.GetObject().SetActive(false);
    EXPECT_EQ(burst.GetCount(), 0);
    burst.GetObject().SetActive(true);
    EXPECT_EQ(burst.GetCount(), 3);
}

TEST_F(ParticlesTest, FadeAndShrinkAsTheyAge)
{
    TestScreen screen;
    Container services;
    services.Offer(screen.GetPictures());
    tree.GetRoot().SetContainer(services);
    Make(R"({"burst": 1, "pictures": ["ui/panel"], "colors": ["#FF0000"], "size": {"min": 4, "max": 4},
        "sizeOverLife": {"keys": [{"value": 1}, {"time": 1, "value": 0}]}, "alphaOverLife": {"keys": [{"value": 1}, {"time": 1, "value": 0}]}})");
    // At multiplies a place by CANVAS_UNIT, so dividing first lets the test name world units.
    const auto look = [&](Vec2 world) {
        tree.GetRoot().Draw(screen.GetPainter());
        screen.Photograph();
        return screen.At(world / View::CANVAS_UNIT);
    };
    const Color young = look({0.3F, 0});
    EXPECT_GT(young.r, 0.8F);
    EXPECT_EQ(young.g, 0);
    EXPECT_GT(look({1.7F, 0}).r, 0.3F);
    Step(0.5);
    // Half the alpha is left, and half the size: the square of 4 now reaches 1 from its middle
    // instead of 2, so 1.2 is empty.
    EXPECT_NEAR(look({0.3F, 0}).r, young.r / 2, 0.1F);
    EXPECT_EQ(look({1.2F, 0}).r, 0);
}

}
