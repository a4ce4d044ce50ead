/*
 * Sends line segments against the edges of an area of four by four and checks both results of the
 * effect: the points it returns and the segment it leaves behind, which it changes in place so
 * that the flight can go on from there.
 */
#include "puzzle/shot/effects/ReflectFromEdgesLineEffect.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/shot/finders/ShotLineSegment.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

using engine::Vec2;

TEST(ReflectFromEdgesLineEffect, ThrowsAShotBackButLetsItFallOut)
{
    using enum PathEvent;
    const ReflectFromEdgesLineEffect effect({{0, 0}, {4, 4}});
    struct Case {
        std::string_view what;
        Vec2 start;
        Vec2 end;
        std::vector<PathEvent> events;
        Vec2 hit;
        Vec2 nextDirection;
    };
    // From 2,1 to 6,5 the line meets the right side at 4,3, and only the x direction turns. In the
    // corner both turn, with two events at one point. A line that ends inside or starts outside is
    // left as it was.
    const Case CASES[] = {
        {"right side", {2, 1}, {6, 5}, {SideBounce}, {4, 3}, {-1, 1}},
        {"upper left corner", {2, 2}, {0, 4}, {SideBounce, SideBounce}, {0, 4}, {1, -1}},
        {"bottom", {2, 2}, {2, -1}, {ShotOutsideBounds}, {2, 0}, {0, -1}},
        {"too short", {2, 2}, {3, 3}, {}, {2, 2}, {1, 1}},
        {"outside", {5, 0}, {5, 4}, {}, {5, 0}, {0, 1}},
    };
    for (const Case& c : CASES) {
        ShotLineSegment lineSegment{c.start, (c.end - c.start).GetNormalized(), engine::Distance(c.start, c.end)};
        std::vector<PathEvent> events;
        for (const PathPoint& point : effect.ApplyEffect(lineSegment)) {
            events.push_back(point.pathEvent);
            EXPECT_TRUE(GameMath::AlmostEqual(point.coord, c.hit)) << c.what;
        }
        EXPECT_EQ(events, c.events) << c.what;
        EXPECT_TRUE(GameMath::AlmostEqual(lineSegment.origin, c.hit)) << c.what;
        EXPECT_TRUE(GameMath::AlmostEqual(lineSegment.direction, c.nextDirection.GetNormalized())) << c.what;
        // Falling out at the bottom uses up the length, which ends the flight; in the other cases
        // some of it remains.
        EXPECT_EQ(lineSegment.length == 0, c.what == "bottom") << c.what;
    }
}

}
}
