#pragma once
#include "engine/core/Object.h"
#include <functional>
#include <vector>

namespace Nimb {

// What a library has to say the next time it updates.
class Answers {
public:
    // Whoever asked hears the other call instead if what they asked has gone by then.
    void Add(const engine::Object& asked, std::function<void()> answer, std::function<void()> onGone);
    void Deliver();

private:
    struct Answer {
        engine::Ref<const engine::Object> asked;
        std::function<void()> answer;
        std::function<void()> onGone;
    };

    std::vector<Answer> m_answers;
};

}
