/*
 * Turns the device's clock into UTC and local time, and counts game and real time from the length
 * of each frame. Advance sets all of a frame's times at once, so they agree until the next call.
 */
#include "engine/core/Clock.h"
#include <algorithm>
#include <ctime>

namespace engine {

namespace {

constexpr double LONGEST_FRAME = 0.1;

std::tm ToLocalFields(std::time_t time)
{
    // The fields are filled in here and not in the buffer that localtime shares between callers.
    std::tm fields{};
    localtime_r(&time, &fields);
    return fields;
}

}

UtcTime WallClock::GetUtc() const { return std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now()); }

std::chrono::minutes WallClock::GetZoneOffset(UtcTime at) const
{
    const std::tm fields = ToLocalFields(std::chrono::floor<std::chrono::seconds>(at).time_since_epoch().count());
    return std::chrono::duration_cast<std::chrono::minutes>(std::chrono::seconds(fields.tm_gmtoff));
}

std::chrono::minutes WallClock::GetStandardOffset() const
{
    // tzset fills in timezone, which counts seconds west of UTC; hence the minus.
    tzset();
    return std::chrono::duration_cast<std::chrono::minutes>(std::chrono::seconds(-timezone));
}

void SteppedWallClock::OnFrame(double seconds) { m_now += std::chrono::round<std::chrono::microseconds>(std::chrono::duration<double>(seconds)); }

Clock::Clock()
    : m_wall(std::make_shared<WallClock>())
{
}

LocalTime Clock::ToLocal(UtcTime time) const { return LocalTime(time.time_since_epoch() + m_wall->GetZoneOffset(time)); }

void Clock::Advance(double seconds)
{
    m_frame++;
    m_frameSeconds = seconds;
    // A frame of 0.25 seconds counts 0.1, and at scale 0.5 game time gets 0.05. The wall clock
    // below is told the full 0.25.
    m_realDelta = std::clamp(seconds, 0.0, LONGEST_FRAME);
    m_delta = m_realDelta * m_scale;
    m_realTime += m_realDelta;
    m_time += m_delta;
    m_wall->OnFrame(seconds);
}

}
