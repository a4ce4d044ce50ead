/*
 * Checks that a Ref outlasts its object without misleading, that a transform's inverse undoes it,
 * and that log captures nest.
 */
#include "engine/core/Object.h"
#include "engine/core/Geometry.h"
#include "engine/core/Log.h"
#include <gtest/gtest.h>
#include <memory>

using namespace engine;

TEST(Ref, ReadsAsNoneOnceTheObjectIsGoneAlsoWhenItsSlotLivesAgain)
{
    auto first = std::make_unique<Object>();
    const Ref<Object> ref = first.get();
    EXPECT_EQ(ref.Get(), first.get());
    first.reset();
    // Made after the first is gone, so it can take over the slot the old Ref still remembers.
    const Object second;
    EXPECT_FALSE(ref);
    EXPECT_EQ(ref, Ref<Object>());
}

TEST(Transform, InverseLeadsBack)
{
    const Transform there = Transform::Make({3, -2}, 30, {2, 0.5F});
    const Vec2 back = there.GetInverse() * (there * Vec2{1, 4});
    EXPECT_NEAR(back.x, 1, 1e-5);
    EXPECT_NEAR(back.y, 4, 1e-5);
}

TEST(Log, CaptureHearsLinesOnlyWhileItLives)
{
    LogCapture outer;
    {
        LogCapture inner;
        LogWarning("the lake is frozen");
        EXPECT_TRUE(inner.Has(LogLevel::Warning, "frozen"));
        EXPECT_FALSE(inner.Has(LogLevel::Error, "frozen"));
    }
    LogError("gone");
    // Both lines: an inner capture does not keep its lines from the outer one.
    EXPECT_EQ(outer.GetLines().size(), 2u);
}
