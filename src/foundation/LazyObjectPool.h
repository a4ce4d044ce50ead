#pragma once
#include <memory>
#include <utility>
#include <vector>

namespace zarn {

// Keeps small objects that are needed again and again, together with the memory that they have gathered. Everybody who needs
// objects of a type shares its pool.
template <class T> class LazyObjectPool {
public:
    static LazyObjectPool& Instance()
    {
        static LazyObjectPool instance;
        return instance;
    }

    // The object released last, just as it was left, or else a new one.
    std::unique_ptr<T> Create()
    {
        if (m_pool.empty())
            return std::make_unique<T>();
        std::unique_ptr<T> object = std::move(m_pool.back());
        m_pool.pop_back();
        return object;
    }
    void Release(std::unique_ptr<T> object) { m_pool.push_back(std::move(object)); }
    // Leaves the collection empty.
    void ReleaseAll(std::vector<std::unique_ptr<T>>& collection)
    {
        for (std::unique_ptr<T>& object : collection)
            Release(std::move(object));
        collection.clear();
    }

private:
    LazyObjectPool() = default;

    std::vector<std::unique_ptr<T>> m_pool;
};

}
