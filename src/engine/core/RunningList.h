#pragma once
#include <memory>
#include <vector>

namespace engine {

// What runs over many frames, in the order of beginning. Anything may begin or end while the list is
// walked; what has ended leaves it only in Sweep.
template <class T> class RunningList {
public:
    T& Add(std::unique_ptr<T> item)
    {
        m_items.push_back(std::move(item));
        return *m_items.back();
    }

    template <class Visit> void ForEach(Visit visit)
    {
        for (std::size_t i = 0; i < m_items.size(); i++)
            visit(*m_items[i]);
    }

    void Sweep()
    {
        // Destroying an item may begin others, so the list is whole again before the first one goes.
        std::vector<std::unique_ptr<T>> ended;
        std::size_t kept = 0;
        for (std::size_t i = 0; i < m_items.size(); i++) {
            if (m_items[i]->HasEnded())
                ended.push_back(std::move(m_items[i]));
            else if (kept++ != i)
                m_items[kept - 1] = std::move(m_items[i]);
        }
        m_items.resize(kept);
    }

private:
    std::vector<std::unique_ptr<T>> m_items;
};

}
