/*
 * Converts between time stamps, UTC and the device's local time with the clock passed in, and
 * words time spans for display. Both texts start from Split and pick their form by the largest
 * unit that is not zero.
 */
#include "foundation/TimeUtils.h"
#include "engine/core/TextFormatter.h"
#include <stdexcept>

namespace zarn::TimeUtils {

using namespace std::chrono;
using engine::FormatText;

namespace {

struct TimeParts {
    std::int64_t days;
    std::int64_t hours;
    std::int64_t minutes;
    std::int64_t seconds;
};

TimeParts Split(milliseconds span)
{
    // Parts of a second are dropped: 59,999 ms count as 59 seconds. 90,061 seconds split into 1
    // day, 1 hour, 1 minute and 1 second.
    const std::int64_t total = duration_cast<seconds>(span).count();
    return {total / 86400, total / 3600 % 24, total / 60 % 60, total % 60};
}

}

std::int64_t SecondsSinceEpoch(const engine::Clock& clock) { return duration_cast<seconds>(clock.GetUtc().time_since_epoch()).count(); }

engine::LocalTime UnixTimeStampToLocalDateTime(std::int64_t unixTimeStamp, const engine::Clock& clock)
{
    constexpr sys_seconds FIRST = sys_days(year(1) / January / 1);
    constexpr sys_seconds END = sys_days(year(10000) / January / 1);
    const sys_seconds time{seconds(unixTimeStamp)};
    if (time < FIRST || time >= END)
        throw std::out_of_range("the time stamp " + std::to_string(unixTimeStamp) + " is no date");
    return clock.ToLocal(time);
}

engine::UtcTime ToUtc(engine::LocalTime time, const engine::Clock& clock)
{
    const engine::UtcTime asIfThere(time.time_since_epoch());
    // The offset depends on the moment sought, so a first guess finds it. If clocks go from +1 to
    // +2 at 01:00 UTC, local 01:30 is first guessed as 23:30; the offset there, +1, gives the
    // right 00:30.
    const engine::UtcTime nearly = asIfThere - clock.GetWallClock().GetZoneOffset(asIfThere);
    return asIfThere - clock.GetWallClock().GetZoneOffset(nearly);
}

int GetUtcOffsetHours(const engine::Clock& clock)
{
    // Cuts towards zero: an offset of 5:30 gives 5, and -3:30 gives -3.
    return static_cast<int>(duration_cast<hours>(clock.GetWallClock().GetZoneOffset(clock.GetUtc())).count());
}

std::string TimeLeftToString(milliseconds span)
{
    const TimeParts left = Split(span);
    // From two days on the hours are dropped, so 2 days and 23 hours read "2 days".
    if (left.days > 1)
        return FormatText("{0} days", left.days);
    if (left.days == 1)
        return left.hours == 0 ? "1 day" : FormatText("1d {0}h", left.hours);
    if (left.hours > 0)
        return FormatText("{0}:{1:D2}:{2:D2}", left.hours, left.minutes, left.seconds);
    return left.minutes > 0 ? FormatText("{0}:{1:D2}", left.minutes, left.seconds) : std::to_string(left.seconds);
}

std::string CountdownToString(milliseconds timeLeft)
{
    const TimeParts left = Split(timeLeft);
    if (left.days > 0)
        return FormatText("{0}d {1}h", left.days, left.hours);
    if (left.hours > 0)
        return FormatText("{0}h {1}m", left.hours, left.minutes);
    return left.minutes > 0 ? FormatText("{0}m {1}s", left.minutes, left.seconds) : FormatText("{0}s", left.seconds);
}

}
