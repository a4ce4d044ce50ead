/*
 * Holds a request from its parameters to its outcome and calls those who registered for it.
 * GetPostData writes the parameters; the answer comes in through DecodeResponse, or an error
 * through SetErrorCode. Process then picks the handlers by the error code alone, so the outcome
 * must be stored and the handlers registered before it runs.
 */
#pragma once
#include "engine/core/Record.h"
#include "services/gameserver/IRequest.h"
#include <functional>
#include <utility>
#include <vector>

namespace zarn {

// A request whose parameters and reply are records. Whoever sends it says what follows:
//
//     auto request = std::make_shared<ChapterRequest>(chapter);
//     request->RegisterHandler([this](const ChapterResponse& reply) { ... });
//     handler.SendAsync(request);
template <class TParams, class TResp> class RequestBase : public IRequest {
public:
    using Handler = std::function<void(const TResp&)>;
    using ErrorHandler = std::function<void(GameRequestError)>;

    const TParams& GetParameters() const { return m_parameters; }
    const TResp& GetResponse() const { return m_response; }

    ServerEndPoint GetEndPoint() const override { return m_endPoint; }
    const std::string& GetUrl() const override { return m_url; }
    void SetUrl(std::string url) { m_url = std::move(url); }
    HttpRequestType GetType() const override { return m_type; }
    RequestPriority GetPriority() const override { return m_priority; }
    std::string GetPostData() const override { return engine::Record<TParams>::WriteText(m_parameters); }
    GameRequestError GetErrorCode() const override { return m_errorCode; }
    const std::string& GetErrorMessage() const override { return m_errorMessage; }
    // The code stays until the next call here; neither DecodeResponse nor Process resets it.
    void SetErrorCode(GameRequestError errorCode, std::string message) override
    {
        m_errorCode = errorCode;
        m_errorMessage = std::move(message);
    }
    // The reply is assigned only after the whole text is read, so if reading throws, m_response
    // keeps what it had.
    void DecodeResponse(std::string_view responseData) override { m_response = engine::Record<TResp>::ReadText(responseData, m_url); }

    void RegisterHandler(Handler handler) { m_handlers.push_back(std::move(handler)); }
    void RegisterErrorHandler(ErrorHandler handler) { m_errorHandlers.push_back(std::move(handler)); }

    void Process() override
    {
        // A handler may send the same request again.
        const auto handlers = std::exchange(m_handlers, {});
        // Both lists are emptied though only one is called, so an error handler does not outlive a
        // success. What a handler registers during the calls lands in the empty members and waits
        // for the next Process.
        const auto errorHandlers = std::exchange(m_errorHandlers, {});
        if (m_errorCode == GameRequestError::NoError)
            for (const Handler& handler : handlers)
                handler(m_response);
        else
            for (const ErrorHandler& handler : errorHandlers)
                handler(m_errorCode);
    }

protected:
    RequestBase(HttpRequestType type, std::string url, TParams parameters = {}, ServerEndPoint endPoint = ServerEndPoint::GameServer)
        : m_parameters(std::move(parameters))
        , m_endPoint(endPoint)
        , m_url(std::move(url))
        , m_type(type)
    {
    }
    void SetPriority(RequestPriority priority) { m_priority = priority; }

private:
    TParams m_parameters;
    TResp m_response = {};
    ServerEndPoint m_endPoint;
    std::string m_url;
    HttpRequestType m_type;
    // A request counts as mandatory unless its class calls SetPriority.
    RequestPriority m_priority = RequestPriority::Mandatory;
    // With this start value, Process before any answer would hand the empty m_response to the
    // handlers.
    GameRequestError m_errorCode = GameRequestError::NoError;
    std::string m_errorMessage;
    std::vector<Handler> m_handlers;
    std::vector<ErrorHandler> m_errorHandlers;
};

}
