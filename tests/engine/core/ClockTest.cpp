#include "engine/core/Runtime.h"
#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>

using namespace engine;
using namespace std::chrono_literals;

namespace {

constexpr UtcTime NOON_IN_JANUARY{std::chrono::sys_days{2026y / 1 / 15} + 12h};
constexpr UtcTime NOON_IN_JULY{std::chrono::sys_days{2026y / 7 / 15} + 12h};

// Sets the device's time zone, and puts the old one back.
class ZoneSetting {
public:
    explicit ZoneSetting(const char* zone)
    {
        if (const char* old = std::getenv("TZ"))
            m_old = old;
        Set(zone);
    }
    ~ZoneSetting() { Set(m_old.empty() ? nullptr : m_old.c_str()); }

private:
    static void Set(const char* zone)
    {
        zone ? setenv("TZ", zone, 1) : unsetenv("TZ");
        tzset();
    }

    std::string m_old;
};

}

TEST(WallClock, KnowsTheDevicesZoneWithAndWithoutSummerTime)
{
    const ZoneSetting zone("EET-2EEST,M3.5.0/3,M10.5.0/4");
    const Clock clock;
    EXPECT_EQ(clock.GetWallClock().GetStandardOffset(), 2h);
    EXPECT_EQ(clock.GetWallClock().GetZoneOffset(NOON_IN_JANUARY), 2h);
    EXPECT_EQ(clock.ToLocal(NOON_IN_JULY).time_since_epoch() - NOON_IN_JULY.time_since_epoch(), 3h);
    // Anybody can set a clock or name a date that lies far ahead.
    constexpr UtcTime FAR{std::chrono::sys_days(std::chrono::year(2500) / 1 / 1)};
    EXPECT_EQ(clock.ToLocal(FAR).time_since_epoch() - FAR.time_since_epoch(), 2h);
    EXPECT_EQ(SteppedWallClock(FAR).GetUtc(), FAR);
}

TEST(Clock, CountsGameTimeRealTimeAndTheTimeOutside)
{
    Runtime runtime;
    Clock& clock = runtime.GetClock();
    clock.SetWallClock(std::make_shared<SteppedWallClock>(NOON_IN_JULY, -90min));
    int fixedSteps = 0;
    runtime.On(Phase::FixedUpdate, [&] { fixedSteps++; });

    clock.SetScale(0.5F);
    for (int i = 0; i < 10; i++)
        runtime.Step(0.04);
    EXPECT_NEAR(clock.GetTime(), 0.2, 1e-9);
    EXPECT_NEAR(clock.GetRealTime(), 0.4, 1e-9);
    EXPECT_EQ(fixedSteps, 10);

    // After an hour in a drawer the game goes on where it was, and the wall clock knows better.
    runtime.Step(3600);
    EXPECT_NEAR(clock.GetRealTime(), 0.5, 1e-9);
    EXPECT_EQ(clock.GetFrame(), 11);
    EXPECT_EQ(clock.GetUtc(), NOON_IN_JULY + 1h + 400ms);
    EXPECT_EQ(clock.GetLocal().time_since_epoch(), (clock.GetUtc() - 90min).time_since_epoch());
}
