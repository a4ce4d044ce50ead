#pragma once
#include "engine/net/WebRequest.h"
#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// One request on its way to its reply.
struct WebExchange {
    // Read only by the transport until the exchange is over.
    WebRequest request;
    WebReply reply;
    std::atomic<bool> isCanceled = false;
    // Belongs to the game's thread.
    bool isOver = false;
};

// Carries out requests on a thread of its own: reading the certificates alone takes longer than a frame.
class WebTransport {
public:
    WebTransport();
    WebTransport(const WebTransport&) = delete;
    WebTransport& operator=(const WebTransport&) = delete;
    // Drops what is under way.
    ~WebTransport();

    void Begin(std::shared_ptr<WebExchange> exchange);
    // Each exchange comes out once, with its reply.
    std::vector<std::shared_ptr<WebExchange>> TakeFinished();

private:
    struct Transfer;
    using Transfers = std::vector<std::unique_ptr<Transfer>>;

    void Run();
    void BeginWaiting(Transfers& transfers);
    void EndFinished(Transfers& transfers);

    void* m_multi;
    std::mutex m_mutex;
    std::vector<std::shared_ptr<WebExchange>> m_waiting;
    std::vector<std::shared_ptr<WebExchange>> m_finished;
    std::atomic<bool> m_closing = false;
    std::thread m_thread;
};

}
