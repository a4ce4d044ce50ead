/*
 * Checks how a scrolled position moves while a finger holds it, after the finger lets go and when
 * a wheel turns. The motion does not keep the position: the caller passes it to Step and takes the
 * new one back. Flick plays a whole gesture in its constructor, so a test needs only to look at
 * where it ended and how far it got.
 */
#include "engine/ui/ScrollMotion.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr float FRAME = 1 / 60.0F;
constexpr float RANGE = 2000;

// Moves the finger evenly for a number of frames, then lets go and waits until all is still.
struct Flick {
    ScrollMotion motion;
    float position = 0;
    float furthest = 0;

    explicit Flick(float from, float perFrame, int frames, float seconds = FRAME)
        : position(from)
    {
        motion.Hold();
        for (int i = 0; i < frames; i++) {
            position += perFrame;
            motion.Follow(perFrame);
            // While held, the finger decides the position, so the result of Step is left aside
            // here.
            motion.Step(position, RANGE, seconds);
        }
        motion.Release();
        furthest = position;
        // Ten simulated seconds, whatever the length of a frame.
        for (float time = 0; time < 10; time += seconds) {
            position = motion.Step(position, RANGE, seconds);
            furthest = std::max(furthest, position);
        }
    }
};

}

TEST(ScrollMotion, GlidesOnAfterAFlickAndComesToRestInside)
{
    const Flick flick(500, 10, 10);
    // The finger lets go at 500 + 10 * 10 = 600, so the glide itself has to cover more than 100.
    EXPECT_GT(flick.position, 600 + 100);
    EXPECT_LT(flick.position, RANGE);
    EXPECT_EQ(flick.motion.GetSpeed(), 0);
}

TEST(ScrollMotion, StaysWhereAFingerRestedBeforeLettingGo)
{
    ScrollMotion motion;
    motion.Hold();
    for (int i = 0; i < 10; i++) {
        motion.Follow(20);
        motion.Step(200, RANGE, FRAME);
    }
    // A quarter of a second without Follow has to use up the speed of the frames before.
    for (int i = 0; i < 15; i++)
        motion.Step(200, RANGE, FRAME);
    motion.Release();
    EXPECT_NEAR(motion.Step(200, RANGE, FRAME), 200, 0.5F);
}

TEST(ScrollMotion, SwingsOnceBeyondTheEndAndReturnsExactly)
{
    const Flick flick(1900, 30, 8);
    EXPECT_GT(flick.furthest, RANGE + 20);
    EXPECT_EQ(flick.position, RANGE);
    EXPECT_EQ(Flick(-300, 0, 1).position, 0) << "a position set from outside returns as well";
}

// Both fingers go 144 units in 0.2 seconds, from 100 to 244, once in 12 frames and once in 24 half
// as long.
TEST(ScrollMotion, FeelsTheSameAtEveryFrameRate) { EXPECT_NEAR(Flick(100, 12, 12).position, Flick(100, 6, 24, FRAME / 2).position, 12); }

TEST(ScrollMotion, FollowsAFingerLessAndLessBeyondTheEnds)
{
    EXPECT_EQ(ScrollMotion::Resist(700, RANGE, 500), 700);
    const float near = RANGE - ScrollMotion::Resist(RANGE + 100, RANGE, 500);
    const float far = RANGE - ScrollMotion::Resist(RANGE + 1000, RANGE, 500);
    EXPECT_LT(near, -40);
    EXPECT_GT(far, -500) << "the content never leaves the view";
    EXPECT_LT(far, near);
    // GetPulled undoes Resist before the start, inside and beyond the end.
    for (const float pulled : {-700.0F, 300.0F, RANGE + 1000})
        EXPECT_NEAR(ScrollMotion::GetPulled(ScrollMotion::Resist(pulled, RANGE, 500), RANGE, 500), pulled, 1);
}

TEST(ScrollMotion, WheelNotchesAddUpAndStopAtTheEnds)
{
    ScrollMotion motion;
    float position = 0;
    const auto wait = [&] {
        for (int i = 0; i < 60; i++)
            position = motion.Step(position, RANGE, FRAME);
    };
    motion.Roll(position, 100, RANGE);
    position = motion.Step(position, RANGE, FRAME);
    // The first notch is still under way here. Ending at exactly 200 shows that the second adds to
    // the first one's goal, not to the position reached so far.
    motion.Roll(position, 100, RANGE);
    wait();
    EXPECT_EQ(position, 200);
    // 200 - 900 would be -700, so the goal is cut off at 0.
    motion.Roll(position, -900, RANGE);
    wait();
    EXPECT_EQ(position, 0);
}
