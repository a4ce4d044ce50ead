#include "engine/core/Callback.h"
#include <gtest/gtest.h>
#include <memory>

namespace engine {

TEST(Callback, DoesNothingOnceItsOwnerIsGone)
{
    auto owner = std::make_unique<Object>();
    int sum = 0;
    const Callback<int> add(*owner, [&sum](int summand) { sum += summand; });
    const std::function<void(int)> passedOn = add;
    add(1);
    passedOn(2);
    EXPECT_EQ(sum, 3);
    owner.reset();
    add(4);
    passedOn(4);
    Callback<int>()(4);
    EXPECT_EQ(sum, 3);
    // What is captured may belong to somebody, who has to be told.
    EXPECT_FALSE((std::convertible_to<void (*)(int), Callback<int>>));
}

}
