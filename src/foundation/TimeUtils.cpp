#include "foundation/TimeUtils.h"
#include "engine/core/TextFormatter.h"
#include <stdexcept>

namespace zarn::TimeUtils {

using namespace std::chrono;
using engine::FormatText;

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

int GetUtcOffsetHours(const engine::Clock& clock)
{
    return static_cast<int>(duration_cast<hours>(clock.GetWallClock().GetZoneOffset(clock.GetUtc())).count());
}

std::string TimeLeftToString(milliseconds span)
{
    const auto totalSeconds = duration_cast<seconds>(span).count();
    const auto inDays = totalSeconds / 86400;
    const auto inHours = totalSeconds / 3600 % 24;
    const auto inMinutes = totalSeconds / 60 % 60;
    const auto inSeconds = totalSeconds % 60;
    if (inDays > 1)
        return FormatText("{0} days", inDays);
    if (inDays == 1)
        return inHours == 0 ? "1 day" : FormatText("1d {0}h", inHours);
    if (inHours > 0)
        return FormatText("{0}:{1:D2}:{2:D2}", inHours, inMinutes, inSeconds);
    return inMinutes > 0 ? FormatText("{0}:{1:D2}", inMinutes, inSeconds) : std::to_string(inSeconds);
}

}
