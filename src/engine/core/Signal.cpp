#include "engine/core/Signal.h"
#include <algorithm>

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

Connection::Connection(std::weak_ptr<ListenerList> list, std::shared_ptr<Listener> listener)
    : m_list(std::move(list))
    , m_listener(std::move(listener))
{
}

Connection& Connection::operator=(Connection&& other) noexcept
{
    if (this == &other)
        return *this;
    End();
    m_list = std::move(other.m_list);
    m_listener = std::move(other.m_listener);
    return *this;
}

Connection::~Connection() { End(); }

void Connection::End()
{
    if (m_listener)
        m_listener->m_gone = true;
    Disconnect();
}

void Connection::Disconnect()
{
    if (!m_listener)
        return;
    if (const std::shared_ptr<ListenerList> list = m_list.lock())
        list->Remove(*m_listener);
    m_listener = nullptr;
}

}
