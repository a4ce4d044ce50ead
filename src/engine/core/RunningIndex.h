#pragma once
#include "engine/core/Object.h"
#include <algorithm>
#include <unordered_map>
#include <vector>

namespace engine {

// Finds what runs for an object without looking at all that runs: when a screen with thousands of objects closes, each finds its own at
// once. What has ended leaves now and then.
template <class T> class RunningIndex {
public:
    void Add(const Object& object, T& running)
    {
        if (m_count >= m_most)
            ForgetEnded();
        m_running[&object].emplace_back(&running);
        m_count++;
    }

    // Forgets them. Another object may have stood in the same place before, so whoever asks still looks whose they are.
    std::vector<Ref<T>> Take(const Object& object)
    {
        auto taken = m_running.extract(&object);
        if (!taken)
            return {};
        m_count -= taken.mapped().size();
        return std::move(taken.mapped());
    }

private:
    static constexpr std::size_t FEW = 64;

    void ForgetEnded()
    {
        m_count = 0;
        for (auto each = m_running.begin(); each != m_running.end();) {
            std::erase_if(each->second, [](const Ref<T>& running) { return !running; });
            m_count += each->second.size();
            each = each->second.empty() ? m_running.erase(each) : std::next(each);
        }
        m_most = std::max(FEW, m_count * 2);
    }

    std::unordered_map<const Object*, std::vector<Ref<T>>> m_running;
    std::size_t m_count = 0;
    std::size_t m_most = FEW;
};

}
