/*
 * Hands requests to the transport and, in the Requests phase, marks finished exchanges as over
 * before it makes the calls that wait for them. The Send with a callback builds on the other one
 * and keeps its handle in a Report.
 */
#include "engine/net/WebClient.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/net/WebTransport.h"

namespace engine {

// A call that waits for its reply.
class WebClient::Report {
public:
    Report(const Object& owner, PendingReply reply, ReplyCall call)
        : m_owner(&owner)
        , m_reply(std::move(reply))
        , m_call(std::move(call))
    {
    }

    bool HasEnded() const { return m_isMade || !m_owner; }

    void MakeIfDue()
    {
        if (HasEnded() || !m_reply.IsOver())
            return;
        // Set before the call, so that one that throws is not made again.
        m_isMade = true;
        try {
            m_call(*m_reply);
        } catch (...) {
            LogException("what follows a web request");
        }
    }

private:
    Ref<const Object> m_owner;
    PendingReply m_reply;
    ReplyCall m_call;
    bool m_isMade = false;
};

WebClient::WebClient(Runtime& runtime)
    : m_transport(std::make_unique<WebTransport>())
    , m_frame(runtime.Listen(Phase::Requests, [this] { ReportFinished(); }))
{
}

WebClient::~WebClient() = default;

PendingReply WebClient::Send(WebRequest request)
{
    const auto exchange = std::make_shared<WebExchange>();
    exchange->request = std::move(request);
    m_transport->Begin(exchange);
    return PendingReply(exchange);
}

void WebClient::Send(const Object& owner, WebRequest request, ReplyCall onReply)
{
    // The report owns the handle, so destroying the report also cancels its exchange.
    m_reports.Add(std::make_unique<Report>(owner, Send(std::move(request)), std::move(onReply)));
}

void WebClient::ReportFinished()
{
    // The whole batch is marked before the first call runs, so a call sees the batch's other
    // replies as over too.
    for (const std::shared_ptr<WebExchange>& exchange : m_transport->TakeFinished())
        exchange->isOver = true;
    m_reports.ForEach([](Report& report) { report.MakeIfDue(); });
    m_reports.Sweep();
}

}
