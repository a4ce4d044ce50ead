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
        if (m_running.size() >= m_most) {
            std::erase_if(m_running, [](const auto& entry) { return !entry.second; });
            m_most = std::max(FEW, m_running.size() * 2);
        }
        m_running.emplace(&object, &running);
    }

    // Forgets them. Another object may have stood in the same place before, so whoever asks still looks whose they are.
    std::vector<Ref<T>> Take(const Object& object)
    {
        std::vector<Ref<T>> taken;
        const auto [first, last] = m_running.equal_range(&object);
        for (auto each = first; each != last; each++)
            taken.push_back(each->second);
        m_running.erase(first, last);
        return taken;
    }

private:
    static constexpr std::size_t FEW = 64;

    std::unordered_multimap<const Object*, Ref<T>> m_running;
    std::size_t m_most = FEW;
};

}
