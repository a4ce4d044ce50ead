#include "foundation/FPS.h"
#include "engine/core/Clock.h"
#include <gtest/gtest.h>

namespace zarn {

class FPSTest : public testing::Test {
protected:
    // So many readings at a steady rate; powers of two add up exactly.
    void Run(int framesPerSecond, int readings)
    {
        for (int frame = 0; frame < readings * (framesPerSecond + 1); frame++) {
            m_clock.Advance(1.0 / framesPerSecond);
            m_fps.Tick();
        }
    }

    engine::Clock m_clock;
    FPS m_fps{m_clock};
};

TEST_F(FPSTest, SteadyFramesGiveSteadyNumbersWhateverTheGamesSpeed)
{
    m_clock.SetScale(0.1F);
    Run(64, 15);
    for (const int number : {m_fps.GetCurrentFps(), m_fps.GetMin(), m_fps.GetMax(), m_fps.GetAverage(), m_fps.GetMedian()})
        EXPECT_EQ(number, 64);
}

TEST_F(FPSTest, AFrameThatHangsCountsInFull)
{
    Run(2, 1);
    EXPECT_EQ(m_fps.GetMin(), 2);
}

TEST_F(FPSTest, AverageAndMedianFollowInBatches)
{
    Run(64, 1);
    Run(16, 5);
    EXPECT_EQ(m_fps.GetMin(), 16);
    EXPECT_EQ(m_fps.GetMax(), 64);
    EXPECT_EQ(m_fps.GetAverage(), 64);
    Run(32, 6);
    // The batch's mean is 24, its median 32.
    EXPECT_EQ(m_fps.GetAverage(), (64 + 24) / 2);
    EXPECT_EQ(m_fps.GetMedian(), (64 + 32) / 2);

    Run(32, 5);
    EXPECT_EQ(m_fps.GetAverage(), (64 + 24) / 2);
    m_fps.Reset();
    EXPECT_EQ(m_fps.GetMin(), 16);
    Run(128, 1);
    EXPECT_EQ(m_fps.GetMin(), 128);
    EXPECT_EQ(m_fps.GetMedian(), 128);
    // Nor do the readings from before the reset count in the next batch.
    Run(128, 6);
    EXPECT_EQ(m_fps.GetAverage(), 128);
}

TEST(FPS, MedianRoundsHalvesToEven)
{
    EXPECT_EQ(FPS::CalcMedian({4, 1, 3, 2}), 2);
    EXPECT_EQ(FPS::CalcMedian({4, 3}), 4);
    EXPECT_EQ(FPS::CalcMedian({9, 1, 5}), 5);
}

}
