/*
 * Drives randomly moving, spawning and vanishing objects from one fixed seed and folds the world
 * transforms of the whole tree into one sum after each of 300 steps. The sum is carried from frame
 * to frame, so a single differing bit changes the result.
 */
#include "engine/scene/SceneTree.h"
#include <bit>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Leaves everything that it does to chance.
class Wanderer : public Component {
    void OnStarted() override { BeginRoutine(CoWander()); }

    Routine CoWander()
    {
        Random& random = GetRuntime().GetRandom();
        for (int steps = random.Range(2, 30); steps > 0; steps--) {
            const auto easing = static_cast<Easing>(random.Range(static_cast<int>(Easing::Linear), static_cast<int>(Easing::Curve)));
            const TweenOptions options{.seconds = random.Range(0.1F, 0.5F), .delay = random.Fraction() / 5, .easing = easing};
            // The braces fix the order of the draws, x before y. As plain function arguments they
            // could be drawn in either order, depending on the compiler.
            MoveTo(GetObject(), Vec2{random.Range(-4.0F, 4.0F), random.Range(-7.0F, 7.0F)}, options);
            RotateTo(GetObject(), random.Range(-180.0F, 180.0F), options);
            ScaleTo(GetObject(), random.Range(0.9F, 1.1F), options);
            if (random.Chance(0.3F))
                GetObject().AddChild("follower").Add<Wanderer>();
            co_await Seconds(random.Fraction());
        }
        GetObject().Destroy();
    }
};

// Every bit counts.
std::uint64_t Mix(std::uint64_t sum, const SceneObject& object)
{
    const Transform& world = object.GetWorld();
    // Takes the bits and not the values, so 0.0 and -0.0 count as different. The product wraps at
    // 64 bits.
    for (const float number : {world.right.x, world.right.y, world.up.x, world.up.y, world.origin.x, world.origin.y})
        sum = (sum ^ std::bit_cast<std::uint32_t>(number)) * 0x100000001B3u;
    for (const auto& child : object.GetChildren())
        sum = Mix(sum, *child);
    return sum;
}

}

// This number was the same with and without optimization. Whoever changes how things move on purpose runs the test in both builds, and
// writes down the new one.
TEST(Repeatable, TheSameSeedAndStepsGiveTheSameSceneInEveryBuild)
{
    Runtime runtime;
    runtime.GetRandom().SetSeed(7);
    SceneTree tree(runtime);
    for (int i = 0; i < 20; i++)
        tree.GetRoot().AddChild("wanderer").Add<Wanderer>();
    std::uint64_t sum = 0;
    for (int frame = 0; frame < 300; frame++) {
        // Frames 0, 50 and so on up to 250 are long ones of 0.07 seconds.
        runtime.Step(frame % 50 ? 1 / 60.0 : 0.07);
        sum = Mix(sum, tree.GetRoot());
    }
    // More than the twenty at the beginning, so followers were spawned.
    EXPECT_GT(tree.GetRoot().GetAllInChildren<Wanderer>().size(), 20u);
    EXPECT_EQ(sum, 10629679691541838003u);
}
