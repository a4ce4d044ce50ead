#pragma once
#include "engine/core/Routine.h"
#include <algorithm>
#include <functional>
#include <memory>
#include <tuple>

namespace zarn {

// Lets a routine wait for one of two callbacks:
//
//     PendingCall restoring(GetClock(), Nimb::Session::ErrorCode::ErrorNetworkFailure);
//     session.Restore(restoring.OnSuccess(), restoring.OnError());
//     co_await restoring;
//     if (restoring.HasFailed())
//         LogFailure(restoring.GetError());
//
// The answer may come after the routine has ended; then nobody hears it.
template <class... Error> class PendingCall {
public:
    // Waits for as long as it takes.
    PendingCall() = default;
    // Some networks take every question and answer none. After a while that counts as this error.
    explicit PendingCall(const engine::Clock& clock, Error... silence)
        : m_clock(&clock)
    {
        m_answer->latest = clock.GetRealTime() + MOST_SECONDS;
        m_answer->error = {silence...};
    }
    // Whoever waits for several answers may have less time for this one. The moment is one of the real clock.
    void EndBy(double moment) { m_answer->latest = std::min(m_answer->latest, moment); }

    std::function<void()> OnSuccess() const
    {
        return [answer = m_answer] { answer->isOver = true; };
    }
    std::function<void(Error...)> OnError() const
    {
        return [answer = m_answer](Error... error) {
            answer->isOver = true;
            answer->hasFailed = true;
            answer->error = {error...};
        };
    }

    // For an answer that arrives bit by bit: each of them gives it as much time again.
    std::function<void()> OnProgress() const
    {
        return [answer = m_answer, clock = m_clock] { answer->latest = clock->GetRealTime() + MOST_SECONDS; };
    }

    auto operator co_await() &
    {
        return engine::Until(
            [answer = m_answer.get(), clock = m_clock] { return answer->isOver || (clock && clock->HasReached(answer->latest, true)); });
    }
    void operator co_await() && = delete;

    bool HasFailed() const { return m_answer->hasFailed || !m_answer->isOver; }
    const auto& GetError() const { return std::get<0>(m_answer->error); }

private:
    static constexpr double MOST_SECONDS = 10;

    struct Answer {
        bool isOver = false;
        bool hasFailed = false;
        double latest = 0;
        std::tuple<Error...> error = {};
    };

    std::shared_ptr<Answer> m_answer = std::make_shared<Answer>();
    const engine::Clock* m_clock = nullptr;
};

}
