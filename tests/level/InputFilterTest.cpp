/*
 * Drives an InputFilter and an InputVelocity from one hand-moved Clock, so the age of a touch is
 * exact. Touch advances the clock before inserting, which leaves the newest place with age zero.
 */
#include "level/touch/InputFilter.h"
#include "level/touch/InputVelocity.h"
#include <gtest/gtest.h>
#include <vector>

using namespace engine;

namespace zarn {
namespace {

class InputFilterTest : public testing::Test {
protected:
    static constexpr double FRAME = 1 / 60.0;

    void Touch(const std::vector<Vec2>& places)
    {
        for (const Vec2 place : places) {
            clock.Advance(FRAME);
            filter.InsertInput(place);
            velocity.InsertInput(place);
        }
    }

    Clock clock;
    InputFilter filter{clock};
    InputVelocity velocity{clock};
};

TEST_F(InputFilterTest, SlipOfTheLiftedFingerChangesNoAim)
{
    // The mean of all six would be 2.1 / 6 = 0.35. Of the places 0.03 to 0.09 seconds old it is
    // 0.1 / 4 = 0.025, below the limit.
    Touch({{0, 5}, {0, 5}, {0.1F, 5}, {0, 5}, {0, 5}, {2, 5}});
    for (const InputAverage method : {InputAverage::Mean, InputAverage::Median, InputAverage::Mode})
        EXPECT_LT(filter.GetAverage(0.09F, 0.03F, method).x, 0.04F);
}

TEST_F(InputFilterTest, NewestPlaceCountsWhileThereIsTooLittleToCompare)
{
    EXPECT_EQ(filter.GetAverage(0.09F, 0.03F, InputAverage::Median), Vec2());
    Touch({{1, 5}, {3, 5}});
    EXPECT_EQ(filter.GetAverage(0.09F, 0.03F, InputAverage::Median), Vec2(3, 5));
    // All has become too old.
    Touch({{1, 5}, {1, 5}, {4, 5}});
    clock.Advance(0.1);
    clock.Advance(0.1);
    EXPECT_EQ(filter.GetAverage(0.09F, 0.03F, InputAverage::Mean), Vec2(4, 5));
}

TEST_F(InputFilterTest, SpeedIsThatOfTheWholeWay)
{
    EXPECT_EQ(velocity.GetVelocity(0.25F), 0);
    // The way is 0.3 long and takes three frames, 0.05 seconds, so 6; from first to last place it
    // would be 2.
    Touch({{0, 0}, {0.1F, 0}, {0, 0}, {0.1F, 0}});
    EXPECT_NEAR(velocity.GetVelocity(0.25F), 6, 0.01F);
}

}
}
