#pragma once
#include "engine/core/Object.h"
#include "engine/core/RunningList.h"
#include "engine/core/Signal.h"
#include "engine/net/PendingReply.h"
#include "engine/net/WebRequest.h"
#include <functional>
#include <memory>

namespace engine {

class Runtime;
class WebTransport;

// Sends web requests and reports each one's reply exactly once, at the beginning of a later frame.
// In a routine:
//
//     PendingReply reply = web.Send({.url = address});
//     co_await reply;
//     if (reply->IsSuccess())
//         Read(reply->body);
class WebClient {
public:
    explicit WebClient(Runtime& runtime);
    ~WebClient();

    PendingReply Send(WebRequest request);

    // Calls back with the reply. When the owner is gone, so is the request, without a report.
    using ReplyCall = std::function<void(const WebReply&)>;
    void Send(const Object& owner, WebRequest request, ReplyCall onReply);

private:
    class Report;

    void ReportFinished();

    std::unique_ptr<WebTransport> m_transport;
    RunningList<Report> m_reports;
    Connection m_frame;
};

}
