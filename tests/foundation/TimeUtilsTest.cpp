/*
 * Checks the texts for time spans and the readings of the device's clock. The clock is given a
 * stepped wall clock with a chosen moment and zone offset, so that results do not depend on the
 * machine or the season in which the tests run.
 */
#include "foundation/TimeUtils.h"
#include <gtest/gtest.h>

namespace zarn {

using namespace std::chrono_literals;

TEST(TimeUtils, ShowsTheTimeLeft)
{
    struct Case {
        std::chrono::milliseconds span;
        const char* text;
    };
    // From two days on only whole days are shown. Below that come days and hours, but an hour of 0
    // is dropped, so 24h 30min gives 1 day. Under a day the leading number has no padding, and
    // 59.9 seconds are cut to 59.
    for (const Case& c : {Case{76h, "3 days"}, Case{48h, "2 days"}, Case{47h, "1d 23h"}, Case{24h + 30min, "1 day"}, Case{3h + 5min + 7s, "3:05:07"},
             Case{1h, "1:00:00"}, Case{10min, "10:00"}, Case{5min + 7s, "5:07"}, Case{59s + 900ms, "59"}, Case{0s, "0"}, Case{-5s, "-5"}})
        EXPECT_EQ(TimeUtils::TimeLeftToString(c.span), c.text);
}

TEST(TimeUtils, CountsDownInTheTwoLargestUnits)
{
    struct Case {
        std::chrono::milliseconds left;
        const char* text;
    };
    // Unlike in TimeLeftToString, the second unit stays even when it is 0.
    for (const Case& c : {Case{53h, "2d 5h"}, Case{2h, "2h 0m"}, Case{60s, "1m 0s"}, Case{59s + 999ms, "59s"}, Case{500ms, "0s"}})
        EXPECT_EQ(TimeUtils::CountdownToString(c.left), c.text);
}

TEST(TimeUtils, ReadsTheDevicesClock)
{
    engine::Clock clock;
    clock.SetWallClock(std::make_shared<engine::SteppedWallClock>(engine::UtcTime(1900ms), 5h + 45min));
    EXPECT_EQ(TimeUtils::SecondsSinceEpoch(clock), 1);
    EXPECT_EQ(TimeUtils::GetUtcOffsetHours(clock), 5);
    // 60 seconds plus the offset of 5:45 give 5:46 local time.
    EXPECT_EQ(TimeUtils::UnixTimeStampToLocalDateTime(60, clock).time_since_epoch(), 5h + 46min);
    EXPECT_THROW(TimeUtils::UnixTimeStampToLocalDateTime(std::int64_t{1} << 60, clock), std::out_of_range);

    // A negative offset is cut towards zero, so -3:30 gives -3, not -4.
    clock.SetWallClock(std::make_shared<engine::SteppedWallClock>(engine::UtcTime(), -(3h + 30min)));
    EXPECT_EQ(TimeUtils::GetUtcOffsetHours(clock), -3);
}

TEST(TimeUtils, CountsSummerTimeWhileItLasts)
{
    static constexpr engine::UtcTime SUMMER{std::chrono::sys_days(std::chrono::year(2026) / 6 / 1)};
    struct SummerClock : engine::SteppedWallClock {
        using SteppedWallClock::SteppedWallClock;
        // The offset depends on the moment asked about, so code that used only the standard offset
        // would get 1 on both sides of SUMMER.
        std::chrono::minutes GetZoneOffset(engine::UtcTime at) const override { return GetStandardOffset() + (at < SUMMER ? 0h : 1h); }
    };
    for (const auto& [now, hours] : {std::pair(SUMMER - 1s, 1), {SUMMER, 2}}) {
        engine::Clock clock;
        clock.SetWallClock(std::make_shared<SummerClock>(now, 1h));
        EXPECT_EQ(TimeUtils::GetUtcOffsetHours(clock), hours);
    }
}

}
