#pragma once
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include <concepts>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// One registered call. Signals of every kind keep their listeners in such lists.
class Listener {
public:
    virtual ~Listener() = default;

private:
    friend class Connection;
    template <class...> friend class Signal;
    bool m_gone = false;
};

class ListenerList {
public:
    using Entries = std::vector<std::shared_ptr<Listener>>;

    void Add(std::shared_ptr<Listener> listener) { Change().push_back(std::move(listener)); }
    void Remove(const Listener& listener);
    // A running dispatch keeps the entries that it started with.
    std::shared_ptr<const Entries> GetEntries() const { return m_entries; }

private:
    Entries& Change();
    std::shared_ptr<Entries> m_entries = std::make_shared<Entries>();
};

// Holds one listener's registration, and ends it when destroyed.
class [[nodiscard]] Connection {
public:
    Connection() = default;
    Connection(std::weak_ptr<ListenerList> list, std::weak_ptr<Listener> listener);
    Connection(Connection&& other) noexcept = default;
    Connection& operator=(Connection&& other) noexcept;
    // The listener may be dying: it is not called again, not even by a dispatch that was running when it was disconnected.
    ~Connection();

    // No later dispatch reaches the listener; one that is running still does.
    void Disconnect();
    bool IsConnected() const { return !m_list.expired(); }

private:
    std::weak_ptr<ListenerList> m_list;
    // Stays when disconnected, as long as a dispatch may still reach it.
    std::weak_ptr<Listener> m_listener;
};

class AnySignal {
public:
    AnySignal() = default;
    AnySignal(const AnySignal&) = delete;
    AnySignal& operator=(const AnySignal&) = delete;
    virtual ~AnySignal() = default;
};

// Calls its listeners at once, in the order in which they were added. A signal that many share is a
// type of its own, `struct TurnEnded : Signal<int> {};`, and lives in the SignalHub.
template <class... Args> class Signal : public AnySignal {
public:
    // The call takes what the signal carries, or nothing.
    template <class Call> Connection Listen(Call call);

    bool HasListeners() const { return m_list && !m_list->GetEntries()->empty(); }

    // A listener that throws is logged; the others are called all the same.
    void Dispatch(Args... args) const;

private:
    struct CallListener : Listener {
        explicit CallListener(std::function<void(Args...)> call)
            : call(std::move(call))
        {
        }
        std::function<void(Args...)> call;
    };

    std::shared_ptr<ListenerList> m_list;
};

template <class... Args> template <class Call> Connection Signal<Args...>::Listen(Call call)
{
    if (!m_list)
        m_list = std::make_shared<ListenerList>();
    std::shared_ptr<Listener> listener;
    if constexpr (std::invocable<Call&, Args...>)
        listener = std::make_shared<CallListener>(std::move(call));
    else
        listener = std::make_shared<CallListener>([call = std::move(call)](Args...) mutable { call(); });
    m_list->Add(listener);
    return Connection(m_list, std::move(listener));
}

template <class... Args> void Signal<Args...>::Dispatch(Args... args) const
{
    if (!m_list)
        return;
    // Listeners may destroy the signal itself, so nothing of it is read after the first call.
    const std::type_info& type = typeid(*this);
    const std::shared_ptr<const ListenerList::Entries> entries = m_list->GetEntries();
    for (const std::shared_ptr<Listener>& listener : *entries) {
        if (listener->m_gone)
            continue;
        try {
            static_cast<const CallListener&>(*listener).call(args...);
        } catch (...) {
            LogException("a listener of " + GetTypeName(type));
        }
    }
}

}
