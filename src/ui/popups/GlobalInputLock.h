#pragma once
#include <memory>
#include <utility>

namespace zarn {

// Keeps touches and the back key from having any effect, until it is released or gone.
class GlobalInputLock {
public:
    // How many locks hold, for whoever shares the count.
    using Count = std::shared_ptr<int>;

    explicit GlobalInputLock(Count count)
        : m_count(std::move(count))
    {
        ++*m_count;
    }
    GlobalInputLock(const GlobalInputLock&) = delete;
    GlobalInputLock& operator=(const GlobalInputLock&) = delete;
    ~GlobalInputLock() { Release(); }

    void Release()
    {
        if (const Count count = std::exchange(m_count, nullptr))
            --*count;
    }

private:
    Count m_count;
};

}
