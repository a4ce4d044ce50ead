#include "engine/core/Spline.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(Spline, BendsThroughAllPointsWithoutCorners)
{
    const Spline spline
        = Spline::Through({{.position = {0, 0}, .size = 2}, {.position = {0, 0}}, {.position = {3, 0}, .size = 4}, {.position = {3, 6}}});
    EXPECT_EQ(spline.GetPosition(-1), Vec2(0, 0));
    EXPECT_EQ(spline.GetPosition(.5f), Vec2(3, 0)) << "equal points are one";
    EXPECT_EQ(spline.GetPosition(2), Vec2(3, 6));
    EXPECT_FLOAT_EQ(spline.GetSize(.25f), 3);
    constexpr float HAIR = .001f;
    const Vec2 in = (spline.GetPosition(.5f) - spline.GetPosition(.5f - HAIR)).GetNormalized();
    const Vec2 out = (spline.GetPosition(.5f + HAIR) - spline.GetPosition(.5f)).GetNormalized();
    EXPECT_GT(Dot(in, out), .999f);
}

TEST(Spline, LeansTowardsWhatIsGiven)
{
    const Spline arc({{.position = {0, 0}, .out = {0, 4}}, {.position = {8, 0}, .in = {8, 4}}});
    EXPECT_EQ(arc.GetPosition(.5f), Vec2(4, 3));
    EXPECT_EQ(Spline({{.position = {1, 2}}}).GetPosition(.7f), Vec2(1, 2));
    EXPECT_THROW(Spline({}), std::invalid_argument);
}
