#pragma once
#include "engine/core/Clock.h"
#include <functional>

namespace zarn {

// Makes somebody wait until it is released, or until its time is over.
class EventLock {
public:
    // Without a timeout, only Release ends the wait.
    EventLock(const engine::Clock& clock, int timeoutSeconds, std::function<void()> onReleased = {});

    void Release();
    bool IsWaiting() const;

private:
    const engine::Clock& m_clock;
    bool m_isWaiting = true;
    engine::UtcTime m_startTime;
    std::chrono::seconds m_timeout;
    std::function<void()> m_callback;
};

}
