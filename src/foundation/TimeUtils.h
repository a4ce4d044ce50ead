#pragma once
#include "engine/core/Clock.h"
#include <chrono>
#include <cstdint>
#include <string>

namespace zarn::TimeUtils {

// Seconds since 1970, as the server counts them.
std::int64_t SecondsSinceEpoch(const engine::Clock& clock);
// Throws for a time stamp outside of the years 1 to 9999.
engine::LocalTime UnixTimeStampToLocalDateTime(std::int64_t unixTimeStamp, const engine::Clock& clock);
// The moment at which the device's clock shows this time.
engine::UtcTime ToUtc(engine::LocalTime time, const engine::Clock& clock);
// How far the device's clock is ahead of UTC right now, in whole hours.
int GetUtcOffsetHours(const engine::Clock& clock);

// "3 days", "1 day", "1d 5h", "3:05:07", "5:07" or just "45".
std::string TimeLeftToString(std::chrono::milliseconds span);
// The two largest units: "2d 5h", "5h 0m", "3m 7s" or "45s".
std::string CountdownToString(std::chrono::milliseconds timeLeft);

}
