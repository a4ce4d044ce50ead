/*
 * Runs requests against the server one after the other. SendAsync starts one when the state is
 * Ready and otherwise queues it; CoRun takes it through login, token and exchange, and TakeReply
 * turns the reply into a decoded response or an error code. A refused token leads to another
 * attempt, while other results are reported at once, after which ProcessNextRequest starts the
 * next in line. The state, the queue and the count of resets are shared between these steps, so
 * the order in which they change matters. Inject has to come first: until then requests only pile
 * up.
 */
#include "services/gameserver/ServerRequestHandler.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Runtime.h"
#include "engine/core/TypeName.h"
#include "engine/net/WebClient.h"
#include "engine/scene/Container.h"
#include "services/BuildConfig.h"
#include "services/Orvel.h"
#include "services/gameserver/GzipText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// No answer is nearly as long; whoever sends more wants to do harm.
constexpr std::size_t MOST_BYTES = std::size_t(16) << 20;

// An empty body becomes "{}", so that the decoder still gets an object. The body is unpacked only
// if both the header and its own content say gzip; otherwise it is passed on as it came.
std::string ReadResponse(const WebReply& reply)
{
    if (reply.body.empty())
        return "{}";
    std::string encoding(reply.GetHeader("Content-Encoding"));
    // Makes "GZIP" and "gzip" equal. The parameter is an unsigned char because std::tolower is
    // undefined for negative values.
    std::ranges::transform(encoding, encoding.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return encoding == "gzip" && IsGzip(reply.body) ? InflateGzip(reply.body, MOST_BYTES) : reply.body;
}

// Whatever follows the answer, it must never hold up the queue.
void Report(IRequest& request)
{
    try {
        request.Process();
    } catch (...) {
        LogException("what follows the request " + request.GetUrl());
    }
}

// Sorts a failed reply by its status. Only 401 and 419 give the error that CoRun tries again. A
// 200 whose body could not be decoded ends here too and counts as a ServerError.
GameRequestError GetError(int status)
{
    switch (status) {
    case 400:
        return GameRequestError::ConfigError;
    case 401:
    case 419:
        return GameRequestError::AuthenticationError;
    default:
        return GameRequestError::ServerError;
    }
}

}

ServerRequestHandler::ServerRequestHandler(Runtime& runtime)
    : ServerRequestHandler(runtime, Settings())
{
}

ServerRequestHandler::ServerRequestHandler(Runtime& runtime, Settings settings)
    : Service(runtime)
    , m_settings(settings)
{
}

void ServerRequestHandler::Inject(Container& services)
{
    services.Get(m_orvel, m_web, m_build);
    m_state = State::Ready;
}

bool ServerRequestHandler::IsOnline() const { return m_orvel->IsOnline(); }

// The first two end points have fixed addresses, whatever the environment. For the game server any
// environment but "prod" and "stage" uses the entry "dev"; without an entry the address is empty
// and only the request's path remains.
std::string ServerRequestHandler::GetServerUrl(ServerEndPoint endPoint) const
{
    if (endPoint == ServerEndPoint::Orvel)
        return m_build->orvelServer;
    if (endPoint == ServerEndPoint::GameServerPrivate)
        return m_build->gameServerPrivate;
    const bool isForPlayers = m_build->environment == "prod" || m_build->environment == "stage";
    const auto server = m_build->gameServers.find(isForPlayers ? m_build->environment : "dev");
    return server == m_build->gameServers.end() ? "" : server->second;
}

void ServerRequestHandler::LogVerbose(const std::string& text) const
{
    if (m_settings.verboseLogs)
        LogDebug("[ServerRequestHandler] " + text);
}

// While one is under way, optional requests join the back of the queue and others go to the front.
// Of two urgent ones that wait, the later therefore runs first.
void ServerRequestHandler::SendAsync(std::shared_ptr<IRequest> request)
{
    if (m_state == State::Ready) {
        // Set before the routine begins, so that whatever is sent from within it finds the handler
        // busy and waits.
        m_state = State::Busy;
        m_sentRequest = request;
        m_running = BeginRoutine(CoRun(std::move(request)));
    } else if (request->GetPriority() == RequestPriority::Optional) {
        m_pendingRequests.push_back(std::move(request));
    } else {
        m_pendingRequests.push_front(std::move(request));
    }
}

void ServerRequestHandler::Refuse(std::shared_ptr<IRequest> request)
{
    request->SetErrorCode(GameRequestError::AuthenticationError, "Login failed");
    // A routine of its own, not kept in m_running: a later Reset does not stop it, and the caller
    // has returned before the report comes.
    BeginRoutine(CoReportLater(std::move(request)));
}

void ServerRequestHandler::RefuseAll()
{
    // Taken out before Reset, which would clear the queue and with it the requests that still need
    // an answer.
    std::deque<std::shared_ptr<IRequest>> refused = std::exchange(m_pendingRequests, {});
    // m_sentRequest stays set after its request has ended, so only the running routine tells
    // whether it is still owed a report.
    if (m_running.IsRunning())
        refused.push_front(m_sentRequest);
    Reset();
    for (std::shared_ptr<IRequest>& request : refused)
        Refuse(std::move(request));
}

// Raising m_resets tells a CoRun that is just reporting that the queue is no longer its own. The
// access token and m_forceUpdateAT are kept.
void ServerRequestHandler::Reset()
{
    m_resets++;
    m_running.Stop();
    m_pendingRequests.clear();
    m_state = State::Ready;
}

void ServerRequestHandler::ProcessNextRequest()
{
    // Has to be Ready before SendAsync is called, which would otherwise put the request back into
    // the queue.
    m_state = State::Ready;
    if (m_pendingRequests.empty())
        return;
    const std::shared_ptr<IRequest> next = std::move(m_pendingRequests.front());
    m_pendingRequests.pop_front();
    SendAsync(next);
}

// With a retryCount of 3 a request whose token is refused is sent up to three times; any other
// outcome ends the loop after the attempt that brought it.
Routine ServerRequestHandler::CoRun(std::shared_ptr<IRequest> request)
{
    for (int attempt = 1; attempt <= m_settings.retryCount; attempt++) {
        LogVerbose(GetTypeName(typeid(*request)) + " attempt " + std::to_string(attempt));
        Routine running = CoRunWithOrvelLogin(request);
        co_await running;
        if (request->GetErrorCode() != GameRequestError::AuthenticationError)
            break;
        // Without listeners nobody would release the lock and the routine would wait forever, so
        // it is released here.
        EventLock lock(GetClock(), 0);
        if (NetworkError.HasListeners())
            NetworkError.Dispatch(lock);
        else
            lock.Release();
        // The lock lives in this routine's frame, so the pointer stays valid while the routine is
        // suspended.
        const EventLock* waiting = &lock;
        co_await Until([waiting] { return !waiting->IsWaiting(); });
    }
    // If the report leads to Reset or RefuseAll, the count differs afterwards. A new request may
    // then be running already, and ProcessNextRequest would set the state to Ready and let a
    // second one start beside it.
    const int resets = m_resets;
    // What follows may send more requests, which wait.
    Report(*request);
    if (resets == m_resets)
        ProcessNextRequest();
}

Routine ServerRequestHandler::CoReportLater(std::shared_ptr<IRequest> request)
{
    co_await NextFrame();
    Report(*request);
}

// One attempt: login if needed, then the token, then the exchange. Failures before the exchange
// set OrvelError, which CoRun does not repeat.
Routine ServerRequestHandler::CoRunWithOrvelLogin(std::shared_ptr<IRequest> request)
{
    LogVerbose("Start ServerRequest to: " + request->GetUrl());
    if (!m_orvel->IsLoggedIn()) {
        LogVerbose("Orvel not logged in");
        // A login that somebody else has begun is waited for, not started twice.
        if (!m_orvel->IsLoginInProgress()) {
            LogVerbose("Orvel retry login and wait");
            m_orvel->RetryLogin();
        }
        const Orvel* orvel = m_orvel;
        co_await Until([orvel] { return !orvel->IsLoginInProgress(); });
        if (!m_orvel->IsLoggedIn()) {
            LogWarning("[ServerRequestHandler] Orvel login retry failed");
            request->SetErrorCode(GameRequestError::OrvelError, "");
            co_return;
        }
    }
    Routine updating = m_orvel->UpdateAccessToken(m_forceUpdateAT);
    co_await updating;
    m_accessToken = m_orvel->GetAccessToken();
    if (m_accessToken.empty()) {
        LogError("Access token is null or empty after UpdateAccessToken Request!");
        request->SetErrorCode(GameRequestError::OrvelError, "");
        co_return;
    }
    // Cleared only once there is a token, so that a failed renewal is forced again next time.
    m_forceUpdateAT = false;
    Routine sending = CoSendRequest(request);
    co_await sending;
}

Routine ServerRequestHandler::CoSendRequest(std::shared_ptr<IRequest> request)
{
    WebRequest web{.url = GetServerUrl(request->GetEndPoint()) + request->GetUrl(), .seconds = double(m_settings.timeout), .mostBytes = MOST_BYTES};
    // Copied because web is moved into Send, while the address is still needed for the log and for
    // TakeReply.
    const std::string url = web.url;
    const HttpRequestType type = request->GetType();
    // Stops values without an enumerator here, as the choice of method below takes everything that
    // is neither GET nor POST for a deletion.
    if (GetEnumeratorName(type).empty()) {
        LogError("[ServerRequestHandler] Invalid request type: " + std::to_string(static_cast<int>(type)));
        request->SetErrorCode(GameRequestError::HttpErrorBusinessLogic, "Invalid request type");
        co_return;
    }
    LogVerbose(std::string(GetEnumeratorName(type)) + " request to url " + url);
    web.method = type == HttpRequestType::GET ? WebMethod::Get : type == HttpRequestType::POST ? WebMethod::Post : WebMethod::Delete;
    if (type == HttpRequestType::POST) {
        web.headers.emplace_back("Content-Type", "application/json");
        web.body = request->GetPostData();
        LogVerbose("Request data: " + web.body);
    }
    web.headers.emplace_back("Velkor-Access-Token", m_accessToken);
    web.headers.emplace_back("Velkor-App-Env", m_orvel->GetAppEnv());
    web.headers.emplace_back("Accept-Encoding", "gzip");
    web.headers.emplace_back("User-Agent", "VelkorGame gzip");
    LogVerbose("Sending " + url);
    PendingReply reply = m_web->Send(std::move(web));
    co_await reply;
    LogVerbose("Complete " + url);
    LogVerbose("Response code: " + std::to_string(reply->status));
    TakeReply(*request, *reply, url);
}

// Success needs both a good status and a body that decodes; an exception from unpacking, decoding
// or checking falls through to the error path. There the status alone decides, so a 401 with a
// garbled body is still an AuthenticationError.
void ServerRequestHandler::TakeReply(IRequest& request, const WebReply& reply, const std::string& url)
{
    try {
        // What a deletion says is of no interest.
        const std::string text = request.GetType() == HttpRequestType::DELETE ? "{}" : ReadResponse(reply);
        LogVerbose("Decoded response data: " + text);
        if (reply.IsSuccess()) {
            request.DecodeResponse(text);
            // Set only after decoding, so a request whose answer was rejected never reports
            // success.
            request.SetErrorCode(GameRequestError::NoError, "");
            return LogVerbose("Request success " + url);
        }
    } catch (const std::exception& error) {
        LogError("[ServerRequestHandler] The answer makes no sense: " + std::string(error.what()));
    }
    LogWarning("[ServerRequestHandler] Request failed " + url);
    LogWarning("[ServerRequestHandler] Error: " + reply.error + " : " + std::to_string(reply.status));
    const GameRequestError error = GetError(reply.status);
    // Makes the next attempt ask for a new token. Other errors leave a flag that is already set as
    // it is.
    m_forceUpdateAT |= error == GameRequestError::AuthenticationError;
    request.SetErrorCode(error, "");
}

}
