/*
 * Feeds points into the filter and checks its middle: after x = 0 to 19 it is 16.5, midway between
 * 14 and 19.
 */
#include "level/touch/HammerInputFilter.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

TEST(HammerInputFilter, TakesTheMiddleOfTheLastPoints)
{
    HammerInputFilter filter;
    EXPECT_EQ(filter.GetAverage(), (engine::Vec2{0, 0}));
    for (float x = 0; x < 20; x++)
        filter.AddPoint({x, 3});
    EXPECT_EQ(filter.GetAverage(), (engine::Vec2{16.5F, 3}));
    filter.Reset();
    filter.AddPoint({2, 1});
    EXPECT_EQ(filter.GetAverage(), (engine::Vec2{2, 1}));
}

}
}
