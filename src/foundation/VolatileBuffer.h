#pragma once
#include <algorithm>
#include <cstddef>
#include <vector>

namespace zarn {

// The last few samples of a stream, the newest first. Pushing onto a full buffer drops the oldest.
template <class T> class VolatileBuffer {
public:
    // Holds at least one sample.
    explicit VolatileBuffer(int size)
        : m_buffer(static_cast<std::size_t>(size))
    {
    }

    int GetCount() const { return m_count; }
    const T& operator[](int index) const { return m_buffer.at(static_cast<std::size_t>(index)); }

    void Push(T sample)
    {
        m_count = std::min(m_count + 1, static_cast<int>(m_buffer.size()));
        std::move_backward(m_buffer.begin(), m_buffer.begin() + m_count - 1, m_buffer.begin() + m_count);
        m_buffer.front() = std::move(sample);
    }
    // Keeps that many of the newest.
    void Trim(int count) { m_count = count; }
    void Clear() { m_count = 0; }

private:
    std::vector<T> m_buffer;
    int m_count = 0;
};

}
