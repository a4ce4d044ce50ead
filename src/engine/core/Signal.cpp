#include "engine/core/Signal.h"
#include <algorithm>
#include <utility>

namespace engine {

void ListenerList::Remove(const Listener& listener)
{
    std::erase_if(Change(), [&](const std::shared_ptr<Listener>& entry) { return entry.get() == &listener; });
}

ListenerList::Entries& ListenerList::Change()
{
    if (m_entries.use_count() > 1)
        m_entries = std::make_shared<Entries>(*m_entries);
    return *m_entries;
}

Connection::Connection(std::weak_ptr<ListenerList> list, std::weak_ptr<Listener> listener)
    : m_list(std::move(list))
    , m_listener(std::move(listener))
{
}

Connection& Connection::operator=(Connection&& other) noexcept
{
    // The old listener ends last, because what dies with it may own this connection.
    Connection replaced(std::move(other));
    m_list.swap(replaced.m_list);
    m_listener.swap(replaced.m_listener);
    return *this;
}

Connection::~Connection()
{
    if (const std::shared_ptr<Listener> listener = m_listener.lock())
        listener->m_gone = true;
    Disconnect();
}

void Connection::Disconnect()
{
    // The listener leaves the list before it dies, because what dies with it may be in the list, too.
    const std::shared_ptr<Listener> listener = m_listener.lock();
    if (const std::shared_ptr<ListenerList> list = std::exchange(m_list, {}).lock(); list && listener)
        list->Remove(*listener);
}

}
