/*
 * Holds a wait that ends by Release or by the clock; a timeout is noticed only when IsWaiting is
 * asked, and does not run the callback.
 */
#include "services/gameserver/EventLock.h"
#include <utility>

namespace zarn {

EventLock::EventLock(const engine::Clock& clock, int timeoutSeconds, std::function<void()> onReleased)
    : m_clock(clock)
    , m_startTime(clock.GetUtc())
    , m_timeout(timeoutSeconds)
    , m_callback(std::move(onReleased))
{
}

void EventLock::Release()
{
    // Cleared before the callback runs, so that it already sees the wait as over. The exchange
    // lets a second Release call nothing.
    m_isWaiting = false;
    if (const auto callback = std::exchange(m_callback, {}))
        callback();
}

bool EventLock::IsWaiting() const { return m_isWaiting && (m_timeout.count() <= 0 || m_clock.GetUtc() - m_startTime <= m_timeout); }

}
