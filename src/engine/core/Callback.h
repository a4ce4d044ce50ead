#pragma once
#include "engine/core/Object.h"
#include <functional>

namespace engine {

// A call that somebody else makes later, on behalf of an owner. Once the owner is gone, it does nothing:
//
//     .onClosed = {*this, [this] { ShowNext(); }}
template <class... Args> class Callback {
public:
    Callback() = default;
    Callback(const Object& owner, std::function<void(Args...)> call)
        : m_owner(&owner)
        , m_call(std::move(call))
    {
    }
    // What it captures could be gone by then.
    template <std::invocable<Args...> Call> Callback(Call call) = delete; // write {*this, [this] { ... }}

    void operator()(Args... args) const
    {
        if (m_owner && m_call)
            m_call(std::forward<Args>(args)...);
    }

private:
    Ref<const Object> m_owner;
    std::function<void(Args...)> m_call;
};

}
