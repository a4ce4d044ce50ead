/*
 * Ties a request's life to the handle that waits for it: the destructor marks its exchange as
 * canceled, and the reply can't be read before the exchange is over.
 */
#include "engine/net/PendingReply.h"
#include "engine/net/WebTransport.h"
#include <stdexcept>

namespace engine {

PendingReply::PendingReply(std::shared_ptr<WebExchange> exchange)
    : m_exchange(std::move(exchange))
{
}

PendingReply& PendingReply::operator=(PendingReply&& other) noexcept
{
    // The old exchange passes to other and is canceled when that is destroyed, not here.
    std::swap(m_exchange, other.m_exchange);
    return *this;
}

PendingReply::~PendingReply()
{
    if (m_exchange)
        m_exchange->isCanceled = true;
}

bool PendingReply::IsOver() const { return m_exchange->isOver; }

const WebReply& PendingReply::operator*() const
{
    if (!IsOver())
        throw std::logic_error("the reply of " + m_exchange->request.url + " was read before it came");
    return m_exchange->reply;
}

}
