#pragma once
#include "engine/core/Routine.h"
#include <functional>
#include <memory>
#include <tuple>

namespace zarn {

// Lets a routine wait for one of two callbacks:
//
//     PendingCall<Nimb::Session::ErrorCode> restoring;
//     session.Restore(restoring.OnSuccess(), restoring.OnError());
//     co_await restoring;
//     if (restoring.HasFailed())
//         LogFailure(restoring.GetError());
//
// The answer may come after the routine has ended; then nobody hears it.
template <class... Error> class PendingCall {
public:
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

    auto operator co_await() &
    {
        return engine::Until([answer = m_answer.get()] { return answer->isOver; });
    }
    void operator co_await() && = delete;

    bool HasFailed() const { return m_answer->hasFailed; }
    const auto& GetError() const { return std::get<0>(m_answer->error); }

private:
    struct Answer {
        bool isOver = false;
        bool hasFailed = false;
        std::tuple<Error...> error = {};
    };

    std::shared_ptr<Answer> m_answer = std::make_shared<Answer>();
};

}
