/*
 * Checks curves through given points and with given handles, over a way from 0 to 1 that is
 * clamped at both ends.
 */
#include "engine/core/Spline.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(Spline, BendsThroughAllPointsWithoutCorners)
{
    const Spline spline
        = Spline::Through({{.position = {0, 0}, .size = 2}, {.position = {0, 0}}, {.position = {3, 0}, .size = 4}, {.position = {3, 6}}});
    EXPECT_EQ(spline.GetPosition(-1), Vec2(0, 0));
    EXPECT_EQ(spline.GetPosition(0.5F), Vec2(3, 0)) << "equal points are one";
    EXPECT_EQ(spline.GetPosition(2), Vec2(3, 6));
    // A quarter of the way is half of the first stretch, midway between sizes 2 and 4.
    EXPECT_FLOAT_EQ(spline.GetSize(0.25F), 3);
    constexpr float HAIR = 0.001F;
    const Vec2 in = (spline.GetPosition(0.5F) - spline.GetPosition(0.5F - HAIR)).GetNormalized();
    const Vec2 out = (spline.GetPosition(0.5F + HAIR) - spline.GetPosition(0.5F)).GetNormalized();
    EXPECT_GT(Dot(in, out), 0.999F);
}

TEST(Spline, LeansTowardsWhatIsGiven)
{
    const Spline arc({{.position = {0, 0}, .out = {0, 4}}, {.position = {8, 0}, .in = {8, 4}}});
    // Cubic with in and out as absolute handles: x = 3/8 * 8 + 1/8 * 8 = 4, y = 3/8 * 4 + 3/8 * 4
    // = 3.
    EXPECT_EQ(arc.GetPosition(0.5F), Vec2(4, 3));
    EXPECT_EQ(Spline({{.position = {1, 2}}}).GetPosition(0.7F), Vec2(1, 2));
    EXPECT_THROW(Spline({}), std::invalid_argument);
}
