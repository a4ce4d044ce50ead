#pragma once
#include "engine/core/Routine.h"
#include "engine/net/WebRequest.h"
#include <memory>

namespace engine {

struct WebExchange;

// A reply that may still be on its way. Whoever holds this waits for it; when it goes, so does the request.
class PendingReply {
public:
    explicit PendingReply(std::shared_ptr<WebExchange> exchange);
    PendingReply(PendingReply&&) noexcept = default;
    PendingReply& operator=(PendingReply&& other) noexcept;
    ~PendingReply();

    // Changes only at the beginning of a frame.
    bool IsOver() const;

    auto operator co_await() &
    {
        return Until([this] { return IsOver(); });
    }
    void operator co_await() && = delete;

    // The reply can be read once it is over.
    const WebReply& operator*() const;
    const WebReply* operator->() const { return &**this; }

private:
    std::shared_ptr<WebExchange> m_exchange;
};

}
