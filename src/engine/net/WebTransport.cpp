/*
 * Carries out exchanges with a libcurl multi handle on a background thread. Begin puts an exchange
 * into m_waiting; Run wraps it in a Transfer, drives it through its redirects and puts it into
 * m_finished, where TakeFinished collects it. The mutex guards these two queues, not the
 * exchanges: the request and the reply belong to whoever has the exchange at that stage, and
 * isCanceled is atomic because it may change at any time. Transfers are made, used and destroyed
 * on the background thread alone.
 */
#include "engine/net/WebTransport.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <chrono>
#include <curl/curl.h>

namespace engine {

namespace {

constexpr long MOST_REDIRECTS = 5;
constexpr long BUFFER_BYTES = 256 * 1024;

std::string_view Trim(std::string_view text)
{
    const std::size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos)
        return {};
    return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

// Where an address leads: its host, and its port unless that is the usual one.
std::string GetHost(const std::string& address)
{
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK)
        return {};
    std::string host;
    for (const CURLUPart part : {CURLUPART_HOST, CURLUPART_PORT}) {
        char* text = nullptr;
        if (curl_url_get(url.get(), part, &text, CURLU_NO_DEFAULT_PORT) == CURLUE_OK)
            host.append(text).append(":");
        curl_free(text);
    }
    std::ranges::transform(host, host.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return host;
}

bool HasLineBreak(std::string_view text) { return text.find_first_of("\r\n") != std::string_view::npos; }

}

// One exchange in the hands of libcurl.
struct WebTransport::Transfer {
    explicit Transfer(std::shared_ptr<WebExchange> started);
    // libcurl keeps pointers to this object and to its error buffer, so a transfer must stay at
    // its address; that is also why Transfers holds pointers.
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    ~Transfer()
    {
        // The handle goes first, as it still refers to the list of headers.
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }

    void SetAddress(const std::string& address);
    void SetTimeout();
    void AddHeaders();
    void SetMethod();
    // Prepares the next step when the server names another address; false when this reply is the last.
    bool FollowRedirect(CURLcode result);
    // Fills the reply in.
    void Finish(CURLcode result);

    static std::size_t OnHeader(const char* data, std::size_t, std::size_t size, void* transfer);
    static std::size_t OnBody(const char* data, std::size_t, std::size_t size, void* transfer);
    static int OnProgress(void* transfer, curl_off_t, curl_off_t, curl_off_t, curl_off_t);

    std::shared_ptr<WebExchange> exchange;
    CURL* handle = curl_easy_init();
    curl_slist* headers = nullptr;
    std::array<char, CURL_ERROR_SIZE> error{};
    // Where the current step leads; after a redirect this is no longer the url of the request.
    std::string address{};
    // Kept over all redirects, which share the time of one request.
    std::chrono::steady_clock::time_point begun = std::chrono::steady_clock::now();
    int redirects = 0;
    // Set by the empty line that ends a block of headers, and taken back when another block or
    // another step begins.
    bool hasAllHeaders = false;
};

WebTransport::Transfer::Transfer(std::shared_ptr<WebExchange> started)
    : exchange(std::move(started))
{
    const WebRequest& request = exchange->request;
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, error.data());
    // Keeps libcurl from using signals for its timeouts, which don't go together with several
    // threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, BUFFER_BYTES);
    // Nobody waits for a name server that keeps silent.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    // Otherwise an address could use whatever other protocols libcurl was built with, such as
    // file.
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    SetAddress(request.url);
    SetTimeout();
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    // libcurl calls OnProgress only while progress is switched on, and without that call nothing
    // would notice a cancellation.
    curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(handle, CURLOPT_XFERINFODATA, this);
    SetMethod();
    AddHeaders();
}

void WebTransport::Transfer::SetAddress(const std::string& next)
{
    address = next;
    curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
}

void WebTransport::Transfer::SetTimeout()
{
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begun;
    // What is left of the request's time: with 30 seconds allowed and 12 passed, 18000
    // milliseconds. It is at least 1, because libcurl takes 0 as no limit at all.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, std::max(1L, static_cast<long>((exchange->request.seconds - passed.count()) * 1000)));
}

bool WebTransport::Transfer::FollowRedirect(CURLcode result)
{
    const char* location = nullptr;
    // libcurl is not told to follow redirects itself; it only names the address it would go to, so
    // that the rules below decide what goes along.
    curl_easy_getinfo(handle, CURLINFO_REDIRECT_URL, &location);
    if (result != CURLE_OK || !hasAllHeaders || !location)
        return false;
    // Five redirects are followed, the sixth is not. libcurl reports success here, so it is the
    // error text that makes Finish treat the reply as a failure.
    if (++redirects > MOST_REDIRECTS) {
        exchange->reply.error = "the server sends on and on";
        return false;
    }
    // Copied, because location belongs to the handle, which is changed below.
    const std::string next = location;
    // What was asked for in secret is not sent on in the open.
    if (!address.starts_with("http:"))
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "https");
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    const bool isElsewhere = GetHost(next) != GetHost(address);
    // Another host hears nothing of what was meant for this one.
    if (isElsewhere)
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, nullptr);
    constexpr long SAME_METHOD[]{307, 308};
    const bool isPost = exchange->request.method == WebMethod::Post;
    // On the same host, a Post answered with 303 goes on as a Get, while 307 sends it again with
    // its body, and a Delete stays a Delete. On another host each of them becomes a Get without a
    // body.
    if (isElsewhere || (isPost && std::ranges::find(SAME_METHOD, status) == std::end(SAME_METHOD))) {
        // A custom "DELETE" would otherwise still replace the method that the next line chooses.
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, nullptr);
        curl_easy_setopt(handle, CURLOPT_HTTPGET, 1L);
    }
    SetAddress(next);
    SetTimeout();
    // What came with the redirect must not mix with the next reply, nor count towards its
    // mostBytes.
    exchange->reply = {};
    hasAllHeaders = false;
    return true;
}

void WebTransport::Transfer::SetMethod()
{
    const WebRequest& request = exchange->request;
    switch (request.method) {
    case WebMethod::Get:
        break;
    case WebMethod::Post:
        // With the size given, the body may contain zero bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        // libcurl keeps this pointer and copies nothing. The body stays in place because the
        // transfer shares the exchange and leaves its request unchanged.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
        break;
    case WebMethod::Delete:
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, "DELETE");
        break;
    }
}

void WebTransport::Transfer::AddHeaders()
{
    // Otherwise a long body waits a second for servers that never invite it.
    headers = curl_slist_append(headers, "Expect:");
    // libcurl takes "Name:" as a wish to leave the header out; "Name;" is its way of sending one
    // with an empty value.
    for (const auto& [name, value] : exchange->request.headers)
        headers = curl_slist_append(headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

std::size_t WebTransport::Transfer::OnHeader(const char* data, std::size_t, std::size_t size, void* transfer)
{
    Transfer& self = *static_cast<Transfer*>(transfer);
    WebReply& reply = self.exchange->reply;
    // libcurl passes one whole header line at a time, without a zero at its end.
    const std::string_view line(data, size);
    // A server may announce its reply with another one; the last one's headers count.
    if (line.starts_with("HTTP/")) {
        reply.headers.clear();
        self.hasAllHeaders = false;
    } else if (Trim(line).empty())
        self.hasAllHeaders = true;
    else if (const std::size_t colon = line.find(':'); colon != std::string_view::npos)
        reply.headers.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
    return size;
}

std::size_t WebTransport::Transfer::OnBody(const char* data, std::size_t, std::size_t size, void* transfer)
{
    WebExchange& exchange = *static_cast<Transfer*>(transfer)->exchange;
    if (exchange.reply.body.size() + size > exchange.request.mostBytes) {
        exchange.reply.error = "the reply is longer than " + std::to_string(exchange.request.mostBytes) + " bytes";
        // Taking fewer bytes than were offered makes libcurl abort the transfer. Finish then
        // prefers the error set here to libcurl's own.
        return 0;
    }
    exchange.reply.body.append(data, size);
    return size;
}

int WebTransport::Transfer::OnProgress(void* transfer, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    // Anything but zero makes libcurl abort, so a canceled exchange ends at its next progress
    // call.
    return static_cast<Transfer*>(transfer)->exchange->isCanceled;
}

void WebTransport::Transfer::Finish(CURLcode result)
{
    WebReply& reply = exchange->reply;
    if (result == CURLE_OK && !hasAllHeaders)
        reply.error = "the reply ends among its headers";
    if (result != CURLE_OK || !reply.error.empty()) {
        // Half a reply must not look like a whole one.
        const std::string reason = error[0] ? error.data() : curl_easy_strerror(result);
        // The new reply is complete before it replaces the old one, so the old error can still be
        // read here. The status stays 0, which IsSuccess takes as a failure.
        reply = {.error = reply.error.empty() ? reason : reply.error};
        return;
    }
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    reply.status = static_cast<int>(status);
}

WebTransport::WebTransport()
{
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_multi = curl_multi_init();
    // Started last, because Run uses the multi handle at once.
    m_thread = std::thread([this] { Run(); });
}

WebTransport::~WebTransport()
{
    m_closing = true;
    // Ends a poll that could otherwise hold up the join for its full pause. The cleanup has to
    // wait for the join, as Run still takes its handles out of m_multi.
    curl_multi_wakeup(m_multi);
    m_thread.join();
    curl_multi_cleanup(m_multi);
    curl_global_cleanup();
}

void WebTransport::Begin(std::shared_ptr<WebExchange> exchange)
{
    const std::lock_guard lock(m_mutex);
    // A line break would let a value smuggle in headers of its own.
    for (const auto& [name, value] : exchange->request.headers)
        if (HasLineBreak(name) || HasLineBreak(value)) {
            exchange->reply.error = "a line break in the header " + name;
            // A refused request never reaches libcurl but leaves through TakeFinished like the
            // others, so its sender hears of it in the usual way.
            m_finished.push_back(std::move(exchange));
            return;
        }
    m_waiting.push_back(std::move(exchange));
    // Otherwise the request could lie in the queue until the current poll ends.
    curl_multi_wakeup(m_multi);
}

std::vector<std::shared_ptr<WebExchange>> WebTransport::TakeFinished()
{
    const std::lock_guard lock(m_mutex);
    return std::exchange(m_finished, {});
}

void WebTransport::Run()
{
    constexpr int LONGEST_PAUSE = 1000;
    Transfers transfers;
    while (!m_closing) {
        BeginWaiting(transfers);
        int running = 0;
        curl_multi_perform(m_multi, &running);
        EndFinished(transfers);
        // Returns early when a connection has something to do or on a wakeup. A wakeup that comes
        // between two polls is not lost: it ends the next one at once.
        curl_multi_poll(m_multi, nullptr, 0, LONGEST_PAUSE, nullptr);
    }
    // Easy handles must leave the multi handle before their transfers clean them up. These
    // exchanges never reach m_finished.
    for (const std::unique_ptr<Transfer>& transfer : transfers)
        curl_multi_remove_handle(m_multi, transfer->handle);
}

void WebTransport::BeginWaiting(Transfers& transfers)
{
    const std::lock_guard lock(m_mutex);
    for (std::shared_ptr<WebExchange>& exchange : m_waiting) {
        transfers.push_back(std::make_unique<Transfer>(std::move(exchange)));
        curl_multi_add_handle(m_multi, transfers.back()->handle);
    }
    m_waiting.clear();
}

void WebTransport::EndFinished(Transfers& transfers)
{
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
        // Handles enter m_multi only from transfers and leave it before their transfer is erased,
        // so the search always finds one.
        const auto ended = std::ranges::find(transfers, message->easy_handle, [](const auto& transfer) { return transfer->handle; });
        // The message goes with the handle's removal.
        const CURLcode result = message->data.result;
        curl_multi_remove_handle(m_multi, (*ended)->handle);
        if ((*ended)->FollowRedirect(result)) {
            // A handle that has ended runs again only after it was removed and added anew; the
            // transfer stays in the list meanwhile.
            curl_multi_add_handle(m_multi, (*ended)->handle);
            continue;
        }
        (*ended)->Finish(result);
        {
            const std::lock_guard lock(m_mutex);
            // From here on the game's thread may read the reply, so it has to be complete, and
            // this thread must not touch it again.
            m_finished.push_back((*ended)->exchange);
        }
        transfers.erase(ended);
    }
}

}
