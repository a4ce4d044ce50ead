#include "services/backend/nimb/Answers.h"
#include "engine/core/Log.h"
#include <utility>

namespace Nimb {

void Answers::Add(const engine::Object& asked, std::function<void()> answer, std::function<void()> onGone)
{
    m_answers.push_back({&asked, std::move(answer), std::move(onGone)});
}

void Answers::Deliver()
{
    // What an answer leads to may ask for more, which is answered next time.
    for (const Answer& answer : std::exchange(m_answers, {})) {
        const std::function<void()>& call = answer.asked ? answer.answer : answer.onGone;
        try {
            if (call)
                call();
        } catch (...) {
            engine::LogException("what follows an answer of the backend");
        }
    }
}

}
